/*
 * Reports steps of a daily task and watches the bar that slides in from the window's top to show
 * them. The tests run the game for chosen times and then measure how deep the bar hangs and which
 * count it shows. They cover the way in and out, steps that arrive together or from another
 * thread, and the wait for an open battle screen.
 */
#include "features/daily/DailyTaskNotice.h"
#include "data/DailyTaskData.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Progress.h"
#include "support/WholeGame.h"

#include <gtest/gtest.h>
#include <thread>

namespace {

const GameSetup kEventUnlocked{.remote = {{"dailyTaskEnable", "3001,0"}}};

void levelUp() {
    DailyTaskData::currentDailyTaskComplete(DailyTaskData::MineLevelUp, false);
}

// The bar's lower edge, from the window's top.
float depth(const WholeGame& game) {
    // Needs a notice to exist, because at(0) throws on an empty list.
    const Node& bar = *game.all<DailyTaskNotice>().at(0)->children().at(0);
    // Window coordinates grow upwards, so a bar that is wholly above the window has a depth of
    // zero or less.
    return Screen::size().height - bar.toWindow({0, 0}).y;
}

} // namespace

TEST(DailyTaskNotice, SlidesInFromBeyondACutOutCountsTheStepAndLeaves) {
    GameSetup setup = kEventUnlocked;
    setup.safeArea = Rect{0, 30, 640, 810};
    WholeGame game(setup);
    levelUp();
    EXPECT_LE(depth(game), 0.01f);

    game.run(0.9f);
    const Node& bar = *game.all<DailyTaskNotice>().at(0)->children().at(0);
    EXPECT_NEAR(depth(game), 120 + bar.scaledSize().height, 0.01f);
    EXPECT_TRUE(game.label("Level up habitats"));
    ASSERT_TRUE(game.label("0/10"));
    // The gauge is the first child beside the count. It is looked up now and kept, because the
    // label can't be found by this text once it counts on.
    const auto* gauge = dynamic_cast<Progress*>(game.label("0/10")->parent()->children().at(0).get());
    EXPECT_EQ(gauge->percentage(), 0);

    game.run(0.5f);
    EXPECT_TRUE(game.label("1/10"));
    EXPECT_EQ(gauge->percentage(), 10);
    game.run(1.2f);
    EXPECT_TRUE(game.all<DailyTaskNotice>().empty());
}

TEST(DailyTaskNotice, ShowsTheProgressOfTheMomentInOneBarThatCountsOn) {
    WholeGame game(kEventUnlocked);
    // Two steps make one notice, and it begins one step before the present count: 2 - 1 = 1 of 10.
    // The other thread creates no node itself; the notice appears with the game's next step.
    std::thread([] { levelUp(), levelUp(); }).join();
    EXPECT_TRUE(game.all<DailyTaskNotice>().empty());
    game.step();
    EXPECT_EQ(game.all<DailyTaskNotice>().size(), 1u);
    EXPECT_TRUE(game.label("1/10"));
    EXPECT_FALSE(game.label("0/10"));

    game.run(1.2f); // the bar is on its way out
    levelUp();
    game.run(0.4f);
    EXPECT_EQ(game.all<DailyTaskNotice>().size(), 1u);
    // The leaving bar has come back to its full depth instead of a second one being made.
    EXPECT_NEAR(depth(game), 130, 0.01f);
    EXPECT_TRUE(game.label("3/10"));
}

TEST(DailyTaskNotice, WaitsUntilTheBattleHasClosed) {
    WholeGame game(kEventUnlocked);
    game.app.isGameScreenOpen = true;
    // The second round reports another step while the first still waits, which must not bring the
    // bar in either.
    for (int i = 0; i < 2; ++i) {
        levelUp();
        game.run(0.7f);
        EXPECT_LE(depth(game), 0.01f);
    }

    game.app.isGameScreenOpen = false;
    game.run(1);
    EXPECT_NEAR(depth(game), 130, 0.01f);
}
