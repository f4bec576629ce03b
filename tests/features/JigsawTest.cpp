#include "support/JigsawPlayer.h"

#include "data/DailyTaskData.h"
#include "data/IdleItemData.h"
#include "data/RewardQueue.h"
#include "engine/system/Settings.h"
#include "engine/tree/Clock.h"
#include "features/RewardCollectPanel.h"
#include "mine/ControlNode.h"
#include "mine/shaft/ProductionCell.h"
#include "support/DailyPlayer.h"
#include "support/PreparedSaves.h"
#include "ui/KeyRow.h"
#include "ui/SwingingBadge.h"

using namespace JigsawPlayer;
using JigsawProgress::coveredPieces;
using MainScreen::gems;
using MainScreen::named;
using MainScreen::tapButton;

namespace {

constexpr int kDay = 24 * 3600;

// A mine that has just reached the level at which the jigsaw opens.
GameSetup atGate(GameSetup setup = {}, int gemsHeld = 30) {
    setup.saveSql = MainScreen::openShafts(3, 3) + MainScreen::wallets("0", gemsHeld) + setup.saveSql;
    return setup;
}

// The settings of a puzzle of which only piece 0 is covered.
std::map<std::string, std::string> lastPieceOf(int pieces) {
    std::string list = "0-0";
    for (int piece = 1; piece < pieces; ++piece)
        list += "_" + std::to_string(piece) + "-1";
    return {{JigsawProgress::kPieceCountKey, std::to_string(pieces)}, {JigsawProgress::kPieceListKey, list}};
}

bool isCovered(int piece) {
    return std::ranges::count(coveredPieces(), piece) > 0;
}

int keysShown(const Bench& game) {
    const auto rows = game.all<KeyRow>();
    return rows.empty() ? -1 : std::ranges::count_if(rows[0]->children(), &Node::isVisible) - KeyRow::kSlots;
}

bool badgeSwings(const Bench& game) {
    return std::ranges::count(game.all<SwingingBadge>(), named(game, "btnJigsaw").at(0), &Node::parent) > 0;
}

std::string owned(int productId, const std::string& what = "count(*)") {
    return WholeGame::saved("SELECT " + what +
                            " FROM my_product WHERE productid=" + std::to_string(productId));
}

// Goes on to the third day of the daily event, and leaves only its task for two jigsaw pieces open.
DailyTaskDBData& reachPieceTask() {
    for (int day = 1; day < 3; ++day) {
        DailyTaskData::unlockNewDailyData(day);
        Clock::advance(kDay);
    }
    for (const int type : {DailyTaskData::MineLevelUp, DailyTaskData::BattleWon})
        DailyTaskData::currentDailyTaskComplete(type, true);
    return *DailyTaskData::getDailyTaskData(8);
}

} // namespace

TEST(Jigsaw, ThePopUpGivesThreeFreePiecesThenTakesGemsWhileTheyLast) {
    WholeGame game(atGate({.keepsJigsawPopUp = true}));
    ASSERT_TRUE(game.label("Daily Derudi Discovery"));
    game.tap(placeOf(game, 5));
    EXPECT_EQ(coveredPieces().size(), 12u) << "the pop-up's pieces take no taps";
    for (int i = 0; i < 3; ++i)
        game.tap("Claim");
    EXPECT_TRUE(game.label("0/3") && game.label("1 claim in 1:0:0") && game.label("Try Later"));
    EXPECT_EQ(gems(), "30");

    game.tap("for 20");
    EXPECT_EQ(gems(), "10");
    game.tap("for 20");
    EXPECT_EQ(game.app.adPlacement, "Jigsaw_AdViewPanel");
    EXPECT_EQ(gems(), "10");
    Settings::reload();
    EXPECT_EQ(coveredPieces(), (std::vector{4, 5, 6, 7, 8, 9, 10, 11}));
}

