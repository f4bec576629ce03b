/*
 * Plays the week of daily tasks through its panel: the tests press buttons, move the clock and
 * compare labels, gems and rows of the save. Fair gives the tasks and days small fixed rewards, so
 * that the sums can be worked out by hand. After a jump of the clock the game needs some steps to
 * react, which Fair::pass runs; tests that call Clock::advance directly want the jump without
 * them. Several tests let the event end or the day stop while a question or a video is open, and
 * check that nothing is taken or counted.
 */
#include "battle/map/MapDesignCampaign2.h"
#include "data/DailyTaskData.h"
#include "data/records/DBUserInfo.h"
#include "engine/tree/Clock.h"
#include "host/MineWords.h"
#include "support/BattlePlayer.h"
#include "support/BoostsPlayer.h"
#include "support/DailyPlayer.h"
#include "support/PreparedSaves.h"
#include "ui/Counters.h"
#include "ui/HudLayers.h"
#include "ui/ResourceFlyAnimation.h"
#include "ui/WalletBars.h"
#include "upgrades/IdleLevelUp.h"

#include <sqlite3.h>

namespace {

using namespace DailyPlayer;
using BoostsPlayer::stayInBackground;
using namespace MainScreen;

constexpr int kHour = 60 * 60, kDay = 24 * kHour;

// Three shafts without a creature, so that the mine earns nothing. The days pay 10, 12 and so on up to 22
// gems, and the three tasks of a day pay 2, 3 and 4.
struct Fair : WholeGame {
    explicit Fair(int gems = 1000, const std::string& cash = "0")
        : WholeGame({.saveSql = openShafts(3) + wallets(cash, gems), .adsReady = true}) {
        for (int day = 1; day <= 7; ++day) {
            DailyTaskData::getDailyData(day)->dailyInfo->dayReward = "3," + std::to_string(8 + 2 * day);
            // The reward starts again at 2 for each day, and the first number of the text selects
            // gems.
            for (int reward = 2; const auto& task : DailyTaskData::getDailyTaskDataForDay(day))
                task->taskInfo->taskReward = "3," + std::to_string(reward++);
        }
    }

    // Gives the game 1.25 seconds to react to the jump. A negative number sets the clock back.
    void pass(int seconds) {
        Clock::advance(seconds);
        step(1);
        run(0.25f);
    }

    // The report goes by the task's type and not by its id. The true finishes the whole task,
    // where false would count a single step.
    static void finish(int taskId) {
        const auto task = DailyTaskData::getDailyTaskData(taskId);
        DailyTaskData::currentDailyTaskComplete(task->taskInfo->taskType, true);
    }

    // The fourth day is the first one with a video.
    void reachVideoDay() {
        // The ids run through the days in threes, so a day passes after tasks 3, 6 and 9. Both are
        // needed: a day opens when its time has come and the earlier tasks are done.
        for (int task = 1; task <= 9; ++task) {
            finish(task);
            if (task % 3 == 0)
                pass(kDay);
        }
    }
    static std::string doneThatDay() {
        return saved("SELECT sum(task_complete) FROM active_daily_task WHERE task_id BETWEEN 10 AND 12");
    }

    // How often `action` commits to the save.
    int commitsOf(const std::function<void()>& action) {
        int count = 0;
        // The hook returns 0 to let the commit go on, since another value would turn it into a
        // rollback. It has to be removed before the return, because it points at the local count.
        sqlite3_commit_hook(
            app.saveDatabase->connection(), [](void* counter) { return ++*static_cast<int*>(counter), 0; },
            &count);
        action();
        sqlite3_commit_hook(app.saveDatabase->connection(), nullptr, nullptr);
        return count;
    }
};

} // namespace

TEST(DailyTaskPanel, GoesThroughTheWeekTheBreakAndIntoTheNextEvent) {
    Fair game(1000, "1" + std::string(30, '0'));
    // A skip costs half of the day's reward, but at least the gems that the skip lets the player collect.
    constexpr int kGemsAfter[] = {1000, 999, 997, 1003, 999, 1005, 999};
    for (int day = 1; day <= 7; ++day) {
        SCOPED_TRACE(day);
        const auto tasks = DailyTaskData::getDailyTaskDataForDay(day);
        // Progress counts from the start of the day, even before the panel is opened.
        for (int i = 0; i < tasks[0]->taskInfo->taskTarget; ++i)
            MineWords::level(2);
        open(game);
        ASSERT_TRUE(game.label("Day " + std::to_string(day) + " Tasks"));
        // On days 4 and 6 a video does the third task, which leaves one skip. On day 4 it costs 3
        // + 16 = 19 and the rewards are 9 + 16 = 25, so 997 gems become 1003.
        while (press(game, "Watch")) {
            game.watchAd();
            game.run(0.1f);
        }
        // On day 1 the level-ups have done the first task. The second costs 5, half of the day's
        // 10, and the last one 14, its own 4 and the day's 10. The rewards are 2 + 3 + 4 + 10 = 19
        // as well, so the player still has 1000.
        while (skip(game)) {
        }
        // Odd days collect the three tasks and then the day one by one, even days take them
        // together. Either way a press is a single commit, so a reward can't be saved by halves.
        for (int task = 0; task < 3 && day % 2 == 1; ++task)
            EXPECT_EQ(game.commitsOf([&] { press(game, "Collect"); }), 1);
        EXPECT_EQ(game.commitsOf([&] { press(game, day % 2 == 1 ? "Collect" : "Collect All"); }), 1);
        // Three tasks and the day itself.
        EXPECT_EQ(std::ranges::count(game.texts(), "Completed"), 4);
        EXPECT_EQ(gems(), std::to_string(kGemsAfter[day - 1]));
        close(game);
        game.pass(kDay);
    }
    // The day after the seventh is a break, and the next one starts a new event with its counts at
    // zero.
    open(game);
    EXPECT_TRUE(game.label("Available in") && !game.label("Day 1"));
    game.pass(kDay);
    EXPECT_FALSE(isOpen(game));
    open(game);
    EXPECT_TRUE(game.label("Day 1 Tasks") && game.label("0/10"));
}

