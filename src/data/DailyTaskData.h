#pragma once

#include "data/records/DBDailyInfo.h"
#include "data/records/DBDailyTaskInfo.h"
#include "data/records/DBMyDaily.h"
#include "data/records/DBMyDailyTask.h"

// A day of the event with the player's progress.
struct DailyDBData {
    using Pointer = std::shared_ptr<DailyDBData>;
    using List = std::vector<Pointer>;

    // The save gets a row for the day if it has none.
    static Pointer create(int dayId);

    DBDailyInfo::Pointer dailyInfo;
    DBMyDaily::Pointer myDaily;
};

// A task of the event with the player's progress.
struct DailyTaskDBData {
    using Pointer = std::shared_ptr<DailyTaskDBData>;
    using List = std::vector<Pointer>;

    // The save gets a row for the task if it has none.
    static Pointer create(int taskId);

    bool isComplete() const { return myTask->taskComplete >= taskInfo->taskTarget; }

    DBDailyTaskInfo::Pointer taskInfo;
    DBMyDailyTask::Pointer myTask;
};

// The daily event: seven days of tasks, one day of rest, then it begins anew. The first day is open at once,
// a later day when all tasks of the day before are complete. The last open day whose time has come is the
// running one; only its tasks advance. Days and tasks are loaded once and stay the same objects for the whole
// run. Times are epoch seconds.
class DailyTaskData {
public:
    // What advances a task.
    enum TaskType {
        VideoWatched = 1,
        BattleWon = 2,
        JigsawPieceClaimed = 3,
        MineLevelUp = 4,
        ChestItemOpened = 6
    };

    // Starts an event unless one is under way, its day of rest included. An event whose start lies in the
    // future, because the clock was set back, begins now and keeps what has been done and claimed in it.
    static void restoreDailyTaskData();
    // For a save that has lost the event's rows: the rewards of all days that have begun count as collected.
    static void countAsCollected();
    // Forgets what has been read from the save; the next restore reads it anew.
    static void unload();
    // Reports what the player did: the running tasks of that type advance by one, or with `completeAll` to
    // their target. Also safe on the thread of a `WinUpdate`. True when a count has changed.
    static bool currentDailyTaskComplete(int type, bool completeAll);
    // For what the player can't do any more: finishes the tasks of that type on every day of this event.
    static void finishAllTasks(int type);

    // -- days

    static const DailyDBData::List& getDailyDayData();
    // Null for an unknown day.
    static DailyDBData::Pointer getDailyData(int dayId);
    // The last open day whose time has come, 0 without one.
    static int getCurrentRunningDayID();
    // Opens the day after `dayId`.
    static void unlockNewDailyData(int dayId);
    // True for an unknown day.
    static bool isDailyRewardClaimed(int dayId);

    // -- tasks

    // Null for an unknown task.
    static DailyTaskDBData::Pointer getDailyTaskData(int taskId);
    static DailyTaskDBData::List getDailyTaskDataForDay(int dayId);
    // Both false for a day without tasks.
    static bool isDailyTaskAllCompleted(int dayId);
    static bool isDailyTaskAllRewardClaimed(int dayId);
    // In gems: half of the day's reward, but at least the gems that the skip lets the player collect.
    static int getDailyTaskSkipCost(int taskId);

    // -- payments: each is one write, and returns false when nothing has changed

    // Pay the reward of a finished task, or of a day whose tasks are all finished. No reward is paid twice.
    static bool collectTask(DailyTaskDBData& task);
    static bool collectDay(DailyDBData& day);
    // Finishes all running tasks of the same type, for the gems of `getDailyTaskSkipCost`.
    static bool skipTask(const DailyTaskDBData& task);

    // -- times

    // 0 without an event.
    static int getDailyTaskEventStartTime();
    static void setDailyTaskEventStartTime(int time);
    // Seconds until the seven days are over; 0 or less afterwards.
    static int getDailyTaskEventRemainingTime();
    // Seconds until the next event may start; 0 while the seven days last.
    static int getDailyTaskEventRescheduleRemainingTime();
    static bool canDailyTaskEventReschedule();
    // Seconds until `time`, at least 0.
    static int getDailyTaskUnlockRemainingTime(int time);
};
