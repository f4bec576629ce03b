/*
 * Runs an assistant who is hired for ten minutes and carries coins from the shafts' boxes to the
 * store on the surface. The first test adds up boxes, cash and carried loads at each step while
 * he, the elevator and the builder work at once. The others count waits for the disk, and start
 * the game with a stored hiring time and load.
 */
#include "data/IdleItemData.h"
#include "engine/system/Settings.h"
#include "mine/ControlNode.h"
#include "mine/builder/Human.h"
#include "mine/shaft/ProductionCell.h"
#include "mine/surface/TopCell.h"
#include "support/BoostsPlayer.h"
#include "support/DiskWaits.h"

namespace {

using namespace BoostsPlayer;
using namespace MainScreen;

constexpr int kNow = 1'700'000'000; // at the start of every test

long long stored(const char* key) {
    return std::stoll(Settings::getText(key, "0"));
}

long long held(int itemId) {
    return std::stoll(
        WholeGame::saved("SELECT box_cash FROM idle_my_item WHERE idle_item_id=" + std::to_string(itemId)));
}

// A coin in a carrier's hands is in no box, so both stored loads are added; otherwise each trip
// would look like a loss.
long long allCoins() {
    return std::stoll(WholeGame::saved("SELECT sum(box_cash) FROM idle_my_item")) + cashNow() +
           stored("assistant_coin") + stored("builder_coin");
}

std::string boxes(long long amount) {
    return "UPDATE idle_my_item SET box_cash='" + std::to_string(amount) +
           "' WHERE idle_item_id BETWEEN 3001 AND 3003;";
}

TEST(ElevatorAssistant, SharesTheBoxesWithElevatorAndBuilderAndLosesNoCoinInTenMinutes) {
    WholeGame game(
        {.saveSql = earningMine(3) + level(1001, 2) + level(2001, 2) + level(3001, 2) + boxes(20'000),
         .adsReady = true});
    const long long load =
        std::stoll(ClickerCalculation::getStringValueForData(ControlNode::cellAt(0)->strength.capacity));
    long long expected = allCoins(), heaviest = 0;
    hireAssistant(game);
    EXPECT_TRUE(named(game, "btnAssistant").empty());
    // 602 s in quarter steps, just past the ten minutes, so that the end of the hire is seen too.
    // Step 50, after 12.5 s, sends the builder to the first box as well.
    for (int step = 0; step < 602 * 4; ++step) {
        if (step == 50)
            ControlNode::sharedManager()->builder->startCollectCoin(0);
        game.step(0.25f);
        heaviest = std::max(heaviest, stored("assistant_coin"));
        if (allCoins() != expected) {
            // expected grows inside the check, so a change must be exactly one load.
            ASSERT_EQ(allCoins(), expected += load) << "only a newly dug load changes the sum; step " << step;
        }
    }
    EXPECT_EQ(BigNumber(std::to_string(heaviest)), MineBooks::storage().getWorkerCapacity(1));
    EXPECT_EQ(held(3002), 0) << "the assistant also empties a shaft without a creature";
    EXPECT_GT(stored("builder_coin"), 0);
    EXPECT_EQ(stored("assistant_coin"), 0);
    EXPECT_EQ(named(game, "btnAssistant").size(), 1u);
}

TEST(ElevatorAssistant, NeitherHisTripsNorTheMineWaitForTheDisk) {
    WholeGame game({.saveSql = preparedSave("late"), .adsReady = true});
    hireAssistant(game);
    const int before = diskWaits();
    wait(game, 60);
    EXPECT_EQ(diskWaits(), before);
}

TEST(ElevatorAssistant, AStartBringsTheStoredLoadHomeAndResumesWhatIsLeft) {
    // 200 s after the hiring 400 s are left, and about 3 s of waiting make it 06:37. A hiring time
    // 5000 s ahead counts as now, hence 09:57. After 601 s he is gone and no clock is shown.
    const struct {
        int hiredAgo, shafts;
        const char* clock;
    } cases[] = {{200, 3, "06:37"}, {-5000, 3, "09:57"}, {200, 0, "06:37"}, {601, 3, nullptr}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.hiredAgo);
        WholeGame game({.saveSql = openShafts(c.shafts),
                        .settings = {{"ElevatorAssistantTimeTag", std::to_string(kNow - c.hiredAgo)},
                                     {"assistant_coin", "77"}}});
        wait(game, 3.25f);
        EXPECT_EQ(held(2001), 77);
        EXPECT_EQ(TopCell::sharedManager()->storageAmount, BigNumber("77"));
        EXPECT_EQ(stored("assistant_coin"), 0);
        EXPECT_EQ(named(game, "btnAssistant").empty(), c.clock != nullptr);
        EXPECT_TRUE(!c.clock || game.label(c.clock));
    }
}

} // namespace