TEST(Jigsaw, BothViewsAndTheBadgeShareTheFreeClaims) {
    WholeGame game(atGate({.keepsJigsawPopUp = true}));
    game.tap("Claim");
    game.tap(Vec2{320, 60});
    game.step();
    ASSERT_FALSE(isOpen(game));
    EXPECT_TRUE(badgeSwings(game));

    open(game);
    EXPECT_EQ(keysShown(game), 2);
    openPiece(game, 7);
    openPiece(game, 7); // already open: a random covered piece is opened instead
    game.tap(placeOf(game, coveredPieces().at(0)));
    wait(game, 2);
    EXPECT_EQ(coveredPieces().size(), 9u);
    EXPECT_EQ(gems(), "30") << "without a key, a tap buys no piece";
    close(game);
    EXPECT_FALSE(badgeSwings(game));

    open(game);
    EXPECT_EQ(keysShown(game), -1);
    Clock::advance(9000);
    wait(game, 3);
    EXPECT_EQ(keysShown(game), 2);
    EXPECT_TRUE(named(game, "btnJigsawVideo").empty());
}

TEST(Jigsaw, AKeyIsTakenOnlyWhenItLands) {
    WholeGame game(atGate({.adsReady = true}));
    FreeClaims::setKeys(1);
    open(game);
    game.tap(placeOf(game, 3));
    wait(game, 0.5f);
    EXPECT_EQ(keysShown(game), 0);
    close(game);
    wait(game, 1);
    EXPECT_TRUE(isCovered(3));

    open(game);
    game.tap(placeOf(game, 3));
    game.tap(placeOf(game, 4));
    Clock::advance(3601); // a key comes back during the flight
    wait(game, 2);
    EXPECT_TRUE(!isCovered(3) && isCovered(4));
    EXPECT_EQ(keysShown(game), 1);

    openPiece(game, 4);
    tapButton(game, "btnJigsawVideo");
    game.watchAd();
    EXPECT_EQ(keysShown(game), 2);
}

TEST(Jigsaw, ATapMeansTheCellInWhichItLiesOnEveryGrid) {
    WholeGame game(atGate());
    for (const auto& puzzle : JigsawProgress::kPuzzles) {
        Settings::setInt(JigsawProgress::kPieceCountKey, puzzle.pieces());
        open(game);
        const JigsawBoard& board = *game.all<JigsawBoard>().at(0);
        for (int piece = 0; piece < puzzle.pieces(); ++piece)
            for (const Vec2 corner : {Vec2{0.03f, 0.03f}, {0.97f, 0.03f}, {0.03f, 0.97f}, {0.97f, 0.97f}})
                ASSERT_EQ(board.pieceAt(placeOf(game, piece, corner)), piece) << puzzle.pieces();
        close(game);
    }
}

TEST(Jigsaw, ASolvedPuzzlesCreatureWaitsOnItsCardUntilAShaftHasRoom) {
    WholeGame game(atGate({.adsReady = true}));
    MainScreen::giveCreature(game, 2, 2808);
    EXPECT_FALSE(winCreature(game));
    EXPECT_EQ(coveredPieces().size(), 16u);
    EXPECT_EQ(owned(2348), "1");

    const auto shaft = IdleItemData::getIdleItemForItem(3002);
    shaft->setLevel(7);
    placeCreature(game);
    EXPECT_FALSE(isOpen(game));
    EXPECT_EQ(owned(2348, "my_level"), "7");
    EXPECT_EQ(ControlNode::sharedManager()->cells[1]->miners.size(), 2u);

    // As if the game had been killed after placing the creature, before noting that in the settings.
    RewardQueue::setJigsawCollectedProductActiveId(2348, std::stoi(owned(2348, "my_productid")));
    open(game);
    EXPECT_TRUE(game.label("Completed") && game.label("Running") && !game.label("Place In Mine"));
}

TEST(Jigsaw, TheLastPieceIsBoughtOnceAndClosingUnderTheWreathBringsTheReward) {
    WholeGame game(atGate({.remote = {{"jigsawClaimType", "0"}}, .settings = lastPieceOf(12)}, 100));
    FreeClaims::setKeys(0);
    open(game);
    tapButton(game, "btnClaim");
    tapButton(game, "btnClaim");
    wait(game, 1);
    game.tap(placeOf(game, 0));
    EXPECT_EQ(gems(), "80");
    EXPECT_EQ(coveredPieces().size(), 16u);
    close(game);
    wait(game, 3);
    EXPECT_EQ(game.all<RewardCollectPanel>().size(), 1u);
}

