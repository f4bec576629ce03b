#include "data/Goal.h"

#include "core/Numbers.h"
#include "core/TagManager.h"
#include "data/Lists.h"
#include "data/News.h"
#include "data/records/DBMyProduct.h"
#include "data/records/DBUserInfo.h"

#include <algorithm>

namespace {

constexpr int kLastGuidedLevel = 60;
// The value of the remote setting "IdleButtonInGameNode" with which the HUD has the all-level-up button.
constexpr int kWithAllLevelUpButton = 2;

// Types that advance by the amount when their key is reported.
constexpr int kCountedTypes[] = {31,   33,   36,   44,   504,  511,  512,  1001, 1002, 1003, 1004,
                                 1005, 1006, 1017, 2001, 2002, 2003, 2005, 2006, 2007, 2009, 2010};

int playerLevel() {
    return GameApplication::sharedApplication()->userInfo->level;
}

// Whether a report of the goal's own type with this key is meant for it.
bool isMeant(const DBGoalInfo& goal, const std::string& key) {
    switch (goal.goalType) {
    case Goal::CreaturePair: {
        const auto pair = GameApplication::componentsSeparatedByString(key, ",");
        return pair.size() >= 2 && (goal.goalKey == key || goal.goalKey == pair[1] + "," + pair[0]);
    }
    case Goal::PlayerLevel:
        return goal.goalLevel <= playerLevel();
    case Goal::CreaturesAtLevel: {
        for (const auto& [count, level, hasMore] : readResourceList(goal.goalKey))
            return DBMyProduct::totalProductNumberForLevel(level) >= count;
        return false;
    }
    case Goal::SurfaceLevelUp:
        return goal.goalKey == key;
    default:
        return goal.goalKey == key && std::ranges::count(kCountedTypes, goal.goalType) > 0;
    }
}

int stepAfter(const GoalData& goal, int amount) {
    const DBGoalInfo& info = *goal.goalInfo;
    switch (info.goalType) {
    case Goal::PlayerLevel:
        return info.goalTarget;
    case Goal::SurfaceLevelUp:
        return amount;
    default:
        return std::min(Numbers::sum(goal.myGoal->goalCurrentStep, amount), info.goalTarget);
    }
}

} // namespace

Goal* Goal::sharedManager() {
    static auto* shared = new Goal;
    return shared;
}

void Goal::unload() {
    *sharedManager() = {};
}

void Goal::loadAllGoals() {
    if (!allGoals.empty())
        return;
    const Transaction together;
    for (const auto& info : DBGoalInfo::getAllGoalInfo())
        allGoals.push_back(GoalData::create(info->goalId));
}

void Goal::findAllGoal(bool show) {
    activeGoals.clear();
    finishedGoals.clear();
    guidedGoals.clear();
    removeGoalAssistence(true);
    loadAllGoals();
    for (const auto& goal : allGoals) {
        const DBGoalInfo& info = *goal->goalInfo;
        const int status = goal->myGoal->goalStatus;
        if (status == DBMyGoal::Paid || (info.goalType == AllLevelUpOpened &&
                                         TagManager::getIdleButtonInGameNode() != kWithAllLevelUpButton))
            continue;
        (status == DBMyGoal::Active ? activeGoals : finishedGoals).push_back(goal);
        if (status == DBMyGoal::Active && info.goalGuide == 1 && willGoalTutorialShow() &&
            playerLevel() >= info.goalLevel)
            guidedGoals.push_back(goal);
    }
    News<GoalListener>::tell([show](GoalListener& listener) { listener.goalListsRebuilt(show); });
}

void Goal::checkGoalCompletion(int type, const std::string& key, int amount, bool refresh, bool show) {
    // A list of its own, since `activeGoals` changes whenever a goal is reached.
    const auto meant = allWhere(activeGoals, [&](const GoalData& goal) {
        return goal.goalInfo->goalType == type && !goal.isReached() && isMeant(*goal.goalInfo, key);
    });
    for (const auto& goal : meant) {
        goal->myGoal->goalCurrentStep = stepAfter(*goal, amount);
        goal->updateGoal_Status(refresh, show);
        if (type != PlayerLevel)
            return;
    }
}

bool Goal::isGoalFightType(const GoalData& goal) {
    const int type = goal.goalInfo->goalType;
    return type == BattleStarted || type == BattleWon || type == BattleFought;
}

bool Goal::isGoalIdleType(const GoalData& goal) {
    const int type = goal.goalInfo->goalType;
    return type >= ShaftUnlocked && type <= BuilderDelivered && type != VideoWatched;
}

bool Goal::willGoalTutorialShow() {
    return playerLevel() <= kLastGuidedLevel;
}

void Goal::loadGoalAssistence(GoalData::Pointer goal) {
    currentGoal = {std::move(goal)};
    guideTarget = 0;
    goalFullStep();
}

void Goal::removeGoalAssistence(bool force) {
    if (!force) {
        if (currentGoal.empty())
            return;
        const int guide = currentGoal.front()->goalInfo->goalGuide;
        if (guide < 0 || (guide > 0 && willGoalTutorialShow()))
            return;
    }
    currentGoal.clear();
    guideTarget = 0;
}
