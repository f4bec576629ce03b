/*
 * Runs migrations of old saves inside a whole game, then reads the save by SQL and the settings to
 * see what changed. One test lets the start of the game decide whether to migrate; the others call
 * Migrations::run with an old and a new version. Cash is the usual trace: a new save holds 20010,
 * and one that has only taken the step into the mine holds 1800. The later tests cover a step that
 * the save refuses, settings that can't be written and content that isn't loaded.
 */
#include "app/Migrations.h"
#include "data/IdleResources.h"
#include "data/Resources.h"
#include "data/records/Database.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "support/WholeGame.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace {

// Creatures without work, as in a save from before the game had a mine: `kinds` kinds at level 3, the first
// one twice.
std::string oldCreatures(int kinds) {
    // The content's path is derived from the save's own: scores.sqlite becomes
    // BinaryDatabase/scores-A.sqlite in the same folder. With `kinds` = 2, creatures 1 and 2 have
    // the lowest productid and creature 3 the next one.
    return "ATTACH (SELECT replace(file, 'scores.', 'BinaryDatabase/scores-A.') FROM pragma_database_list) "
           "AS c;"
           "INSERT INTO my_product (productid) SELECT min(productid) FROM c.product_info;"
           "INSERT INTO my_product (productid) SELECT productid FROM c.product_info ORDER BY 1 LIMIT " +
           std::to_string(kinds) +
           "; DETACH c; UPDATE my_product SET screenid=1, my_level=3, my_tier=0;"
           "INSERT INTO my_fighter (my_productid, productid, fighter_level, ownership)"
           " SELECT my_productid, productid, 3, 1 FROM my_product;";
}

constexpr char kCash[] = "SELECT amount FROM idle_resources WHERE resid=1001";
// The save refuses all progress of goals.
constexpr char kNoGoals[] =
    "CREATE TRIGGER refuse BEFORE UPDATE ON my_goal BEGIN SELECT RAISE(FAIL, 'no'); END;";

} // namespace

// The versions lie on both sides of each limit: 12.7 still moves creatures where 12.71 doesn't,
// 13.39 completes goals where 13.4 doesn't, and 13.51 hides the list where 13.52 doesn't.
TEST(Migrations, EachRunsUpToItsVersion) {
    const struct {
        const char* version;
        bool movesIntoMine, completesGoals, hidesGoalList;
    } cases[] = {
        {"0", false, false, false},   {"13.52", false, false, false}, {"13.51", false, false, true},
        {"13.4", false, false, true}, {"13.39", false, true, true},   {"12.71", false, true, true},
        {"12.7", true, true, true},
    };
    for (const auto& [version, movesIntoMine, completesGoals, hidesGoalList] : cases) {
        SCOPED_TRACE(version);
        WholeGame game({.saveSql = oldCreatures(1), .hasOpenGoals = true});
        Migrations::run(std::stof(version), 13.62f);
        // There are two creatures of one kind, so a move fills exactly one item.
        EXPECT_EQ(game.saved("SELECT count(*) FROM idle_my_item WHERE my_product_id>0") == "1",
                  movesIntoMine);
        EXPECT_EQ(game.saved("SELECT count(*) FROM my_goal WHERE goal_status>0") != "0", completesGoals);
        EXPECT_EQ(!Settings::getBool("isGoalListEnable", true), hidesGoalList);
    }
}

TEST(Migrations, WhateverTheAppsVersionOnlyAnOldSaveIsMigratedAndOnce) {
    const struct {
        const char* appVersion;
        std::map<std::string, std::string> stored;
        bool isOld;
    } cases[] = {
        {"1.0.3", {}, false},
        {"1.00", {{"lastDBUpdateVersion", "12.7"}}, true},
        {"", {{"lastDBUpdateVersion", "12.7"}}, true},
        {"1.00", {{"lastDBUpdateVersion", "1"}}, false},
        {"1.01", {{"lastDBUpdateVersion", "1"}, {"isGoalListEnable", "false"}}, false},
    };
    for (const auto& [appVersion, stored, isOld] : cases) {
        SCOPED_TRACE(appVersion + testing::PrintToString(stored));
        const TemporaryFolder folder;
        Device::setHost({.appVersion = appVersion});
        {
            // This start decides by itself whether to migrate. The block closes the game before
            // the next one opens the same folder.
            WholeGame first({.settings = stored, .folder = folder.path});
            EXPECT_EQ(first.saved(kCash) != "20010", isOld);
            first.app.saveDatabase->attempt("UPDATE idle_resources SET amount='777'");
        }
        Device::setHost({.appVersion = "2.00"});
        // A second migration would change the cash again, so the 777 must survive even a higher
        // app version.
        EXPECT_EQ(WholeGame({.folder = folder.path}).saved(kCash), "777");
    }
}