TEST(DailyTaskPanel, TheEventThatIsDueBeginsWithTheOpeningAndWithAReturnToTheGame) {
    for (const bool isReturn : {false, true}) {
        SCOPED_TRACE(isReturn);
        Fair game(0, "1000000");
        if (isReturn) {
            open(game);
            // Nine days reach past the week and its break, so another event is due when the player
            // returns.
            stayInBackground(game, 9 * kDay);
            game.step();
            EXPECT_FALSE(isOpen(game)) << "the panel shows the old event";
            MineWords::level(2);
        } else {
            // No step of the game follows the jump, so the opening itself has to begin the new
            // event. It starts at day 1, however long it has been due.
            Clock::advance(9 * kDay);
        }
        open(game);
        game.run(1.5f);
        EXPECT_TRUE(game.label("Day 1 Tasks") && game.label(isReturn ? "1/10" : "0/10"));
    }
}

TEST(DailyTaskPanel, CountdownsFollowTheClockAndTheNextDayOpensInFrontOfThePlayer) {
    Fair game;
    open(game);
    showDay(game, 2);
    game.pass(23 * kHour + 30 * 60);
    // Of the seven days 23.5 hours are gone, which leaves 6 days and half an hour. Two hours back
    // make it 6 days and 2.5 hours.
    EXPECT_TRUE(game.label("6d 0h"));
    EXPECT_TRUE(game.label("00:29:59") || game.label("00:29:58"));
    game.pass(-2 * kHour);
    EXPECT_TRUE(game.label("6d 2h"));

    // The second day's time has come, but the first day is not done.
    game.pass(3 * kHour);
    EXPECT_TRUE(game.label("Day 1 Tasks"));
    showDay(game, 2);
    EXPECT_TRUE(game.label("Complete previous Tasks to \n unlock new ones"));

    for (int task = 1; task <= 6; ++task)
        game.finish(task);
    showDay(game, 3);
    // The panel stays open on the third day while its time comes, and must change to the running
    // tasks by itself.
    game.pass(kDay);
    EXPECT_TRUE(game.label("Day 3 Tasks") && game.label("0/20"));
}

TEST(DailyTaskPanel, ASkipTakesGemsOnlyTogetherWithItsTask) {
    constexpr char kDone[] = "SELECT sum(task_complete) FROM active_daily_task";
    Fair game(14);
    open(game);
    EXPECT_EQ(game.commitsOf([&] { skip(game); }), 1);
    // Gems and steps are compared in one text: 14 - 5 = 9 gems are left, and the skipped task has
    // its 10 steps.
    EXPECT_EQ(gems() + " " + saved(kDone), "9 10");

    // The clock is set back while the question is open, so that no day runs.
    press(game, "Skip");
    ASSERT_TRUE(game.label("Do you want to skip this task for 5 Gems?"));
    // The question has been answered for a day that no longer runs, so neither the gems nor the
    // steps may change.
    game.pass(-kDay);
    press(game, "SKIP");
    EXPECT_EQ(gems() + " " + saved(kDone), "9 10");

    // The day runs again. The first skip takes 5 of the 9 gems, but the last task would cost 4 +
    // 10 = 14, and only 4 are left.
    game.pass(kDay);
    skip(game);
    skip(game);
    EXPECT_TRUE(game.label("Can't Skip!"));
    EXPECT_EQ(gems() + " " + saved(kDone), "4 12");
}

TEST(DailyTaskPanel, NothingIsTakenOrCountedWhenTheEventEndsMeanwhile) {
    for (const char* button : {"Skip", "Watch"}) {
        Fair game;
        game.reachVideoDay();
        open(game);
        ASSERT_TRUE(press(game, button));
        // The event ends behind the open question or video, before the game has had a step to
        // notice it.
        Clock::advance(7 * kDay);
        if (game.isAdShown())
            game.watchAd();
        game.run(1.1f);
        EXPECT_FALSE(isOpen(game) || game.label("SKIP"));
        EXPECT_EQ(gems() + " " + Fair::doneThatDay(), "1000 0");
    }
}

