#include "data/GoalData.h"

#include "core/Numbers.h"
#include "data/Goal.h"
#include "data/IdleResources.h"
#include "data/News.h"
#include "data/Resources.h"
#include "data/RewardData.h"
#include "data/records/DBUserInfo.h"
#include "engine/system/Log.h"

namespace {

// Everything but gems, food and experience is paid as cash.
void pay(const RewardData& reward, bool refresh) {
    IdleResources::sharedManager()->addResource(IdleResources::kCash, std::to_string(reward.other), "0",
                                                refresh);
    Resources::sharedManager()->addResource(Resources::kGems, reward.gems, refresh);
    Resources::sharedManager()->addResource(Resources::kFood, reward.food, refresh);
    if (reward.gems > 0)
        Resources::addResourceEvent("Goal", "0", Resources::kGems, reward.gems);
    DBUserInfo& player = *GameApplication::sharedApplication()->userInfo;
    player.experience = Numbers::sum(player.experience, reward.experience);
    player.updateDatabase();
}

// One transaction, so that no goal is ever closed in the save without being paid.
void closeAndPay(const std::vector<GoalData*>& group, bool refresh) {
    const Transaction together;
    RewardData sum;
    for (GoalData* goal : group) {
        sum += RewardData::create(goal->goalInfo->goalReward);
        goal->myGoal->goalStatus = DBMyGoal::Paid;
        goal->myGoal->updateDatabase();
    }
    pay(sum, refresh);
}

} // namespace

GoalData::Pointer GoalData::create(int goalId) {
    auto goal = std::make_shared<GoalData>();
    goal->goalInfo = DBGoalInfo::getGoalInfo(goalId);
    goal->myGoal = DBMyGoal::createOrInsert(goalId);
    return goal;
}

GoalData::Pointer GoalData::createSubstitute(const GoalData& goal, int type, const std::string& key) {
    auto substitute = std::make_shared<GoalData>();
    substitute->goalInfo = DBGoalInfo::create();
    substitute->goalInfo->goalType = type;
    substitute->goalInfo->goalKey = key;
    substitute->goalInfo->goalGuide = goal.goalInfo->goalGuide;
    return substitute;
}

std::vector<std::string> GoalData::keyParts(std::size_t needed) const {
    auto parts = GameApplication::componentsSeparatedByString(goalInfo->goalKey, ",");
    if (parts.size() >= needed)
        return parts;
    Log::once("The key of goal " + std::to_string(goalInfo->goalId) + " lacks a part: " + goalInfo->goalKey);
    return {};
}

void GoalData::updateGoal_Status(bool refresh, bool show) {
    Goal& goals = *Goal::sharedManager();
    const int status = myGoal->goalStatus;
    if (!isReached() || status == DBMyGoal::Paid) {
        myGoal->updateDatabase();
        if (status != DBMyGoal::Active && status != DBMyGoal::Paid)
            goals.findAllGoal(show);
        return;
    }
    if (!matesIn(goals.activeGoals).empty()) {
        myGoal->goalStatus = DBMyGoal::Waiting;
        myGoal->updateDatabase();
        goals.findAllGoal(show);
        return;
    }
    auto group = matesIn(goals.finishedGoals);
    group.push_back(this);
    closeAndPay(group, refresh);
    goals.findAllGoal(show);
    if (show)
        News<GoalListener>::tell([](GoalListener& listener) { listener.goalGroupPaid(); });
}

std::vector<GoalData*> GoalData::matesIn(const List& goals) const {
    std::vector<GoalData*> mates;
    for (const Pointer& other : goals)
        if (other->goalInfo->goalGroup == goalInfo->goalGroup && other->goalInfo->goalId != goalInfo->goalId)
            mates.push_back(other.get());
    return mates;
}
