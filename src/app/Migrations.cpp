#include "app/Migrations.h"

#include "core/GameApplication.h"
#include "data/Goal.h"
#include "data/IdleItemData.h"
#include "data/IdleResources.h"
#include "data/ProductData.h"
#include "data/Resources.h"
#include "data/records/DBIdleItem.h"
#include "data/records/DBIdleMyItem.h"
#include "data/records/DBMyProduct.h"
#include "engine/system/Log.h"
#include "engine/system/Settings.h"

#include <algorithm>
#include <set>

namespace {

constexpr char kVersionKey[] = "lastDBUpdateVersion";

// Of the creatures that have no work yet, one of each kind.
std::vector<DBMyProduct::Pointer> idleCreatures() {
    std::vector<DBMyProduct::Pointer> creatures;
    std::set<int> kinds;
    for (const auto& creature : ProductData::allActiveProductData())
        if (!IdleItemData::getIdleItemForMyProductId(creature->myProduct->myProductId) &&
            kinds.insert(creature->myProduct->productId).second)
            creatures.push_back(creature->myProduct);
    return creatures;
}

void moveCreaturesIntoShafts() {
    constexpr int kLeastLevelOfFirstShaft = 5;
    const auto shafts = IdleItemData::getAllIdleItemForType(DBIdleItem::kShaft);
    const auto isClosed = [](const IdleItemData::Pointer& shaft) { return shaft->myItem->itemMyLevel <= 0; };
    for (const auto& creature : idleCreatures()) {
        const auto free = std::ranges::find_if(shafts, isClosed);
        if (free == shafts.end())
            return;
        IdleItemData& shaft = **free;
        const int least = shaft.myItem->idleItemId == DBIdleItem::kFirstShaftId ? kLeastLevelOfFirstShaft : 1;
        shaft.setLevel(std::max(creature->myLevel, least));
        shaft.addProductData(creature->myProductId, false);
        if (const auto next = free + 1; next != shafts.end() && isClosed(*next))
            (*next)->setLevel(0);
    }
}

void turnCoinsIntoCash() {
    const int coins = Resources::sharedManager()->amountOfResource(Resources::kCoins);
    auto* wallet = IdleResources::sharedManager();
    const BigNumber held = wallet->amountOfIdleResource(IdleResources::kCash);
    wallet->subResource(IdleResources::kCash, held, false);
    wallet->addResource(IdleResources::kCash, std::to_string(coins), false);
}

void moveIntoMine() {
    moveCreaturesIntoShafts();
    turnCoinsIntoCash();
}

// Whoever played before there were goals needs no guiding.
void completeAllGoals() {
    Goal* goals = Goal::sharedManager();
    goals->findAllGoal(false);
    for (const auto& goal : GoalData::List(goals->allGoals)) {
        const DBGoalInfo& info = *goal->goalInfo;
        goals->checkGoalCompletion(info.goalType, info.goalKey, info.goalTarget, false, true);
    }
}

void hideGoalList() {
    Settings::setBool(Goal::kIsListEnabledKey, false);
}

constexpr float kVersionThatHidesGoalList = 13.52f;

struct Migration {
    float upTo;    // the last version that needs the migration
    float leadsTo; // the first version that does not need it
    void (*run)();
    bool needsContent;
};

constexpr Migration kMigrations[] = {
    {12.7f, 12.71f, moveIntoMine, true},
    {13.39f, 13.4f, completeAllGoals, true},
    {13.51f, kVersionThatHidesGoalList, hideGoalList, false},
};

bool store(float version) {
    Settings::setFloat(kVersionKey, version);
    return Settings::flushToDisk();
}

bool apply(const Migration& migration) {
    const auto& application = *GameApplication::sharedApplication();
    // On empty lists the migration would do nothing, and yet count as done.
    if (migration.needsContent && application.idleItemList.empty())
        return false;
    Transaction together;
    migration.run();
    if (!together.commit())
        return false;
    // The new version goes to the disk at once, and must not be there before the migrated save.
    application.saveDatabase->writeBack();
    // While the save can't be written, the version isn't either, so the two still agree on the disk.
    return store(migration.leadsTo) || application.saveDatabase->isBehind();
}

} // namespace

float Migrations::storedVersion() {
    const float version = Settings::getFloat(kVersionKey);
    // Only the migration to `kVersionThatHidesGoalList` hides the list, so a save with a hidden list has been
    // through it, whatever version is stored.
    const bool isListHidden = !Settings::getBool(Goal::kIsListEnabledKey, true);
    return isListHidden ? std::max(version, kVersionThatHidesGoalList) : version;
}

void Migrations::run(float from, float appVersion) {
    const bool isOfAnotherVersion = from != 0 && from != appVersion;
    for (const Migration& migration : kMigrations)
        if (isOfAnotherVersion && from <= migration.upTo && !apply(migration)) {
            // The next start migrates again, which would undo what this session has saved, or pay twice.
            Log::line("The save of an older version can't be brought up to date now: nothing of this session "
                      "will be saved");
            GameApplication::sharedApplication()->saveDatabase->stopSaving();
            return;
        }
    // An app that counts its versions from 1 must not make the save look old.
    store(std::max(std::rbegin(kMigrations)->leadsTo, appVersion));
}
