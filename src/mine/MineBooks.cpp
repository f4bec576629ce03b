#include "mine/MineBooks.h"

#include "core/GameApplication.h"
#include "core/TagManager.h"
#include "data/IdleItemData.h"
#include "data/IdleResources.h"
#include "data/Lists.h"
#include "data/ProductData.h"
#include "data/Resources.h"
#include "data/records/DBIdleItem.h"
#include "data/records/DBIdleMyItem.h"

namespace MineBooks {

namespace {

using Big = ClickerCalculation;

constexpr int kLocked = -1, kOnOffer = 0, kOpened = 1;

const IdleItemData::List& items() {
    return GameApplication::sharedApplication()->idleItemList;
}

IdleItemData::Pointer firstOfType(int type) {
    return firstWhere(items(), [=](const IdleItemData& data) { return data.item->type == type; });
}

IdleItemData::Pointer ofTypeAt(int type, int index) {
    const auto data = entryAt(items(), index);
    return data && data->item->type == type ? data : nullptr;
}

void addTo(IdleItemData& holder, const BigNumber& amount) {
    setShaftAmount(holder, Big::addition(holder.myItem->getBoxAmount(), amount));
}

void takeFrom(IdleItemData& holder, const BigNumber& amount) {
    setShaftAmount(holder, MineRules::rest(holder.myItem->getBoxAmount(), amount));
}

void credit(const BigNumber& amount, bool isDoubled) {
    IdleResources::sharedManager()->addResource(IdleResources::kCash,
                                                isDoubled ? Big::addition(amount, amount) : amount, true);
}

bool payCash(const BigNumber& price) {
    IdleResources& wallet = *IdleResources::sharedManager();
    if (!wallet.checkResourceAvailable(IdleResources::kCash, price))
        return false;
    wallet.subResource(IdleResources::kCash, price, true);
    return true;
}

// Without the first shaft there is no income, so the cash that this shaft still costs is kept.
bool canSpare(const BigNumber& price) {
    const bool isClosed = levelOf(item(kFirstShaftIndex)) < kOpened;
    const BigNumber needed = isClosed ? Big::addition(price, unlockOf(kFirstShaftIndex).left()) : price;
    return IdleResources::sharedManager()->checkResourceAvailable(IdleResources::kCash, needed);
}

bool isOnOffer(int itemIndex) {
    return levelOf(item(itemIndex)) == kOnOffer;
}

Paid book(int itemIndex, const BigNumber& amount) {
    const Transaction together;
    DBIdleMyItem& row = *item(itemIndex).myItem;
    row.setPaidAmount(Big::addition(row.getPaidAmount(), amount));
    row.updateDatabase();
    return unlockOf(itemIndex).isPaid() ? openForFree(itemIndex) : Paid::Part;
}

} // namespace

bool hasAllItems() {
    std::vector<std::pair<std::string, IdleItemData::Pointer>> needed = {
        {"warehouse", ofTypeAt(DBIdleItem::kWarehouse, kWarehouseIndex)},
        {"storage", ofTypeAt(DBIdleItem::kStorage, kStorageIndex)},
        {"builder", firstOfType(DBIdleItem::kBuilder)},
        {"elevator creature", firstOfType(DBIdleItem::kElevator)},
    };
    for (int i = 0; i < std::max(shaftCount(), 1); ++i)
        needed.emplace_back("shaft " + std::to_string(i + 1),
                            ofTypeAt(DBIdleItem::kShaft, kFirstShaftIndex + i));
    for (const auto& [name, data] : needed)
        if (!data || data->levelUps.empty()) {
            Log::line("No mine: " + std::string(data ? "no level-up row for the " : "no item for the ") +
                      name);
            return false;
        }
    return true;
}

IdleItemData& item(int index) {
    const auto data = entryAt(items(), index);
    ASSERT(data, "the mine asks only for items that it has seen");
    return *data;
}

IdleItemData& warehouse() {
    return item(kWarehouseIndex);
}

IdleItemData& storage() {
    return item(kStorageIndex);
}

IdleItemData& builder() {
    return *firstOfType(DBIdleItem::kBuilder);
}

IdleItemData& elevatorCreature() {
    return *firstOfType(DBIdleItem::kElevator);
}

int shaftCount() {
    return static_cast<int>(IdleItemData::getAllIdleItemForType(DBIdleItem::kShaft).size());
}

int levelOf(const IdleItemData& data) {
    return data.myItem->itemMyLevel;
}

bool isAutomatic(const IdleItemData& data) {
    return levelOf(data) > kOpened;
}

MineRules::Strength strengthOf(const IdleItemData& data, bool isBoosted) {
    const MineRules::Strength strength{data.getWorkerCapacity(1), data.getMiningSpeed(1)};
    if (!strength.canWork())
        Log::once("Item " + std::to_string(data.item->idleItemId) +
                  " has a speed or capacity of 0: its carrier does not start");
    return isBoosted ? strength.boosted() : strength;
}

MineRules::Unlock unlockOf(int itemIndex) {
    const IdleItemData& shaft = item(itemIndex);
    return {shaft.item->getUnlockPrice(), shaft.myItem->getPaidAmount(), itemIndex - kFirstShaftIndex + 1};
}

// -- the way of the coins

void drop(IdleItemData& shaft, const BigNumber& load) {
    addTo(shaft, load);
}

void setShaftAmount(IdleItemData& shaft, const BigNumber& amount) {
    shaft.myItem->setBoxAmount(amount);
    shaft.myItem->updateDatabase();
}

void land(const std::vector<BigNumber>& taken) {
    BigNumber load;
    for (const BigNumber& amount : taken)
        load = Big::addition(load, amount);
    if (Big::isNumberZero(load))
        return;
    const Transaction together;
    addTo(storage(), load);
    for (int i = 0; i < std::ssize(taken); ++i)
        if (!Big::isNumberZero(taken[i]))
            takeFrom(item(kFirstShaftIndex + i), taken[i]);
}

void bringToStorage(const BigNumber& load) {
    addTo(storage(), load);
}

void unloadIntoCastle(const BigNumber& amount) {
    const Transaction together;
    takeFrom(storage(), amount);
    addTo(warehouse(), amount);
}

void unloadIntoCash(const BigNumber& amount, bool isDoubled) {
    const Transaction together;
    takeFrom(storage(), amount);
    credit(amount, isDoubled);
}

bool drain(const BigNumber& perStep, bool isDoubled) {
    const MineRules::Step step = MineRules::unloadStep(perStep, warehouse().myItem->getBoxAmount());
    const Transaction together;
    takeFrom(warehouse(), step.amount);
    credit(step.amount, isDoubled);
    return !step.isLast;
}

// -- payments

bool buyLevels(IdleItemData& data, int levels, const std::function<void()>& beforePaying) {
    const BigNumber price = data.getLevelUpPrice(levels);
    if (!canSpare(price))
        return false;
    if (beforePaying)
        beforePaying();
    const Transaction together;
    payCash(price);
    data.setLevel(levelOf(data) + levels);
    for (const auto& creature : data.products)
        creature->addLevels(levels);
    return true;
}

void grantLevel(IdleItemData& data) {
    data.setLevel(levelOf(data) + 1);
}

Paid payInstalment(int itemIndex) {
    const MineRules::Unlock unlock = unlockOf(itemIndex);
    const BigNumber amount =
        unlock.instalment(IdleResources::sharedManager()->amountOfIdleResource(IdleResources::kCash));
    if (!isOnOffer(itemIndex) || (Big::isNumberZero(amount) && !unlock.isPaid()))
        return Paid::Nothing;
    const Transaction together;
    return payCash(amount) ? book(itemIndex, amount) : Paid::Nothing;
}

Paid payByVideo(int itemIndex) {
    return isOnOffer(itemIndex) ? book(itemIndex, unlockOf(itemIndex).videoPayment()) : Paid::Nothing;
}

Paid payInCash(int itemIndex) {
    const Transaction together;
    const BigNumber left = unlockOf(itemIndex).left();
    return isOnOffer(itemIndex) && payCash(left) ? book(itemIndex, left) : Paid::Nothing;
}

Paid payInGems(int itemIndex, int gems) {
    Resources& wallet = *Resources::sharedManager();
    if (!isOnOffer(itemIndex) || !wallet.checkResourceAvailable(Resources::kGems, gems, false))
        return Paid::Nothing;
    const Transaction together;
    wallet.addResource(Resources::kGems, -gems, true);
    return openForFree(itemIndex);
}

int unlockRewardGems() {
    return std::max(TagManager::getMineUnlockRewardGems(), 0);
}

Paid openForFree(int itemIndex) {
    if (!isOnOffer(itemIndex))
        return Paid::Nothing;
    const Transaction together;
    item(itemIndex).setLevel(kOpened);
    Resources::sharedManager()->addResource(Resources::kGems, unlockRewardGems(), true);
    if (const auto next = ofTypeAt(DBIdleItem::kShaft, itemIndex + 1); next && levelOf(*next) == kLocked)
        next->setLevel(kOnOffer);
    return Paid::All;
}

} // namespace MineBooks
