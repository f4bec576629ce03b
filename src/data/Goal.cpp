#include "data/Goal.h"

#include "core/Numbers.h"
#include "core/TagManager.h"
#include "data/IdleItemData.h"
#include "data/Lists.h"
#include "data/News.h"
#include "data/ProductLandData.h"
#include "data/records/DBIdleMyItem.h"
#include "data/records/DBMyBattle.h"
#include "data/records/DBMyProduct.h"
#include "data/records/DBMyProductsLand.h"
#include "data/records/DBUserInfo.h"

#include <algorithm>

namespace {

constexpr int kLastGuidedLevel = 60;
// The value of the remote setting "IdleButtonInGameNode" with which the HUD has the all-level-up button.
constexpr int kWithAllLevelUpButton = 2;

// Goals of these types advance by the amount that is reported with their key.
constexpr Goal::Type kCountedTypes[] = {
    Goal::BattleStarted,    Goal::BattleWon,        Goal::ShaftUnlocked,    Goal::CreatureBought,
    Goal::ShaftLevelUp,     Goal::MinerDelivered,   Goal::AllLevelUpOpened, Goal::LoadUnloaded,
    Goal::BuilderCollected, Goal::BuilderDelivered, Goal::FarmBuilt,        Goal::FoodGrown,
    Goal::DecorPlaced,      Goal::FoodHarvested,    Goal::BattleFought,     Goal::HabitatBuilt,
    Goal::HabitatRaised,    Goal::EggBought,        Goal::EggHatched,       Goal::CreaturePlaced,
    Goal::CreatureFed,      Goal::MarketVisited,
};

// The application's `placementMode` until a creature is bought or bred.
constexpr int kDragging = 1;

constexpr struct TypeTarget {
    int type;
    Goal::Target target;
} kTargets[] = {
    {Goal::ShaftUnlocked, Goal::ToShaft},
    {Goal::CreatureBought, Goal::ToShaft},
    {Goal::ShaftLevelUp, Goal::ToShaft},
    {Goal::SurfaceLevelUp, Goal::ToSurfaceUpgrade},
    {Goal::MinerDelivered, Goal::AtMiner},
    {Goal::LoadUnloaded, Goal::AtCarrier},
    {Goal::BuilderCollected, Goal::ToCollectSpot},
    {Goal::BuilderDelivered, Goal::ToDeliverSpot},
    {Goal::AllLevelUpOpened, Goal::AtUpgradeButton},
    {Goal::BattleStarted, Goal::AtBattleButton},
    {Goal::BattleWon, Goal::AtBattleButton},
    {Goal::BattleFought, Goal::AtBattleButton},
    {Goal::PlayerLevel, Goal::AtBattleButton},
    {Goal::FarmBuilt, Goal::AtUpgradeButton},
    {Goal::EggBought, Goal::AtUpgradeButton},
    {Goal::MarketVisited, Goal::AtUpgradeButton},
    {Goal::CreaturePair, Goal::AtBreeding},
    {Goal::PairBred, Goal::AtBreeding},
    {Goal::FoodGrown, Goal::AtFarm},
    {Goal::FoodHarvested, Goal::AtFarm},
    {Goal::DecorPlaced, Goal::AtDecor},
    {Goal::HabitatRaised, Goal::AtHabitat},
    {Goal::EggHatched, Goal::AtNursery},
    {Goal::CreaturePlaced, Goal::AtNursery},
    {Goal::CreatureFed, Goal::AtCreature},
    {Goal::CreaturesAtLevel, Goal::AtCreature},
};

int playerLevel() {
    return GameApplication::sharedApplication()->userInfo->level;
}

// Whether a report of the goal's own type with this key is meant for the goal.
bool isMeant(const GoalData& goal, const std::string& key) {
    const DBGoalInfo& info = *goal.goalInfo;
    switch (info.goalType) {
    case Goal::CreaturePair: {
        const auto pair = GameApplication::componentsSeparatedByString(key, ",");
        return pair.size() >= 2 && (info.goalKey == key || info.goalKey == pair[1] + "," + pair[0]);
    }
    case Goal::PlayerLevel:
        return info.goalLevel <= playerLevel();
    case Goal::CreaturesAtLevel: {
        const auto wanted = goal.keyParts(2); // count and level
        return !wanted.empty() && DBMyProduct::totalProductNumberForLevel(Numbers::toInt(wanted[1])) >=
                                      Numbers::toInt(wanted[0]);
    }
    case Goal::SurfaceLevelUp:
        return info.goalKey == key;
    default:
        return info.goalKey == key && std::ranges::count(kCountedTypes, info.goalType) > 0;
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

// How far the player has come at least, judging by the save.
int stepInSave(const DBGoalInfo& goal) {
    const int key = Numbers::toInt(goal.goalKey);
    if (goal.goalType == Goal::BattleStarted || goal.goalType == Goal::BattleWon)
        return DBMyBattle::createFor(key)->isClaim;
    const auto item = IdleItemData::getIdleItemForItem(key);
    if (!item)
        return 0;
    switch (goal.goalType) {
    case Goal::ShaftUnlocked:
        return item->myItem->itemMyLevel > 0 ? 1 : 0;
    case Goal::CreatureBought:
        return std::min(static_cast<int>(item->products.size()), goal.goalTarget);
    case Goal::SurfaceLevelUp:
        return item->myItem->itemMyLevel;
    case Goal::MinerDelivered: // from level 2 on creatures dig without a tap
        return item->myItem->itemMyLevel > 1 && !item->products.empty() ? goal.goalTarget : 0;
    default:
        return 0;
    }
}

// How far a player whose goals are lost may have come: when in doubt, all the way.
int stepAtMost(const DBGoalInfo& goal) {
    const auto item = IdleItemData::getIdleItemForItem(Numbers::toInt(goal.goalKey));
    if (item && item->myItem->itemMyLevel <= 0)
        return 0;
    switch (goal.goalType) {
    case Goal::BattleStarted:
        return DBMyBattle::createFor(Numbers::toInt(goal.goalKey))->isUnlock;
    case Goal::BattleWon:
    case Goal::CreatureBought:
    case Goal::SurfaceLevelUp:
        return stepInSave(goal);
    case Goal::ShaftLevelUp:
        return item ? item->myItem->itemMyLevel - 1 : goal.goalTarget;
    default:
        return goal.goalTarget;
    }
}

Goal::Target habitatTarget(const DBGoalInfo& goal) {
    const GameApplication& app = *GameApplication::sharedApplication();
    if (app.placementMode != kDragging)
        return Goal::NoTarget;
    const bool isPlaced = std::ranges::any_of(app.productLandList, [&](const auto& habitat) {
        return habitat->myLand->productLandId == Numbers::toInt(goal.goalKey);
    });
    return isPlaced ? Goal::AtHabitat : Goal::AtUpgradeButton;
}

Goal::Target targetOf(const DBGoalInfo& goal) {
    if (goal.goalType == Goal::HabitatBuilt)
        return habitatTarget(goal);
    const TypeTarget* const row = std::ranges::find(kTargets, goal.goalType, &TypeTarget::type);
    return row == std::end(kTargets) ? Goal::NoTarget : row->target;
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

// Some reports may be missing: the process was killed between a purchase and its report, or a battle was won
// before the goals started. Such a report can't follow later, since a shaft is opened only once and a battle
// won only once. An update may also have lowered a target so far that it is already reached.
void Goal::findGoal() {
    findAllGoal(false);
    for (const auto& goal : GoalData::List(activeGoals)) {
        const int step = std::max(stepInSave(*goal->goalInfo), goal->myGoal->goalCurrentStep);
        if (step > 0 && step >= goal->goalInfo->goalTarget) {
            goal->myGoal->goalCurrentStep = step;
            goal->updateGoal_Status(true, false);
        }
    }
    findAllGoal(true);
}

void Goal::countAsPaid() {
    const Transaction together;
    loadAllGoals();
    for (const auto& goal : allGoals) {
        DBMyGoal& row = *goal->myGoal;
        row.goalCurrentStep = std::min(stepAtMost(*goal->goalInfo), goal->goalInfo->goalTarget);
        row.goalStatus = goal->isReached() ? DBMyGoal::Paid : DBMyGoal::Active;
        row.updateDatabase();
    }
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
    // The current goal must be set before the listeners are told: what the surface shows depends on it.
    if (show && !guidedGoals.empty())
        loadGoalAssistence(guidedGoals.front());
    News<GoalListener>::tell([show](GoalListener& listener) { listener.goalListsRebuilt(show); });
}

void Goal::checkGoalCompletion(int type, const std::string& key, int amount, bool refresh, bool show) {
    // A separate list, since `activeGoals` changes whenever a goal is reached.
    const auto meant = allWhere(activeGoals, [&](const GoalData& goal) {
        return goal.goalInfo->goalType == type && !goal.isReached() && isMeant(goal, key);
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
    target = NoTarget;
    News<GoalListener>::tell([](GoalListener& listener) { listener.guidanceEnded(); });
}

void Goal::goalFullStep() {
    target = currentGoal.empty() ? NoTarget : targetOf(*currentGoal.front()->goalInfo);
    if (target != NoTarget)
        setAnimation();
}

void Goal::letWindowGuide(int windowTarget) {
    target = windowTarget;
    setAnimation();
}

void Goal::setAnimation() {
    News<GoalListener>::tell([](GoalListener& listener) { listener.guideWanted(); });
}
