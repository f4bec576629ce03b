#include "data/IdleItemData.h"

#include "core/CustomMath.h"
#include "core/Numbers.h"
#include "data/IdleManagerData.h"
#include "data/Lists.h"
#include "data/News.h"
#include "data/ProductData.h"
#include "data/records/DBIdleItem.h"
#include "data/records/DBIdleItemLevelUp.h"
#include "data/records/DBIdleMyItem.h"
#include "engine/system/Log.h"

#include <algorithm>
#include <set>

// A value that grows from level to level. The content's columns hold it for level 1; at each further level it
// is a fixed percentage of the value before.
struct IdleItemData::Growth {
    std::string DBIdleItemLevelUp::*digits, DBIdleItemLevelUp::*exponent;
    int onSurface, inFirstShaft, elsewhere;

    int percentFor(int itemId) const {
        if (itemId == DBIdleItem::kWarehouseId || itemId == DBIdleItem::kStorageId)
            return onSurface;
        return itemId == DBIdleItem::kFirstShaftId ? inFirstShaft : elsewhere;
    }

    using Row = DBIdleItemLevelUp;
    static const Growth kPrice, kExtraction, kMiningSpeed, kCapacity;
};

const IdleItemData::Growth IdleItemData::Growth::kPrice{&Row::price, &Row::priceExp, 120, 133, 116};
const IdleItemData::Growth IdleItemData::Growth::kExtraction{&Row::extraction, &Row::extractionExp, 130, 115,
                                                             115};
const IdleItemData::Growth IdleItemData::Growth::kMiningSpeed{&Row::miningSpeed, &Row::miningSpeedExp, 133,
                                                              110, 110};
const IdleItemData::Growth IdleItemData::Growth::kCapacity{&Row::workerCapacity, &Row::workerCapacityExp, 133,
                                                           110, 110};

namespace {

// No player gets near this level. Values stop growing here, since a damaged save may hold a level whose
// values would take hours to compute.
constexpr int kLastGrowingLevel = 10'000;
constexpr char kNoFurtherCreatures[] = "0";

IdleItemData::List& allItems() {
    return GameApplication::sharedApplication()->idleItemList;
}

// Multiplies for all steps first and rounds down once, so that no level inherits the rounding of another.
BigNumber grown(const BigNumber& base, int percent, int steps) {
    std::string product = ClickerCalculation::getStringValueForData(base);
    std::string square = std::to_string(percent);
    for (int rest = steps; rest > 0; rest /= 2) {
        if (rest % 2 == 1)
            product = CustomMath::multiplication(product, square);
        if (rest > 1)
            square = CustomMath::multiplication(square, square);
    }
    return {CustomMath::division(product, "1" + std::string(2 * steps, '0')), 0};
}

std::vector<std::string> furtherCreatures(const DBIdleMyItem& row) {
    if (row.c2.empty() || row.c2 == kNoFurtherCreatures)
        return {};
    return GameApplication::componentsSeparatedByWord(row.c2, ",");
}

void setFurtherCreatures(DBIdleMyItem& row, const std::vector<std::string>& keys) {
    row.c2 = keys.empty() ? kNoFurtherCreatures : keys.front();
    for (std::size_t i = 1; i < keys.size(); ++i)
        row.c2 += "," + keys[i];
}

int insertItem(int itemId, int level) {
    const auto row = DBIdleMyItem::missing();
    row->idleItemId = itemId;
    row->itemMyLevel = level;
    return row->insertIntoDatabase();
}

// The first shaft of a mine can be opened, the others wait for their turn.
void insertNewItems() {
    std::set<int> savedItems, gamesWithShaft;
    for (const auto& row : DBIdleMyItem::list()) {
        savedItems.insert(row->idleItemId);
        if (const auto item = DBIdleItem::getIdleItem(row->idleItemId); item->type == DBIdleItem::kShaft)
            gamesWithShaft.insert(item->idleGameId);
    }
    const auto newItems = allWhere(DBIdleItem::getAllIdleItem(),
                                   [&](const auto& item) { return !savedItems.contains(item.idleItemId); });
    if (newItems.empty())
        return;
    const Transaction together;
    for (const auto& item : newItems) {
        const bool isShaft = item->type == DBIdleItem::kShaft;
        const bool isFirstShaft = isShaft && gamesWithShaft.insert(item->idleGameId).second;
        insertItem(item->idleItemId, isFirstShaft ? 0 : isShaft ? -1 : 1);
    }
}

std::pair<std::ptrdiff_t, int> placeInList(const DBIdleItem& item) {
    constexpr int kOrder[] = {DBIdleItem::kWarehouse, DBIdleItem::kStorage, DBIdleItem::kShaft,
                              DBIdleItem::kBuilder, DBIdleItem::kElevator};
    return {std::ranges::find(kOrder, item.type) - std::begin(kOrder), item.idleItemId};
}

// A shaft is offered when the one above it is opened. An update may bring a shaft below one that is open
// already.
void offerNextShafts() {
    const auto shafts = IdleItemData::getAllIdleItemForType(DBIdleItem::kShaft);
    for (std::size_t i = 1; i < shafts.size(); ++i)
        if (shafts[i - 1]->myItem->itemMyLevel > 0 && shafts[i]->myItem->itemMyLevel < 0)
            shafts[i]->setLevel(0);
}

struct Gate {
    int itemId, level;
};

std::optional<Gate> readGate(const std::string& text) {
    const auto pieces = GameApplication::componentsSeparatedByWord(text, ",");
    if (pieces.size() != 2)
        return {};
    const auto itemId = Numbers::readInt(pieces[0]), level = Numbers::readInt(pieces[1]);
    if (!itemId || !level)
        return {};
    return Gate{*itemId, *level};
}

} // namespace

