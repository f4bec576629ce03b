/*
 * Checks how a shaft with two creatures breeds a third. For breeding itself, a short-lived game
 * first writes shaft 2, its creatures and a wallet into a temporary folder; the game under test
 * then opens that folder. Progress is read back from column c3 of item 3002: "0" before breeding,
 * a text with dashes while it runs, "1" once the new creature is placed.
 */
#include "data/IdleItemData.h"
#include "data/IdleResources.h"
#include "data/records/DBIdleMyItem.h"
#include "mine/BreedRules.h"
#include "mine/ControlNode.h"
#include "mine/builder/BuilderCircle.h"
#include "mine/builder/Human.h"
#include "mine/shaft/IdleProduct.h"
#include "mine/shaft/LevelUpMark.h"
#include "mine/shaft/ProductionCell.h"
#include "support/BoostsPlayer.h"
#include "upgrades/IdleLevelUp.h"

#include <set>

namespace {

using namespace BoostsPlayer;
using namespace MainScreen;

constexpr int kNow = 1'700'000'000; // at the start of every test
constexpr int kHour = 3600;
constexpr Size kTallWindow{640, 1600};

// cellAt counts from 0, so index 1 is the shaft with item 3002, the same one that record() reads.
ProductionCell& shaft() {
    return *ControlNode::cellAt(1);
}

std::string record() {
    return WholeGame::saved("SELECT c3 FROM idle_my_item WHERE idle_item_id=3002");
}

// Leaves a save in which shaft 2 is at level 10 and has two creatures.
void prepare(const std::string& folder, const std::string& stored = "0") {
    // The game is a local, so it is closed when this function returns and the caller can open the
    // same folder. stored is pasted between SQL quotes and must contain none itself.
    WholeGame game({.saveSql = openShafts(2, 10) + "UPDATE idle_my_item SET c3='" + stored +
                               "' WHERE idle_item_id=3002;" + wallets("1000000", 200),
                    .folder = folder});
    giveCreature(game, 2, 2808);
    giveCreature(game, 2, 2317);
}

void expectThreeAtWork(WholeGame& game) {
    EXPECT_EQ(record(), "1");
    wait(game, 30);
    std::set<float> places;
    for (float time = 0; time < 30 && places.size() < 3; time += 0.25f) {
        game.step(0.25f);
        // Emptied at each step, so three different x must be seen at one moment. Otherwise a
        // single creature walking about could fill the set by itself.
        places.clear();
        for (const IdleProduct* miner : shaft().miners)
            if (miner->isWorking())
                places.insert(miner->minerNode->position().x);
    }
    EXPECT_EQ(places.size(), 3u) << "all three work, and do not hide one another";
    shaft().levelUpCell(1);
    EXPECT_TRUE(named(game, "btnBreed").empty());
}

TEST(BreedRules, PriceAndWhoBreeds) {
    WholeGame game;
    // Each begun hour costs 20 gems: 3600 s is still one hour, 3601 s begins a second and costs
    // 40.
    for (const auto& [seconds, gems] :
         {std::pair{0, 0}, {1, 20}, {kHour, 20}, {kHour + 1, 40}, {10 * kHour, 200}})
        EXPECT_EQ(BreedRules::instantPrice(seconds), gems) << seconds;
    // The arguments are shaft, level and number of creatures. Shafts 2 and 4 take part but 3 does
    // not, level 9 is too low, and there must be two creatures, neither one nor three.
    EXPECT_TRUE(BreedRules::qualifies(4, 10, 2));
    EXPECT_FALSE(BreedRules::qualifies(3, 10, 2) || BreedRules::qualifies(2, 9, 2) ||
                 BreedRules::qualifies(2, 10, 1) || BreedRules::qualifies(2, 10, 3));
    HostTable::setRemote("BreedCellInterval", "0");
    EXPECT_FALSE(BreedRules::qualifies(2, 10, 2));
}

TEST(Breeding, WaitsAcrossARestartAndGivesTheCreatureThatWasDrawnAtTheStart) {
    const TemporaryFolder folder;
    prepare(folder.path);
    std::string started;
    {
        WholeGame game({.window = kTallWindow, .folder = folder.path});
        wait(game, 3.5f);
        const BigNumber load = shaft().miners.at(0)->minerLoad;
        ASSERT_TRUE(tapBreeding(game, "btnBreed"));
        wait(game, 3);
        EXPECT_FALSE(shaft().miners[0]->isWorking());
        EXPECT_EQ(shaft().miners[0]->minerLoad, load);
        // The part after the last dash is the id of the creature to come, already drawn now.
        started = record();
    }
    // With these settings no breeding could be started.
    WholeGame game({.window = kTallWindow,
                    .remote = {{"BreedStartLevel", "99"}, {"BreedCellInterval", "3"}},
                    .folder = folder.path});
    wait(game, 3);
    shaft().levelUpCell(1);
    EXPECT_EQ(named(game, "btnBreedInstant").size(), 1u);
    EXPECT_FALSE(shaft().miners.at(1)->isWorking());
    // Eleven hours outlast the wait, whose full price of 200 gems stands for ten begun hours.
    stayInBackground(game, 11 * kHour);
    EXPECT_TRUE(game.all<LevelUpMark>().empty());
    game.step();
    ASSERT_TRUE(tapBreeding(game, "btnBreedPlace")) << "a creature that is ready costs no gems";
    EXPECT_EQ(game.all<LevelUpMark>().size(), 1u);
    EXPECT_EQ(game.saved("SELECT productid FROM my_product ORDER BY my_productid DESC LIMIT 1"),
              started.substr(started.rfind('-') + 1));
    EXPECT_EQ(gems(), "200");
    expectThreeAtWork(game);
    IdleResources::sharedManager()->subResource(IdleResources::kCash, cash(), true);
    EXPECT_TRUE(game.all<LevelUpMark>().empty());
}

TEST(Breeding, GemsFinishItAlsoFromAnOddRecord) {
    const std::string now = std::to_string(kNow);
    // One record lacks the creature's id, one ends in 7, and one starts 99 hours ahead. Counted in
    // full, those 99 hours alone would cost 99 * 20 = 1980 gems, yet the price must stay at 200.
    for (const std::string& stored :
         {"1-1-2-" + now, "1-1-2-" + now + "-7", "1-1-2-" + std::to_string(kNow + 99 * kHour)}) {
        SCOPED_TRACE(stored);
        const TemporaryFolder folder;
        prepare(folder.path, stored);
        WholeGame game({.window = kTallWindow, .folder = folder.path});
        wait(game, 3);
        EXPECT_TRUE(game.label("200"));
        ASSERT_TRUE(tapBreeding(game, "btnBreedInstant"));
        EXPECT_EQ(gems(), "0");
        EXPECT_EQ(game.all<LevelUpMark>().size(), 1u);
        expectThreeAtWork(game);
    }
}

TEST(Breeding, ADoubleTapOnItsButtonRunsNoCircleAndSpendsNoGems) {
    const TemporaryFolder folder;
    prepare(folder.path);
    WholeGame game({.window = kTallWindow, .folder = folder.path});
    wait(game, 3);
    Node& builder = *ControlNode::sharedManager()->builder;
    builder.setPosition(shaft().mainCircle->toNode(*builder.parent(), {}));
    game.step();
    // Taken before the first tap, as the second must hit the same point although btnBreed may be
    // gone by then.
    const Vec2 button = game.middle(*named(game, "btnBreed").at(0));
    game.tap(button);
    game.run(0.3f);
    game.tap(button);
    wait(game, 2);
    EXPECT_NE(record(), "0");
    EXPECT_EQ(gems(), "200");
    EXPECT_FALSE(IdleLevelUp::sharedManager());
    // Shows that he did stand on the circle; otherwise the missing window above would say nothing.
    game.tap(Vec2{500, 800});
    wait(game, 2);
    EXPECT_TRUE(IdleLevelUp::sharedManager()) << "a tap elsewhere opens the upgrade window";
}

TEST(Breeding, AFingerThatSteersFromItsButtonSpendsNoGems) {
    const TemporaryFolder folder;
    prepare(folder.path, "1-1-2-" + std::to_string(kNow));
    WholeGame game({.window = kTallWindow, .folder = folder.path});
    wait(game, 3);
    const Vec2 button = game.middle(*named(game, "btnBreedInstant").at(0));
    const Node& builder = *ControlNode::sharedManager()->builder;
    const float from = builder.position().x;
    game.press(button);
    game.move(button + Vec2{60, 0});
    game.run(0.5f);
    EXPECT_GT(builder.position().x, from);
    game.move(button); // the thumb brings the stick to rest
    // The finger lifts over the button on which it was pressed, so only the walk in between tells
    // this touch from a tap.
    game.release();
    EXPECT_EQ(gems(), "200");
}

TEST(Breeding, WithAGemTooFewItGoesOn) {
    const TemporaryFolder folder;
    prepare(folder.path, "1-1-2-" + std::to_string(kNow));
    WholeGame game({.window = kTallWindow, .saveSql = wallets("0", 199), .folder = folder.path});
    wait(game, 3);
    ASSERT_TRUE(tapBreeding(game, "btnBreedInstant"));
    EXPECT_EQ(gems(), "199");
    EXPECT_EQ(shaft().miners.size(), 2u);
    EXPECT_EQ(game.app.adPlacement, "BreedInstantShortage_AdViewPanel");
}

} // namespace
