#include "data/OldSaveImport.h"

#include "core/Numbers.h"
#include "data/DecorData.h"
#include "data/FarmData.h"
#include "data/Goal.h"
#include "data/IdleItemData.h"
#include "data/Lists.h"
#include "data/MapData.h"
#include "data/ProductData.h"
#include "data/ProductLandData.h"
#include "data/Resources.h"
#include "data/SaveSchema.h"
#include "data/records/DBActiveDecor.h"
#include "data/records/DBActiveProduct.h"
#include "data/records/DBActiveProductsLand.h"
#include "data/records/DBDecorInfo.h"
#include "data/records/DBFarmInfo.h"
#include "data/records/DBIdleItem.h"
#include "data/records/DBIdleMyItem.h"
#include "data/records/DBProductInfo.h"
#include "data/records/DBProducts.h"
#include "data/records/DBUserInfo.h"
#include "engine/system/Files.h"

namespace {

constexpr int kCreatureCategory = 2, kHatching = -6, kStepsPerLevel = 3;
constexpr int kFirstShaftIndex = 2, kFirstShaftLevel = 5;

std::shared_ptr<Database> openToRead(const char* name) {
    return Database::open(Files::writableFolder() + name, Database::Access::ReadOnly);
}

template <class Row> Vec2 tileOf(const Row& row) {
    return {static_cast<float>(row.tileX), static_cast<float>(row.tileY)};
}

// The old table has no display name, so the amount stands one column earlier.
int oldAmount(const std::shared_ptr<Database>& old, int resourceId) {
    Query query(old, "SELECT * FROM resources WHERE resid=?");
    return query.bind(resourceId).next() ? query.intAt(2) : 0;
}

void raiseTo(int resourceId, int amount) {
    auto* wallet = Resources::sharedManager();
    const int held = wallet->amountOfResource(resourceId);
    wallet->addResource(resourceId, Numbers::sum(std::max(amount, held), -std::int64_t{held}), false);
}

// Returns the player's level in the old save.
int importWallet(const std::shared_ptr<Database>& old) {
    int level = 1;
    for (const auto& user : DBUserInfo::listIn(old)) {
        level = user->level;
        raiseTo(Resources::kCoins, user->coins);
        raiseTo(Resources::kGems, user->bucks);
        raiseTo(Resources::kFood, oldAmount(old, Resources::kFood));
    }
    return level;
}

// Returns the old key of the nursery, 0 without one.
int importDecor() {
    int nurseryId = 0;
    for (const auto& piece : DBActiveDecor::allOldActiveDecor()) {
        const auto kind = DBDecorInfo::create(piece->decorId);
        if (kind->themeId == NurseryData::kTheme)
            nurseryId = piece->activeDecorId;
        if (kind->decorId != 0)
            DecorData::createDecorInDatabase(kind->decorId, tileOf(*piece), 0);
    }
    return nurseryId;
}

bool isCreature(const DBActiveProduct& row) {
    return DBProductInfo::create(row.productId)->productId != 0;
}

void importFarmsAndEggs(int nurseryId) {
    int eggs = 0;
    for (const auto& row : DBActiveProduct::allActiveProducts()) {
        if (!isCreature(*row)) {
            if (DBFarmInfo::create(row->productId)->farmId != 0)
                FarmData::createFarmInDatabase(row->productId, tileOf(*row));
        } else if (row->c4 == kHatching &&
                   DBProducts::create(row->productId)->categoryId == kCreatureCategory) {
            const std::string place = std::to_string(nurseryId) + "," + std::to_string(eggs++);
            ProductData::createProductInDatabase(row->productId, true, 0, place, false);
        }
    }
}

// Puts the creature into the habitat that was placed last, and lets it work in the next item of the mine. The
// item gets at least the creature's level.
void importResident(const DBActiveProduct& row) {
    auto* application = GameApplication::sharedApplication();
    const int level = row.c4 / kStepsPerLevel + 1;
    ProductData::createProductInDatabase(row.productId, false, level, "", false);
    ProductLandData::addProductInProductLand(static_cast<int>(application->activeProductList.size()) - 1,
                                             static_cast<int>(application->productLandList.size()) - 1);
    const auto item = entryAt(application->idleItemList, application->placementItemIndex);
    if (!item)
        return;
    item->setLevel(item->item->idleItemId == DBIdleItem::kFirstShaftId ? std::max(level, kFirstShaftLevel)
                                                                       : level);
    if (const auto next = entryAt(application->idleItemList, ++application->placementItemIndex))
        next->setLevel(0);
}

void importHabitats() {
    GameApplication::sharedApplication()->placementItemIndex = kFirstShaftIndex;
    for (const auto& habitat : DBActiveProductsLand::allActiveProductLands()) {
        ProductLandData::createProductLandInDatabase(habitat->productLandId, tileOf(*habitat));
        for (const std::string& key :
             GameApplication::componentsSeparatedByWord(habitat->activeProductIds, ","))
            if (const auto row = DBActiveProduct::create(Numbers::toInt(key)); isCreature(*row))
                importResident(*row);
    }
}

void completeGoalsUpTo(int level) {
    Goal* goals = Goal::sharedManager();
    goals->findAllGoal(false);
    for (const auto& goal : goals->allGoals)
        if (const DBGoalInfo& info = *goal->goalInfo; info.goalLevel <= level)
            goals->checkGoalCompletion(info.goalType, info.goalKey, info.goalTarget, false, false);
}

} // namespace

void setOldUserUpdate() {
    const auto save = openToRead("scores.sqlite");
    GameApplication::sharedApplication()->oldSaveSchemaFound = save && save->hasTable("active_products");
}

void updateOldDataToNewDatabase() {
    auto* application = GameApplication::sharedApplication();
    if (!application->oldSaveSchemaFound)
        return;
    application->oldSaveDatabase = openToRead("scores-old.sqlite");
    if (!application->oldSaveDatabase)
        return;
    const int level = importWallet(application->oldSaveDatabase);
    importFarmsAndEggs(importDecor());
    loadScoresFromDB();
    importHabitats();
    MapData::setCompleteMapDataToBattle(Numbers::sum(level, -1));
    completeGoalsUpTo(level);
}
