#include "data/DailyTaskData.h"

#include "core/Numbers.h"
#include "core/TagManager.h"
#include "data/IdleItemData.h"
#include "data/Lists.h"
#include "data/News.h"
#include "data/Resources.h"
#include "data/RewardData.h"
#include "data/WinUpdate.h"
#include "engine/system/Settings.h"

#include <algorithm>

namespace {

constexpr char kStartTimeKey[] = "Daily_Task_Event_Start_Time";
constexpr int kDay = 24 * 60 * 60;
constexpr int kEventLength = 7 * kDay;
constexpr int kEventPeriod = kEventLength + kDay; // with the day of rest
constexpr int kSkipCostWithoutReward = 100;

struct Event {
    DailyDBData::List days;
    DailyTaskDBData::List tasks;
};

// The only access to the lists. It first waits for the update after a won battle, which may change them on
// another thread.
Event& event() {
    static Event lists;
    WinUpdate::finish();
    return lists;
}

// 0 or less once `seconds` have passed since `time`.
int secondsUntil(int time, int seconds) {
    return Numbers::sum(std::int64_t{time} + seconds, -std::int64_t{GameApplication::getTime()});
}

DailyDBData::Pointer dayAfter(int dayId) {
    return firstWhere(event().days, [=](const auto& day) { return day.dailyInfo->dayId > dayId; });
}

void loadLists() {
    if (event().days.empty())
        for (const auto& day : DBDailyInfo::getAllDailyInfo())
            event().days.push_back(DailyDBData::create(day->dayId));
    if (event().tasks.empty())
        for (const auto& task : DBDailyTaskInfo::getAllDailyTaskInfo())
            event().tasks.push_back(DailyTaskDBData::create(task->taskId));
}

// The event's start is stored in the settings, the times of its days in the save. After a broken save was
// replaced, no day has a time, and a new event is due.
bool isNewEventDue() {
    if (event().days.empty())
        return false;
    const bool isScheduled =
        std::ranges::any_of(event().days, [](const auto& day) { return day->myDaily->timeStamp != 0; });
    return !isScheduled || DailyTaskData::canDailyTaskEventReschedule();
}

void clearProgress() {
    for (const auto& day : event().days) {
        day->myDaily->status = day == event().days.front();
        day->myDaily->claimStatus = 0;
    }
    for (const auto& task : event().tasks) {
        DBMyDailyTask& row = *task->myTask;
        row.taskComplete = row.status = row.claimStatus = 0;
        row.updateDatabase();
    }
}

void writeDays(int start) {
    for (const auto& day : event().days) {
        day->myDaily->timeStamp = start;
        day->myDaily->updateDatabase();
        start = Numbers::sum(start, day->dailyInfo->dayDuration);
    }
}

// The end of a day's last task and the opening of the next day are written together, so that no save has only
// one of the two.
void advance(DailyTaskDBData& task, bool completeAll) {
    const Transaction together;
    DBMyDailyTask& row = *task.myTask;
    row.taskComplete = completeAll ? task.taskInfo->taskTarget : row.taskComplete + 1;
    if (task.isComplete())
        row.status = 1;
    row.updateDatabase();
    if (DailyTaskData::isDailyTaskAllCompleted(task.taskInfo->dayId))
        DailyTaskData::unlockNewDailyData(task.taskInfo->dayId);
}

// A new version of the game may have changed the tasks. A completed task stays complete, and one whose target
// is lower now may become complete. A new task counts as done, without a reward, if a later day is open.
void keepUpWithContent() {
    for (const auto& task : event().tasks) {
        if (task->myTask->status == 0 && !task->isComplete()) {
            const auto next = dayAfter(task->taskInfo->dayId);
            if (!next || next->myDaily->status == 0)
                continue;
            task->myTask->claimStatus = 1;
        }
        advance(*task, true);
    }
}

// The gems that a skip lets the player collect: those of the day's open tasks of this type, and those of the
// day's own reward when no other task is open.
int gemsBehind(int type, const DailyDBData& day) {
    const auto open = allWhere(DailyTaskData::getDailyTaskDataForDay(day.dailyInfo->dayId),
                               [](const DailyTaskDBData& task) { return !task.isComplete(); });
    const auto meant =
        allWhere(open, [=](const DailyTaskDBData& task) { return task.taskInfo->taskType == type; });
    const bool isLast = meant.size() == open.size();
    int gems = isLast ? Resources::getAmountResource(day.dailyInfo->dayReward, Resources::kGems) : 0;
    for (const auto& task : meant)
        gems += Resources::getAmountResource(task->taskInfo->taskReward, Resources::kGems);
    return gems;
}

template <class Row> bool claim(Row& row, const std::string& reward) {
    if (row.claimStatus != 0)
        return false;
    const Transaction together;
    row.claimStatus = 1;
    row.updateDatabase();
    RewardData::pay(reward);
    return true;
}

} // namespace

