#pragma once

#include "core/ClickerCalculation.h"

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

class DBIdleItem;
class DBIdleItemLevelUp;
class DBIdleMyItem;
class IdleManagerData;
class ProductData;

// One item of the mine: a shaft, the storage, the warehouse, the builder or the elevator creature, with the
// player's progress and the creatures at work there. The application's `idleItemList` holds the items sorted
// by type, then by id. Prices and the other values follow from the item's level, never touch the save, and
// are quick enough to be asked at each change of cash.
class IdleItemData : public std::enable_shared_from_this<IdleItemData> {
public:
    using Pointer = std::shared_ptr<IdleItemData>;
    using List = std::vector<Pointer>;

    std::shared_ptr<DBIdleItem> item;
    std::shared_ptr<DBIdleMyItem> myItem;
    std::vector<std::shared_ptr<DBIdleItemLevelUp>> levelUps; // shared with everyone: don't change them
    std::shared_ptr<IdleManagerData> manager;                 // null for none
    std::vector<std::shared_ptr<ProductData>> products; // at work; the same objects as in `activeProductList`

    static Pointer create(int myItemId);

    // Writes the row; nothing is paid, and the creatures at work keep their levels.
    void setLevel(int level);

    // -- values of a level

    BigNumber getLevelUpPriceForLevel(int level) const;
    BigNumber getTotalExtractionForLevel(int level) const;
    BigNumber getMiningSpeedForLevel(int level) const;
    BigNumber getWorkerCapacityForLevel(int level) const;
    // Sums over `levels` levels, from the current one on.
    BigNumber getLevelUpPrice(int levels) const;
    BigNumber getTotalExtraction(int levels) const;
    BigNumber getMiningSpeed(int levels) const;
    BigNumber getWorkerCapacity(int levels) const;
    // Seconds; less with every tenth level.
    float getWalkingSpeed() const;
    // The row from which the views read a travel time; null for an item without rows.
    std::shared_ptr<DBIdleItemLevelUp> getLevelUpData() const;

    // -- creatures and managers; each change is written

    // With `show` the mine hears that a creature came to work.
    void addProductData(int myProductId, bool show);
    void removeProductData(int myProductId);
    void tellOfNewCreature();
    void loadMyProductData();
    void addManagerData(int myManagerId);
    void removeManagerData();

    // -- all items

    // Fills the application's list from the save, which first gets a row for each item that is new.
    static void reloadIdleItemData();
    static void addIdleItemData(int myItemId);
    static void createIdleItemInDatabase(int itemId, int level);

    static List getAllIdleItemForType(int type);
    // The items of level 1 and more; `type` 0 means all types.
    static List getTotalUnlockedIdleItemForType(int type);
    // Null when there is none.
    static Pointer getIdleItemForItem(int itemId);
    // The item whose first creature this is; null when there is none.
    static Pointer getIdleItemForMyProductId(int myProductId);
    // Whether the creature works in any item, as the first creature there or a further one.
    static bool isAtWork(int myProductId);

    // -- level gates: "3002,1" opens when item 3002 reaches level 1; a text of another form is always open

    static bool checkEnableLevel(const std::string& gate);
    // The item's id modulo 3000, which for a shaft is its number, and the level; empty for a text of another
    // form.
    static std::vector<int> getEnableLevel(const std::string& gate);
    // The same for a gate on a shaft; empty for any other.
    static std::vector<int> getShaftGate(const std::string& gate);

private:
    struct Growth;

    const BigNumber& valueAt(const Growth& growth, int level) const;
    BigNumber sumOver(const Growth& growth, int levels) const;

    mutable std::map<std::pair<const Growth*, int>, BigNumber> knownValues;
};
