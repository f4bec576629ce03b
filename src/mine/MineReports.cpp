#include "mine/MineReports.h"

#include "core/GameApplication.h"
#include "data/DailyTaskData.h"
#include "data/Goal.h"
#include "data/IdleItemData.h"
#include "data/records/DBIdleItem.h"
#include "mine/MineBooks.h"
#include "services/Analytics.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"
#include "services/ResourceEventsManager.h"

#include <algorithm>

namespace MineReports {

namespace {

// Types of the application's activity counters.
constexpr int kCartTaps = 2, kCreatureTaps = 3, kElevatorTaps = 4;

// Progress goes to the server as won battles; of the level-ups, only every third is sent. Each shaft has a
// thousand battle ids of its own.
constexpr int kUnlockCounter = 1'000'000;
constexpr int kIdsPerShaft = 1000, kWarehouseIds = 100'000, kStorageIds = 200'000;
constexpr int kReportEvery = 3;

// The early game is watched more closely: the topmost shafts, and certain levels.
constexpr int kShaftsWithLevelActivity = 5, kShaftsWithStartActivity = 10, kShaftsWithUnlockEvent = 3;
constexpr int kLastSurfaceLevelWithEvent = 3;
const std::vector<int> kLevelsLeftWithActivity = {1, 4};
const std::vector<int> kLevelsWithEvent[] = {{5, 10, 25}, {5, 10, 25}, {5, 10}};

KALONetworking& server() {
    return *KALONetworking::getInstance();
}

bool isAmong(int level, const std::vector<int>& levels) {
    return std::ranges::find(levels, level) != levels.end();
}

void reportWon(int battleId) {
    server().sendUserBattleStatus(battleId, 1, 0, 1);
}

void countTap(int counter, NumberedName activity) {
    if (const int number = GameApplication::getActivityId(counter, 1); number <= 1)
        server().sendUserActivity(activity(number));
    GameApplication::updateActivityId(counter, 1);
}

void levelUpGoal(int goalType, const IdleItemData& item, int amount) {
    goalProgress(goalType, item, amount);
    Goal::sharedManager()->goalFullStep();
}

void beforeSurfaceLevelUp(const IdleItemData& item, NumberedName event, int battleIds) {
    const int before = MineBooks::levelOf(item), level = before + 1;
    if (level <= kLastSurfaceLevelWithEvent)
        server().sendCustomEvent(event(level));
    if (before % kReportEvery == 1)
        reportWon(battleIds + before);
}

} // namespace

void creatureTapped() {
    countTap(kCreatureTaps, Activities::kDerudiTap);
}

void elevatorTapped() {
    countTap(kElevatorTaps, Activities::kElevatorTap);
    server().sendCustomEvent(ProgressEvents::kElevatorTap);
}

void cartTapped() {
    countTap(kCartTaps, Activities::kMineCartTap);
    server().sendCustomEvent(ProgressEvents::kCartTap);
}

void goalProgress(int goalType, const IdleItemData& item, int amount) {
    Goal::sharedManager()->checkGoalCompletion(goalType, std::to_string(item.item->idleItemId), amount, true,
                                               true);
}

void beforeShaftLevelUp(int shaftNumber, int levels) {
    const IdleItemData& item = MineBooks::item(MineBooks::kFirstShaftIndex + shaftNumber);
    const int shaft = shaftNumber + 1, before = MineBooks::levelOf(item), level = before + levels;
    if (shaft <= kShaftsWithLevelActivity && isAmong(before, kLevelsLeftWithActivity))
        server().sendUserActivity(Activities::updateProduct(shaft, before));
    if (shaft <= std::ssize(kLevelsWithEvent) && isAmong(level, kLevelsWithEvent[shaftNumber]))
        server().sendCustomEvent(ProgressEvents::kMineLevelUp[shaftNumber](level));
    if (const int id = GameApplication::getBattleId(shaft); (id - shaft * kIdsPerShaft) % kReportEvery == 1)
        reportWon(id);
    GameApplication::updateBattleId(shaft);
}

void shaftLevelUp(int shaftNumber, int levels) {
    const IdleItemData& item = MineBooks::item(MineBooks::kFirstShaftIndex + shaftNumber);
    const int level = MineBooks::levelOf(item);
    levelUpGoal(Goal::ShaftLevelUp, item, levels);
    DailyTaskData::currentDailyTaskComplete(DailyTaskData::MineLevelUp, false);
    sendPlainEvent("gaeRowLevel_" + std::to_string(shaftNumber) + "_ProductLVL_" + std::to_string(level));
}

void beforeStorageLevelUp() {
    beforeSurfaceLevelUp(MineBooks::storage(), ProgressEvents::kElevatorLevelUp, kStorageIds);
}

void beforeWarehouseLevelUp() {
    beforeSurfaceLevelUp(MineBooks::warehouse(), ProgressEvents::kCartLevelUp, kWarehouseIds);
}

void surfaceLevelUp(const IdleItemData& item) {
    levelUpGoal(Goal::SurfaceLevelUp, item, MineBooks::levelOf(item));
}

void shaftOpened(int shaftNumber) {
    const int shaft = shaftNumber + 1;
    ResourceEventsManager::getInstance()->addEvent(GemEvents::kEarn, "MineUnlockReward", "0",
                                                   MineBooks::unlockRewardGems());
    reportWon(GameApplication::getBattleId(kUnlockCounter));
    GameApplication::updateBattleId(kUnlockCounter);
    if (shaft <= kShaftsWithStartActivity && shaft < MineBooks::shaftCount())
        server().sendUserActivity(Activities::kMineStart(shaft));
    goalProgress(Goal::ShaftUnlocked, MineBooks::item(MineBooks::kFirstShaftIndex + shaftNumber));
    if (shaft <= kShaftsWithUnlockEvent)
        server().sendCustomEvent(ProgressEvents::kMineUnlock(shaft));
}

} // namespace MineReports
