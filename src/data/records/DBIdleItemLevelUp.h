#pragma once

#include "data/records/Record.h"

// What an item of the mine costs and does at level 1; IdleItemData works out the other levels. Amounts are
// digits and exponent.
class DBIdleItemLevelUp : public Record<DBIdleItemLevelUp> {
public:
    int levelUpId = 0;
    int idleItemId = 0;
    int level = 0; // the item's level from which on `IdleItemData::getLevelUpData` returns this row
    std::string price, priceExp;
    std::string extraction, extractionExp;
    // Seconds that a miner or the cart needs for one way, and the elevator for one floor.
    int walkingSpeed = 0;
    std::string miningSpeed, miningSpeedExp;
    std::string workerCapacity, workerCapacityExp;
    int isDisabled = 0;

    static const Table<DBIdleItemLevelUp>& table();
    bool isListed() const { return isDisabled == 0; }

    static const List& getAllItemLevelUp() { return all(); }
    // The rows of one item, shared with everyone: don't change them.
    static List getAllItemLevelUp(int idleItemId);
    static Pointer getItemLevelUp(int id);
};
