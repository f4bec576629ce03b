/*
 * Plays the daily event against a fixed clock and checks what it leaves in the save. Reports go in
 * through currentDailyTaskComplete, and saved() returns the stored rows as text. restartAt drops
 * the loaded data and restores it, so later checks rest on stored state; some cases first alter
 * the save or the settings for the restore to bring into line.
 */
#include "data/DailyTaskData.h"
#include "data/IdleItemData.h"
#include "data/News.h"
#include "data/records/DBIdleMyItem.h"
#include "engine/system/Settings.h"
#include "engine/tree/Clock.h"
#include "support/SmallGame.h"

#include <gtest/gtest.h>

namespace {

constexpr int kStart = 1'000'000, kDay = 86400;

// The third day's number is not its id.
constexpr char kContent[] = R"sql(
    INSERT INTO daily_info (day_id, day_number, day_duration, day_reward) VALUES
        (1, 1, 86400, '3,31;1,500'), (2, 2, 86400, '0'), (3, 30, 86400, '3,10');
    INSERT INTO daily_task_info (task_id, day_id, task_type, task_target) VALUES
        (11, 1, 4, 3), (12, 1, 1, 1), (13, 1, 6, 1), (21, 2, 4, 2), (22, 2, 4, 5), (31, 3, 2, 1);
    INSERT INTO idle_item (idle_item_id, idle_game_id, item_type, disable) VALUES (3003, 1, 103, 0);)sql";

// Stamps are shown relative to kStart, repeated here as a literal, so both must change together.
// "86400,0,0" is a day that starts one day later, not open and unclaimed.
constexpr char kDays[] = "SELECT time_stamp - 1000000, status, claim_status FROM active_daily";
constexpr char kFirstDayOpen[] = "0,1,0;86400,0,0;172800,0,0";

class Recorder : public Tracked, public DailyEventListener {
public:
    // Reads the save while the news arrives, so "11:2 " proves that the step was stored before the
    // listener was told.
    void taskAdvanced(int taskId) override {
        const std::string id = std::to_string(taskId);
        heard += id + ":" + saved("SELECT task_complete FROM active_daily_task WHERE task_id=" + id) + " ";
    }
    std::string heard;
};

class DailyEvent : public testing::Test {
protected:
    void SetUp() override {
        News<DailyEventListener>::listen(recorder);
        Clock::fix(kStart);
    }
    static void report(int type, int times = 1) {
        while (times-- > 0)
            DailyTaskData::currentDailyTaskComplete(type, false);
    }
    // The clock comes first, because a restore that begins a new event takes its start from it.
    static void restartAt(int time) {
        Clock::fix(time);
        DailyTaskData::unload();
        DailyTaskData::restoreDailyTaskData();
    }
    static std::string steps() { return saved("SELECT task_complete FROM active_daily_task"); }

    SmallGame game{kContent};
    std::shared_ptr<Recorder> recorder = std::make_shared<Recorder>();
};

} // namespace

TEST_F(DailyEvent, ADayOpensWithTheLastTaskBeforeItAndRunsOnceItsTimeHasCome) {
    restartAt(kStart);
    EXPECT_EQ(saved(kDays), kFirstDayOpen);

    // Task 11 needs 3 steps, so the fourth report is neither stored nor announced. Tasks 12 and 13
    // advance below without any news.
    report(DailyTaskData::MineLevelUp, 4);
    report(DailyTaskData::VideoWatched);
    report(DailyTaskData::BattleWon);
    EXPECT_EQ(saved(kDays), kFirstDayOpen);
    // Finishes the last task of day 1, which opens day 2 a full day before its time.
    report(DailyTaskData::ChestItemOpened);
    EXPECT_EQ(recorder->heard, "11:1 11:2 11:3 ");
    EXPECT_EQ(saved("SELECT task_complete, status FROM active_daily_task"), "3,1;1,1;1,1;0,0;0,0;0,0");
    EXPECT_EQ(saved(kDays), "0,1,0;86400,1,0;172800,0,0");

    restartAt(kStart + kDay - 1);
    EXPECT_EQ(DailyTaskData::getCurrentRunningDayID(), 1);
    Clock::advance(1);
    report(DailyTaskData::MineLevelUp);
    EXPECT_EQ(steps(), "3;1;1;1;1;0") << "a day that begins while the game runs counts at once";

    // The third day's time has come, but that day is not open.
    restartAt(kStart + 2 * kDay);
    EXPECT_EQ(DailyTaskData::getCurrentRunningDayID(), 2);
    // With true, one call fills tasks 21 and 22 to 2 and 5 without news. That opens day 3, whose
    // time has come, and the answer is its id, not its number 30.
    DailyTaskData::currentDailyTaskComplete(DailyTaskData::MineLevelUp, true);
    EXPECT_EQ(steps(), "3;1;1;2;5;0");
    EXPECT_EQ(recorder->heard, "11:1 11:2 11:3 21:1 22:1 ");
    EXPECT_EQ(DailyTaskData::getCurrentRunningDayID(), 3);
}