IdleItemData::Pointer IdleItemData::create(int myItemId) {
    auto data = std::make_shared<IdleItemData>();
    data->myItem = DBIdleMyItem::create(myItemId);
    data->item = DBIdleItem::getIdleItem(data->myItem->idleItemId);
    data->levelUps = DBIdleItemLevelUp::getAllItemLevelUp(data->item->idleItemId);
    if (data->levelUps.empty() && data->item->idleItemId != 0)
        Log::once("Item " + std::to_string(data->item->idleItemId) + " has no row in idle_item_level_up");
    data->manager = IdleManagerData::getIdleManagerData(data->myItem->myManagerId);
    data->loadMyProductData();
    return data;
}

// -- values

const BigNumber& IdleItemData::valueAt(const Growth& growth, int level) const {
    const int steps = std::clamp(level, 1, kLastGrowingLevel) - 1;
    const auto [known, isNew] = knownValues.try_emplace({&growth, steps});
    if (isNew && !levelUps.empty()) {
        const DBIdleItemLevelUp& row = *levelUps.front();
        const BigNumber base = BigNumber::stored(row.*growth.digits, row.*growth.exponent,
                                                 "idle_item_level_up " + std::to_string(row.levelUpId));
        known->second = grown(base, growth.percentFor(item->idleItemId), steps);
    }
    return known->second;
}

BigNumber IdleItemData::sumOver(const Growth& growth, int levels) const {
    std::string sum = "0";
    for (int i = 0; i < levels; ++i)
        sum = CustomMath::addition(sum, valueAt(growth, Numbers::sum(myItem->itemMyLevel, i)).digits);
    return {sum, 0};
}

BigNumber IdleItemData::getLevelUpPriceForLevel(int level) const {
    return valueAt(Growth::kPrice, level);
}
BigNumber IdleItemData::getTotalExtractionForLevel(int level) const {
    return valueAt(Growth::kExtraction, level);
}
BigNumber IdleItemData::getMiningSpeedForLevel(int level) const {
    return valueAt(Growth::kMiningSpeed, level);
}
BigNumber IdleItemData::getWorkerCapacityForLevel(int level) const {
    return valueAt(Growth::kCapacity, level);
}

BigNumber IdleItemData::getLevelUpPrice(int levels) const {
    return sumOver(Growth::kPrice, levels);
}
BigNumber IdleItemData::getTotalExtraction(int levels) const {
    return sumOver(Growth::kExtraction, levels);
}
BigNumber IdleItemData::getMiningSpeed(int levels) const {
    return sumOver(Growth::kMiningSpeed, levels);
}
BigNumber IdleItemData::getWorkerCapacity(int levels) const {
    return sumOver(Growth::kCapacity, levels);
}

float IdleItemData::getWalkingSpeed() const {
    constexpr int kLevelsPerStep = 10;
    constexpr double kStep = 0.16;
    constexpr float kShortest = 0.4f;
    if (levelUps.empty())
        return kShortest;
    auto seconds = static_cast<float>(levelUps.front()->walkingSpeed);
    for (int steps = std::min(myItem->itemMyLevel, kLastGrowingLevel) / kLevelsPerStep; steps > 0; --steps)
        seconds = std::max(static_cast<float>(seconds - kStep), kShortest);
    return seconds;
}

std::shared_ptr<DBIdleItemLevelUp> IdleItemData::getLevelUpData() const {
    const auto reached =
        firstWhere(levelUps, [&](const auto& row) { return row.level <= myItem->itemMyLevel; });
    return reached || levelUps.empty() ? reached : levelUps.back();
}

