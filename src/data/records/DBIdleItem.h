#pragma once

#include "core/ClickerCalculation.h"
#include "data/records/Record.h"

// The definition of an item of the mine. The ids of the shafts are 3001, 3002 and so on from the top.
class DBIdleItem : public Record<DBIdleItem> {
public:
    static constexpr int kWarehouse = 101, kStorage = 102, kShaft = 103, kBuilder = 105, kElevator = 106;
    static constexpr int kWarehouseId = 1001, kStorageId = 2001, kFirstShaftId = 3001;

    int idleItemId = 0;
    int idleGameId = 0;
    int type = 0;
    std::string unlockPrice = "0", unlockPriceExp = "0";
    int isDisabled = 0; // a disabled item is left out of the mine
    int mineNumber = 0; // of a shaft, from 1
    int hasBarrier = 0;

    static const Table<DBIdleItem>& table();
    bool isListed() const { return isDisabled == 0; }

    BigNumber getUnlockPrice() const;

    static const List& getAllIdleItem() { return all(); }
    static Pointer getIdleItem(int id);
};