DailyDBData::Pointer DailyDBData::create(int dayId) {
    const auto info = DBDailyInfo::find(dayId);
    return std::make_shared<DailyDBData>(info ? DailyDBData{info, DBMyDaily::createOrInsert(dayId)}
                                              : DailyDBData{DBDailyInfo::missing(), DBMyDaily::missing()});
}

DailyTaskDBData::Pointer DailyTaskDBData::create(int taskId) {
    const auto info = DBDailyTaskInfo::find(taskId);
    return std::make_shared<DailyTaskDBData>(
        info ? DailyTaskDBData{info, DBMyDailyTask::createOrInsert(taskId)}
             : DailyTaskDBData{DBDailyTaskInfo::missing(), DBMyDailyTask::missing()});
}

void DailyTaskData::restoreDailyTaskData() {
    const int now = GameApplication::getTime();
    Transaction together;
    const bool isFirstRestore = event().tasks.empty();
    loadLists();
    if (isFirstRestore)
        keepUpWithContent();
    const bool isNew = isNewEventDue();
    const bool startsNow = isNew || getDailyTaskEventStartTime() > now;
    if (isNew)
        clearProgress();
    if (startsNow)
        writeDays(now);
    // Last: if the game is killed before this, the next restore writes the days again.
    if (together.commit() && startsNow)
        setDailyTaskEventStartTime(now);
}

void DailyTaskData::countAsCollected() {
    const Transaction together;
    loadLists();
    clearProgress();
    writeDays(getDailyTaskEventStartTime());
    for (const auto& day : event().days) {
        if (day->myDaily->timeStamp > GameApplication::getTime())
            return;
        for (const auto& task : getDailyTaskDataForDay(day->dailyInfo->dayId)) {
            task->myTask->claimStatus = 1;
            advance(*task, true);
        }
        day->myDaily->claimStatus = 1;
        day->myDaily->updateDatabase();
    }
}

void DailyTaskData::unload() {
    event() = {};
}

// The running day is looked up anew each time, since the next one may begin while the game runs.
bool DailyTaskData::currentDailyTaskComplete(int type, bool completeAll) {
    const int dayId = getCurrentRunningDayID();
    if (dayId == 0 || !IdleItemData::checkEnableLevel(TagManager::getDailyTaskEnable()) ||
        getDailyTaskEventRemainingTime() < 1)
        return false;
    const bool isAnnounced = !completeAll && type != VideoWatched && type != ChestItemOpened;
    const auto meant = allWhere(getDailyTaskDataForDay(dayId), [=](const DailyTaskDBData& task) {
        return task.taskInfo->taskType == type && !task.isComplete();
    });
    for (const auto& task : meant) {
        advance(*task, completeAll);
        if (isAnnounced)
            News<DailyEventListener>::tell(
                [id = task->taskInfo->taskId](DailyEventListener& listener) { listener.taskAdvanced(id); });
    }
    return !meant.empty();
}

void DailyTaskData::finishAllTasks(int type) {
    const Transaction together;
    for (const auto& task : event().tasks)
        if (task->taskInfo->taskType == type && !task->isComplete())
            advance(*task, true);
}

const DailyDBData::List& DailyTaskData::getDailyDayData() {
    return event().days;
}