// -- creatures and managers

void IdleItemData::loadMyProductData() {
    products.clear();
    const auto add = [&](int myProductId) {
        if (const auto creature = ProductData::getProductData(myProductId))
            products.push_back(creature);
    };
    add(myItem->myProductId);
    for (const std::string& key : furtherCreatures(*myItem))
        add(Numbers::toInt(key));
}

void IdleItemData::setLevel(int level) {
    const DatabaseLock lock; // a `WinUpdate` may read the level on another thread
    myItem->itemMyLevel = level;
    myItem->updateDatabase();
}

void IdleItemData::addProductData(int myProductId, bool show) {
    if (myItem->myProductId == 0) {
        myItem->myProductId = myProductId;
    } else {
        auto keys = furtherCreatures(*myItem);
        keys.push_back(std::to_string(myProductId));
        setFurtherCreatures(*myItem, keys);
    }
    myItem->updateDatabase();
    loadMyProductData();
    if (show)
        tellOfNewCreature();
}

void IdleItemData::tellOfNewCreature() {
    News<MineItemListener>::tell(
        [self = shared_from_this()](MineItemListener& listener) { listener.creatureCameToWork(self); });
}

void IdleItemData::removeProductData(int myProductId) {
    if (myItem->myProductId == myProductId) {
        myItem->myProductId = 0; // the first place stays empty
    } else {
        auto keys = furtherCreatures(*myItem);
        std::erase(keys, std::to_string(myProductId));
        setFurtherCreatures(*myItem, keys);
    }
    myItem->updateDatabase();
    loadMyProductData();
}

void IdleItemData::addManagerData(int myManagerId) {
    myItem->myManagerId = myManagerId;
    myItem->updateDatabase();
    manager = IdleManagerData::getIdleManagerData(myManagerId);
}

void IdleItemData::removeManagerData() {
    addManagerData(0);
}

// -- all items

void IdleItemData::reloadIdleItemData() {
    insertNewItems();
    allItems().clear();
    for (int key : DBIdleMyItem::keys())
        addIdleItemData(key);
    // An update may bring an item whose row comes after all others.
    std::ranges::stable_sort(allItems(), {}, [](const Pointer& data) { return placeInList(*data->item); });
    offerNextShafts();
}

void IdleItemData::addIdleItemData(int myItemId) {
    const auto data = create(myItemId);
    if (data->item->idleGameId == GameApplication::sharedApplication()->currentIdleGameId)
        allItems().push_back(data);
}

void IdleItemData::createIdleItemInDatabase(int itemId, int level) {
    addIdleItemData(insertItem(DBIdleItem::getIdleItem(itemId)->idleItemId, level));
}

IdleItemData::List IdleItemData::getAllIdleItemForType(int type) {
    return allWhere(allItems(), [=](const auto& data) { return data.item->type == type; });
}

IdleItemData::List IdleItemData::getTotalUnlockedIdleItemForType(int type) {
    return allWhere(allItems(), [=](const auto& data) {
        return data.myItem->itemMyLevel > 0 && (type == 0 || data.item->type == type);
    });
}

IdleItemData::Pointer IdleItemData::getIdleItemForItem(int itemId) {
    return firstWhere(allItems(), [=](const auto& data) { return data.item->idleItemId == itemId; });
}

IdleItemData::Pointer IdleItemData::getIdleItemForMyProductId(int myProductId) {
    return firstWhere(allItems(), [=](const auto& data) { return data.myItem->myProductId == myProductId; });
}

bool IdleItemData::isAtWork(int myProductId) {
    const auto creature = ProductData::getProductData(myProductId);
    return std::ranges::any_of(
        allItems(), [&](const auto& data) { return std::ranges::count(data->products, creature) > 0; });
}

// -- gates

bool IdleItemData::checkEnableLevel(const std::string& text) {
    const auto gate = readGate(text);
    const auto data = gate ? getIdleItemForItem(gate->itemId) : nullptr;
    return !data || data->myItem->itemMyLevel >= gate->level;
}

std::vector<int> IdleItemData::getEnableLevel(const std::string& text) {
    const auto gate = readGate(text);
    if (!gate)
        return {};
    return {gate->itemId % (DBIdleItem::kFirstShaftId - 1), gate->level};
}

std::vector<int> IdleItemData::getShaftGate(const std::string& text) {
    const auto gate = readGate(text);
    const auto data = gate ? getIdleItemForItem(gate->itemId) : nullptr;
    return data && data->item->type == DBIdleItem::kShaft ? getEnableLevel(text) : std::vector<int>{};
}