TEST(DailyTaskPanel, OddTasksAreFinishedAndPayWhatTheyHave) {
    Fair game;
    const auto tasks = DailyTaskData::getDailyTaskDataForDay(1);
    tasks[0]->myTask->taskComplete = 11; // of 10
    // One reward may hold several parts: here 5 gems, 500 cash and 20 experience, as the sums
    // below show.
    tasks[0]->taskInfo->taskReward = "3,5;1,500;-1,20";
    // A target of zero counts as reached, and the empty reward must not keep the task from being
    // collected.
    tasks[1]->taskInfo->taskTarget = 0;
    tasks[1]->taskInfo->taskReward = "";
    constexpr char kShortText[] = "Улучши жилища"; // few letters, but many bytes
    tasks[2]->taskInfo->taskText = kShortText;
    open(game);
    // The size has to go by the 13 characters, not by their 25 bytes in UTF-8.
    EXPECT_EQ(game.label(kShortText)->fontSize(), 24);
    const int experience = game.app.userInfo->experience;
    for (int i = 0; i < 3; ++i) // the last button is the day's, which is grey
        press(game, "Collect");
    EXPECT_EQ(gems() + " " + cash(), "1005 500");
    EXPECT_EQ(saved("SELECT experience FROM users"), std::to_string(experience + 20));
    EXPECT_EQ(std::ranges::count(game.texts(), "Completed"), 2);

    // The flight has outlived the row that it started from.
    game.run(1.62f);
    // The flying picture must be over the gems icon at this moment. The at(0) also demands that
    // the animation still exists.
    const ResourceBar& bar = *game.all<WalletBars>().at(0)->gemsBar;
    EXPECT_TRUE(bar.icon->covers(Bench::middle(*game.all<ResourceFlyAnimation>().at(0)->children().at(0))));
    game.run(1);
    EXPECT_EQ(bar.amountLabel->text(), "1005");
}

TEST(DailyTaskPanel, PlayClosesItAndLeadsToWhereTheTaskIsDone) {
    Fair game(1000, "1000000");
    const auto fullScreens = [&] {
        return std::ranges::count_if(game.all<StorePanel>(), &StorePanel::coversMainScreen);
    };
    open(game);
    press(game, "Play"); // level-ups
    // Level-ups are done on the main screen, so no panel may cover it.
    EXPECT_EQ(fullScreens(), 0);
    giveCreature(game, 1, 2808);
    game.app.hud->add(IdleLevelUp::create(), HudLayers::kPanel);
    game.step();
    tapButton(game, "btnLevelUp");
    EXPECT_EQ(saved("SELECT task_complete FROM active_daily_task WHERE task_id=1"), "1");
    IdleLevelUp::sharedManager()->removeFromParent();
    // With the first two tasks finished, the first Play button left belongs to the battle.
    game.finish(1);
    game.finish(2);
    open(game);
    press(game, "Play"); // a battle
    EXPECT_FALSE(isOpen(game));
    EXPECT_EQ(fullScreens(), 1);
}

TEST(DailyTaskPanel, TheWarTakesOverTheBattleTaskOnceTheFirstCampaignIsWon) {
    // With 59 battles the first campaign is still open, and a win in the second one must not count
    // for the task. From 60 on, Play opens the second campaign and its win does count, also after
    // 20 wins there.
    for (const auto& [battlesWon, warsWon] : {std::pair{59, 0}, {60, 0}, {60, 20}}) {
        SCOPED_TRACE(testing::Message() << battlesWon << " battles, " << warsWon << " of the war");
        Fair game;
        BattlePlayer player(game);
        player.giveCreatures(6, 600);
        MapData::setCompleteMapDataToBattle(battlesWon);
        for (int won = 1; won <= warsWon; ++won)
            MapData::writeWin(5, 2000 + won);
        game.finish(1);
        game.finish(2);
        open(game);
        press(game, "Play");
        EXPECT_EQ(!!player.shows<MapDesignCampaign2>(), battlesWon == 60);
        player.closeMap();
        ASSERT_TRUE(player.fight(MapData::kSecondCampaign));
        EXPECT_EQ(DailyTaskData::getDailyTaskData(3)->isComplete(), battlesWon == 60);
    }
}

TEST(DailyTaskPanel, AVideoTaskCountsOnlyAWholeVideo) {
    Fair game;
    game.reachVideoDay();
    open(game);
    press(game, "Watch");
    // The video is closed before its end, so it adds no step.
    game.closeAd();
    game.run(0.1f);
    EXPECT_EQ(Fair::doneThatDay(), "0");
    close(game);
    visit(game);
    EXPECT_FALSE(isOpen(game));
    // The 1000 gems from the start and the 4 that the day's third task pays.
    EXPECT_EQ(gems() + " " + Fair::doneThatDay(), "1004 2");
}