TEST(Jigsaw, TheLastCreatureComesOnceThroughKillsAndThenTheButtonIsGone) {
    const TemporaryFolder folder;
    {
        WholeGame game(
            atGate({.settings = lastPieceOf(64), .folder = folder.path, .keepsJigsawPopUp = true}));
        game.tap("Claim");
    }
    {
        WholeGame game({.folder = folder.path, .keepsJigsawPopUp = true});
        EXPECT_FALSE(isOpen(game));
        const Settings::Hold killedBeforeTheFlush;
        collect(game);
        EXPECT_EQ(owned(2823), "1");
    }
    {
        WholeGame game({.saveSql = MainScreen::level(3001, 1), .folder = folder.path});
        collect(game);
        EXPECT_EQ(owned(2823), "1");
        placeCreature(game);
        EXPECT_EQ(ControlNode::sharedManager()->cells[0]->miners.size(), 1u);
        EXPECT_TRUE(named(game, "btnJigsaw").empty());
    }
    const WholeGame game({.folder = folder.path});
    EXPECT_TRUE(named(game, "btnJigsaw").empty());
}

TEST(Jigsaw, ItEndsOnceNoShaftCanEverTakeItsCreatureAndGoesOnWithANewShaft) {
    const TemporaryFolder folder;
    // Only one creature is missing in all 24 shafts. Its shaft has level 4: that is enough for a bought
    // creature, but a creature from the jigsaw needs level 5.
    const std::string saveSql = preparedSave("late") + MainScreen::level(3024, 4) +
                                "UPDATE idle_my_item SET c2='0' WHERE idle_item_id=3024;";
    {
        WholeGame game({.saveSql = saveSql, .settings = lastPieceOf(64), .folder = folder.path});
        EXPECT_FALSE(winCreature(game));
        open(game);
        EXPECT_TRUE(game.label("Place In Mine"));
        close(game);
        EXPECT_TRUE(badgeSwings(game));
        MainScreen::giveCreature(game, 24, 2808);
        EXPECT_TRUE(named(game, "btnJigsaw").empty());
    }
    {
        WholeGame game({.settings = lastPieceOf(64), .folder = folder.path});
        open(game);
        openPiece(game, 0);
        collect(game);
        EXPECT_TRUE(named(game, "btnJigsaw").empty());
    }
    WholeGame game({.saveSql = "UPDATE idle_my_item SET item_my_level=0, my_product_id=0, c2='0' "
                               "WHERE idle_item_id=3024;",
                    .folder = folder.path});
    open(game);
    EXPECT_TRUE(game.label("Place In Mine"));
}

TEST(Jigsaw, TheDailyTasksPlayOpensTheFullViewAndAPieceCounts) {
    WholeGame game(atGate());
    const DailyTaskDBData& task = reachPieceTask();
    DailyPlayer::open(game);
    ASSERT_TRUE(DailyPlayer::press(game, "Play"));
    ASSERT_TRUE(isOpen(game));
    openPiece(game, 0);
    EXPECT_EQ(task.myTask->taskComplete, 1);
}

TEST(Jigsaw, ItsDailyTasksAreFinishedOnceNoPieceIsLeft) {
    const auto finished = [] {
        return WholeGame::saved("SELECT task_id FROM active_daily_task WHERE status=1 ORDER BY 1");
    };
    {
        WholeGame game(atGate({.settings = lastPieceOf(64)}));
        reachPieceTask();
        open(game);
        openPiece(game, 0);
        EXPECT_EQ(finished(), "7;8;9;14;20");
        Clock::advance(kDay);
        EXPECT_EQ(DailyTaskData::getCurrentRunningDayID(), 4);
        collect(game);

        // The next event begins while the panel is open.
        Clock::advance(4 * kDay + 60);
        DailyPlayer::open(game);
        Clock::advance(kDay);
        wait(game, 2);
        EXPECT_EQ(finished(), "8;14;20");
    }
    const WholeGame game(atGate({.settings = {{JigsawProgress::kPieceCountKey, "65"}}}));
    EXPECT_EQ(finished(), "8;14;20") << "in an event that begins with the game";
}

TEST(Jigsaw, ADragThatEndsOnAnotherFingersPiecePaysNothing) {
    WholeGame game(atGate({.remote = {{"jigsawClaimType", "0"}}}));
    FreeClaims::setKeys(0);
    open(game);
    const Vec2 piece = placeOf(game, 5);
    game.press(placeOf(game, 0), 0);
    game.press(piece, 1);
    game.move(piece, 0);
    game.release(0);
    EXPECT_EQ(gems(), "30");
    game.release(1);
    EXPECT_EQ(gems(), "10");
}