TEST_F(DailyEvent, EndsAfterSevenDaysRestsOneAndStartsAnew) {
    restartAt(kStart);
    // Progress stops at seven days and the new event comes at eight. The wait is still 0 at
    // exactly seven days; one second later it is 691200 - 604801 = 86399.
    const struct {
        int age;
        const char* steps;
        int untilRestart;
    } moments[] = {
        {7 * kDay - 1, "1;0;0;0;0;0", 0},
        {7 * kDay, "1;0;0;0;0;0", 0},
        {7 * kDay + 1, "1;0;0;0;0;0", kDay - 1},
        {8 * kDay - 1, "1;0;0;0;0;0", 1},
    };
    for (const auto& moment : moments) {
        restartAt(kStart + moment.age);
        report(DailyTaskData::MineLevelUp);
        EXPECT_EQ(steps(), moment.steps) << moment.age;
        EXPECT_EQ(DailyTaskData::getDailyTaskEventRescheduleRemainingTime(), moment.untilRestart);
    }

    game.changeSave("UPDATE active_daily SET status=1, claim_status=1;"
                    "UPDATE active_daily_task SET status=1, claim_status=1");
    restartAt(kStart + 8 * kDay);
    EXPECT_EQ(DailyTaskData::getDailyTaskEventStartTime(), kStart + 8 * kDay);
    EXPECT_EQ(saved(kDays), "691200,1,0;777600,0,0;864000,0,0");
    EXPECT_EQ(saved("SELECT DISTINCT task_complete, status, claim_status FROM active_daily_task"), "0,0,0");
}

// Each case has an event of its own, in which tasks 12 and 13 are done. Nothing is left of the previous
// event.
TEST_F(DailyEvent, AnUpdateOfTheTasksLocksNoDayAndTakesNoneBack) {
    // Task 11 asks for 3 steps; each save holds what other tasks would have left. Four steps are
    // cut to 3, two finished ones are raised to 3, and a missing row is added as done and claimed,
    // so an open day stays open and the new task has nothing to collect.
    const struct {
        const char *update, *save, *claims;
    } cases[] = {
        {"a lower target", "UPDATE active_daily_task SET task_complete=4 WHERE task_id=11", "0;0;0"},
        {"a higher target", "UPDATE active_daily_task SET task_complete=2, status=1 WHERE task_id=11",
         "0;0;0"},
        {"one task less", "UPDATE active_daily_task SET task_complete=3, status=1 WHERE task_id=11", "0;0;0"},
        {"one task more",
         "DELETE FROM active_daily_task WHERE task_id=11; UPDATE active_daily SET status=1 WHERE day_id=2",
         "1;0;0"},
    };
    // Eight days end the previous event, so its rows are reset before the next case changes them.
    for (int start = kStart; const auto& [update, save, claims] : cases) {
        SCOPED_TRACE(update);
        restartAt(start += 8 * kDay);
        EXPECT_EQ(saved("SELECT DISTINCT task_complete, status, claim_status FROM active_daily_task"),
                  "0,0,0");
        game.changeSave("UPDATE active_daily_task SET task_complete=1, status=1 WHERE task_id IN (12, 13)");
        game.changeSave(save);

        restartAt(start + 1);
        EXPECT_EQ(saved("SELECT status FROM active_daily"), "1;1;0");
        // Sorted because a row of task 11 that was added again may come last.
        constexpr char kFirstDay[] = " FROM active_daily_task WHERE task_id < 20 ORDER BY task_id";
        EXPECT_EQ(saved(std::string("SELECT task_complete, status") + kFirstDay), "3,1;1,1;1,1");
        EXPECT_EQ(saved(std::string("SELECT claim_status") + kFirstDay), claims);
        EXPECT_TRUE(DailyTaskData::collectDay(*DailyTaskData::getDailyData(1)));
    }
}