DailyDBData::Pointer DailyTaskData::getDailyData(int dayId) {
    return firstWhere(event().days, [=](const auto& day) { return day.dailyInfo->dayId == dayId; });
}

int DailyTaskData::getCurrentRunningDayID() {
    int running = 0;
    for (const auto& day : event().days)
        if (day->myDaily->status == 1 && day->myDaily->timeStamp <= GameApplication::getTime())
            running = day->dailyInfo->dayId;
    return running;
}

void DailyTaskData::unlockNewDailyData(int dayId) {
    if (const auto next = dayAfter(dayId)) {
        next->myDaily->status = 1;
        next->myDaily->updateDatabase();
    }
}

bool DailyTaskData::isDailyRewardClaimed(int dayId) {
    const auto day = getDailyData(dayId);
    return !day || day->myDaily->claimStatus != 0;
}

DailyTaskDBData::Pointer DailyTaskData::getDailyTaskData(int taskId) {
    return firstWhere(event().tasks, [=](const auto& task) { return task.taskInfo->taskId == taskId; });
}

DailyTaskDBData::List DailyTaskData::getDailyTaskDataForDay(int dayId) {
    return allWhere(event().tasks, [=](const auto& task) { return task.taskInfo->dayId == dayId; });
}

bool DailyTaskData::isDailyTaskAllCompleted(int dayId) {
    const auto tasks = getDailyTaskDataForDay(dayId);
    return !tasks.empty() && std::ranges::all_of(tasks, &DailyTaskDBData::isComplete);
}

bool DailyTaskData::isDailyTaskAllRewardClaimed(int dayId) {
    return isDailyTaskAllCompleted(dayId) &&
           std::ranges::all_of(getDailyTaskDataForDay(dayId),
                               [](const auto& task) { return task->myTask->claimStatus == 1; });
}

int DailyTaskData::getDailyTaskSkipCost(int taskId) {
    const auto task = getDailyTaskData(taskId);
    const auto day = task ? getDailyData(task->taskInfo->dayId) : nullptr;
    const auto reward = RewardData::resourceReward(day ? day->dailyInfo->dayReward : "");
    return reward.empty() ? kSkipCostWithoutReward
                          : std::max(reward.front().amount / 2, gemsBehind(task->taskInfo->taskType, *day));
}

bool DailyTaskData::collectTask(DailyTaskDBData& task) {
    return task.isComplete() && claim(*task.myTask, task.taskInfo->taskReward);
}

bool DailyTaskData::collectDay(DailyDBData& day) {
    return isDailyTaskAllCompleted(day.dailyInfo->dayId) && claim(*day.myDaily, day.dailyInfo->dayReward);
}

bool DailyTaskData::skipTask(const DailyTaskDBData& task) {
    const int price = getDailyTaskSkipCost(task.taskInfo->taskId);
    Resources& wallet = *Resources::sharedManager();
    const Transaction together;
    if (!wallet.checkResourceAvailable(Resources::kGems, price, false) ||
        !currentDailyTaskComplete(task.taskInfo->taskType, true))
        return false;
    wallet.addResource(Resources::kGems, -price, true);
    return true;
}

int DailyTaskData::getDailyTaskEventStartTime() {
    return Settings::getInt(kStartTimeKey);
}

void DailyTaskData::setDailyTaskEventStartTime(int time) {
    Settings::setInt(kStartTimeKey, time);
    Settings::flush();
}

int DailyTaskData::getDailyTaskEventRemainingTime() {
    return secondsUntil(getDailyTaskEventStartTime(), kEventLength);
}

int DailyTaskData::getDailyTaskEventRescheduleRemainingTime() {
    return getDailyTaskEventRemainingTime() < 0 ? secondsUntil(getDailyTaskEventStartTime(), kEventPeriod)
                                                : 0;
}

bool DailyTaskData::canDailyTaskEventReschedule() {
    return secondsUntil(getDailyTaskEventStartTime(), kEventPeriod) <= 0;
}

int DailyTaskData::getDailyTaskUnlockRemainingTime(int time) {
    return std::max(secondsUntil(time, 0), 0);
}