TEST(Migrations, OneCreatureOfEachKindMovesInAndTheNextShaftCanBeOpened) {
    WholeGame game({.saveSql = oldCreatures(2)});
    Migrations::run(12.7f, 13.62f);
    // Creature 2 is of the same kind as creature 1 and is passed over, so the second shaft gets
    // creature 3. Level 0 marks the one shaft that can be opened next, -1 one that can't yet.
    EXPECT_EQ(game.saved("SELECT item_my_level, my_product_id FROM idle_my_item"
                         " WHERE idle_item_id BETWEEN 3001 AND 3004"),
              "5,1;3,3;0,0;-1,0");
}

TEST(Migrations, CreaturesBeyondTheLastShaftStayWithoutWork) {
    WholeGame game({.saveSql = oldCreatures(99)});
    const std::string others = "SELECT item_my_level, my_product_id FROM idle_my_item"
                               " WHERE idle_item_id NOT BETWEEN 3001 AND 3999";
    // Without more creatures than items, nobody would be left over and the test would prove
    // nothing.
    ASSERT_GT(game.app.activeProductList.size(), game.app.idleItemList.size());
    Migrations::run(12.7f, 13.62f);
    EXPECT_EQ(game.saved(others), "1,0;1,0;1,0;1,0");
    // These are the four items outside the shafts' range, so no shaft is left empty.
    EXPECT_EQ(game.saved("SELECT count(*) FROM idle_my_item WHERE my_product_id=0"), "4");
}

TEST(Migrations, OneThatIsRefusedLeavesNothingAndIsPaidOnce) {
    for (const bool isTakenLater : {false, true}) {
        WholeGame game({.saveSql = kNoGoals, .hasOpenGoals = true});
        Migrations::run(12.7f, 13.62f);
        if (isTakenLater)
            game.app.saveDatabase->attempt("DROP TRIGGER refuse");
        // Nothing calls run again. Once the trigger is gone, what follows from here has to take up
        // the refused step.
        Resources::sharedManager()->addResource(Resources::kGems, 1, true);
        // Writing and reading again makes sure that the version checked is the one in the file.
        Settings::flush();
        Settings::reload();
        // 12.71 means that the step into the mine is done and the goals' step is still due.
        EXPECT_EQ(Migrations::storedVersion(), isTakenLater ? 13.62f : 12.71f);
        EXPECT_EQ(game.saved(kCash) == "1800", !isTakenLater) << "the old coins, without the goals' pay";
        // While the step is due, the gem just added stays out of the save too.
        EXPECT_EQ(game.saved("SELECT amount FROM resources WHERE resid=3") == "24", !isTakenLater);
    }
}

TEST(Migrations, NothingIsSavedWhileOneIsDueAgain) {
    WholeGame game;
    std::filesystem::remove(Files::writableFolder() + "settings.txt");
    std::filesystem::create_directory(Files::writableFolder() + "settings.txt"); // can't be written to
    Migrations::run(12.7f, 13.62f);
    IdleResources::sharedManager()->addResource(IdleResources::kCash, "1000000", true);
    // The step into the mine has reached the save, the million that came after it has not.
    EXPECT_EQ(game.saved(kCash), "1800");
}

TEST(Migrations, WaitForTheContent) {
    WholeGame game({.hasOpenGoals = true});
    Settings::setFloat("lastDBUpdateVersion", 12.7f);
    // With no items loaded there is no mine to move into, so neither the save nor the stored
    // version may change.
    game.app.idleItemList.clear();
    Migrations::run(12.7f, 13.62f);
    EXPECT_EQ(game.saved(kCash), "20010");
    EXPECT_EQ(Migrations::storedVersion(), 12.7f);
}