TEST_F(DailyEvent, AStartInTheFutureCountsAsNowAndProgressAndClaimsStay) {
    restartAt(kStart + 30 * kDay);
    report(DailyTaskData::MineLevelUp, 3);
    report(DailyTaskData::VideoWatched);
    report(DailyTaskData::ChestItemOpened);
    EXPECT_TRUE(DailyTaskData::collectDay(*DailyTaskData::getDailyData(1)));

    // The stored start now lies 30 days ahead, so the start and the day stamps move to the
    // present.
    restartAt(kStart);
    EXPECT_EQ(DailyTaskData::getDailyTaskEventStartTime(), kStart);
    EXPECT_EQ(saved(kDays), "0,1,1;86400,1,0;172800,0,0");
    EXPECT_EQ(steps(), "3;1;1;0;0;0");
    EXPECT_EQ(DailyTaskData::getCurrentRunningDayID(), 1);
}

TEST_F(DailyEvent, NoStartIsKeptWithoutItsDays) {
    game.changeSave(
        "CREATE TRIGGER full BEFORE UPDATE ON active_daily_task BEGIN SELECT RAISE(FAIL, 'full'); END");
    restartAt(kStart - 9);
    // Reads the settings again, so the 0 tells what was stored, not what was held in memory.
    Settings::reload();
    EXPECT_EQ(DailyTaskData::getDailyTaskEventStartTime(), 0);
}

// The settings of a player whose save had to be replaced.
TEST_F(DailyEvent, AStartWithoutItsDaysBeginsAnew) {
    // A start five seconds ago would still be running, but no days are stored for it.
    DailyTaskData::setDailyTaskEventStartTime(kStart - 5);
    restartAt(kStart);
    EXPECT_EQ(saved(kDays), kFirstDayOpen);
    EXPECT_EQ(DailyTaskData::getDailyTaskEventStartTime(), kStart);
}

TEST_F(DailyEvent, NothingAdvancesBeforeTheMineHasReachedItsGate) {
    IdleItemData::reloadIdleItemData();
    restartAt(kStart);
    report(DailyTaskData::MineLevelUp);
    IdleItemData::getIdleItemForItem(3003)->myItem->itemMyLevel = 1;
    report(DailyTaskData::MineLevelUp);
    EXPECT_EQ(recorder->heard, "11:1 ");
}

TEST_F(DailyEvent, AnswersThePanelsQuestions) {
    restartAt(kStart);
    EXPECT_EQ(DailyTaskData::getDailyTaskSkipCost(11), 15);
    EXPECT_EQ(DailyTaskData::getDailyTaskSkipCost(21), 100);
    EXPECT_EQ(DailyTaskData::getDailyTaskSkipCost(99), 100);
    // Skipping costs 15 while task 12 is open too. For the last task it is the 31 of resource 3 in
    // the day's reward plus its own 2.
    DailyTaskData::getDailyTaskData(13)->taskInfo->taskReward = "3,2";
    report(DailyTaskData::MineLevelUp, 3);
    EXPECT_EQ(DailyTaskData::getDailyTaskSkipCost(13), 15);
    report(DailyTaskData::VideoWatched);
    EXPECT_EQ(DailyTaskData::getDailyTaskSkipCost(13), 33) << "skipping the last task opens the day's reward";
    EXPECT_FALSE(DailyTaskData::isDailyRewardClaimed(1));
    EXPECT_TRUE(DailyTaskData::isDailyRewardClaimed(9));
    EXPECT_FALSE(DailyTaskData::isDailyTaskAllCompleted(9));

    // The only task of day 3 has a target of 1; being done is not enough without the claim.
    DBMyDailyTask& task = *DailyTaskData::getDailyTaskData(31)->myTask;
    task.taskComplete = 1;
    EXPECT_FALSE(DailyTaskData::isDailyTaskAllRewardClaimed(3));
    task.claimStatus = 1;
    EXPECT_TRUE(DailyTaskData::isDailyTaskAllRewardClaimed(3));
}
