/*
 * Brings goals and daily tasks into a wanted state and then creates the screen that shows them.
 * The state is not handed to the screens but written to shared data: shaft levels, the goal
 * manager's lists and the records of the daily event. Each sample must therefore finish its
 * changes before it creates its node. Goals come either from the content, through
 * goalsAfterTheGuide(), or from invent().
 */
#include "host/gallery/GoalSamples.h"

#include "core/GameApplication.h"
#include "core/Localized.h"
#include "data/DailyTaskData.h"
#include "data/Goal.h"
#include "data/IdleItemData.h"
#include "features/daily/DailyTaskPanel.h"
#include "features/goals/GoalCompleteNotification.h"
#include "features/goals/GoalHud.h"
#include "features/goals/GoalList.h"
#include "features/goals/SpeakerPanel.h"

namespace GoalSamples {

namespace {

constexpr int kHour = 60 * 60, kDay = 24 * kHour;
constexpr int kRunningDay = 3;

// The goal button comes with the second shaft, the daily tasks with the third.
void openShafts(int count) {
    // The shafts' items are numbered from 3001, so a count of 2 sets 3001 and 3002 to level 1.
    for (int shaft = 1; shaft <= count; ++shaft)
        IdleItemData::getIdleItemForItem(3000 + shaft)->setLevel(1);
}

Goal& goalsAfterTheGuide() {
    Goal& goals = *Goal::sharedManager();
    goals.loadAllGoals();
    // Goals of the guide count as paid and the others become active. This has to happen before
    // findAllGoal(), so that it meets the new statuses; banner() then takes the first of
    // activeGoals.
    for (const auto& goal : goals.allGoals)
        goal->myGoal->goalStatus = goal->goalInfo->goalGuide == 1 ? DBMyGoal::Paid : DBMyGoal::Active;
    goals.findAllGoal(false);
    return goals;
}

// Makes a goal from two new records without entering it in allGoals. Fields other than these four
// keep what create() gave them.
GoalData::Pointer invent(int type, const char* key, const char* description, const char* reward) {
    const auto goal = std::make_shared<GoalData>(GoalData{DBGoalInfo::create(), DBMyGoal::create()});
    goal->goalInfo->goalType = type;
    goal->goalInfo->goalKey = key;
    goal->goalInfo->goalDescription = description;
    goal->goalInfo->goalReward = reward;
    return goal;
}

// The days before the running day are done. Of the running day's tasks one is collected, one finished and one
// begun, unless all are collected.
void playEvent(int secondsAgo, int runningDay, bool isAllCollected) {
    DailyTaskData::restoreDailyTaskData();
    const int start = GameApplication::getTime() - secondsAgo;
    DailyTaskData::setDailyTaskEventStartTime(start);
    for (const auto& day : DailyTaskData::getDailyDayData()) {
        const int id = day->dailyInfo->dayId;
        // With running day 3, days 1 and 2 are done, and day 3 only if all is collected. Later
        // days are not done, and their status below becomes 0.
        const bool isDone = id < runningDay || (id == runningDay && isAllCollected);
        // Day 1 begins with the event itself, so day 3 begins two days after `start`.
        day->myDaily->timeStamp = start + (id - 1) * kDay;
        day->myDaily->status = id <= runningDay;
        day->myDaily->claimStatus = isDone;
        for (int place = 0; const auto& task : DailyTaskData::getDailyTaskDataForDay(id)) {
            const int target = task->taskInfo->taskTarget;
            // The first two tasks reach their target, and those from the third on get half,
            // rounded down: 5 gives 2. `place` rises in the next line, after it has been read
            // here, and stands still on days that are done, where it does not matter.
            task->myTask->taskComplete = isDone || place < 2 ? target : target / 2;
            task->myTask->claimStatus = isDone || place++ == 0;
        }
    }
}

} // namespace

// Returns null because the button is put on the application's hud here and leaves the gallery
// nothing to add.
std::shared_ptr<Node> button() {
    openShafts(2);
    goalsAfterTheGuide();
    GoalHud::addToHud();
    return nullptr;
}

std::shared_ptr<Node> list() {
    goalsAfterTheGuide();
    return GoalList::create();
}

std::shared_ptr<Node> listOfOtherTypes() {
    // Replaces the active goals outright instead of calling goalsAfterTheGuide(), so these three
    // are the whole list.
    Goal::sharedManager()->activeGoals = {
        invent(Goal::PairBred, "2808,2317", "Breed a %@ Derudi with a %@ Derudi in the nursery of the keep",
               "1,250000;3,10;2,400;-1,20"),
        invent(Goal::CreatureFed, "2338,5", "Feed your %@", "2,100"),
        invent(Goal::CreaturesAtLevel, "3,10", "Raise %@ Derudis to level %@", "-1,50"),
    };
    return GoalList::create();
}

std::shared_ptr<Node> speech() {
    // front() needs at least one goal in the content; banner() likewise needs an active one.
    const GoalData& goal = *goalsAfterTheGuide().allGoals.front();
    return SpeakerPanel::create(Goal::getStringForGoal(goal, localized(goal.goalInfo->goalSpeech)));
}

std::shared_ptr<Node> banner() {
    return GoalCompleteNotification::create(goalsAfterTheGuide().activeGoals.front());
}

std::shared_ptr<Node> dailyTasks(Day state) {
    openShafts(3);
    // Open, Locked and Collected lie 2 days and 5 hours after the start, which is within day 3.
    // Waiting lies 3 days and 5 hours after it, so day 4 has come while tasks of day 3 are still
    // uncollected. Break lies 7 days and 5 hours after it.
    const int daysAgo = state == Day::Break ? 7 : state == Day::Waiting ? kRunningDay : kRunningDay - 1;
    playEvent(daysAgo * kDay + 5 * kHour, kRunningDay, state == Day::Collected);
    const auto panel = DailyTaskPanel::create();
    // Both states show the details of day 4. They differ in the time alone: for Locked that day is
    // still 19 hours away, for Waiting it began 5 hours ago.
    if (state == Day::Locked || state == Day::Waiting)
        panel->loadAllDailyTaskDetails(kRunningDay + 1, true);
    return panel;
}

} // namespace GoalSamples
