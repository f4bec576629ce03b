#pragma once

#include "core/ClickerCalculation.h"
#include "data/records/Record.h"

// The player's progress with an item of the mine. Change the fields, then write the row.
class DBIdleMyItem : public Record<DBIdleMyItem>, public SpareTexts {
public:
    int idleMyItemId = 0;
    int idleItemId = 0;
    int itemMyLevel = 0; // -1 a locked shaft, 0 the one that can be opened next
    int timeStamp = 0;
    int myManagerId = 0;
    std::string boxCash, boxCashExp; // cash that waits at the item
    int myProductId = 0;             // the first creature at work, 0 for none
    // c2 lists further creatures at work, "0" for none; c3 is the shaft's breeding; c4 and c5 are what was
    // already paid for opening the shaft.

    static const Table<DBIdleMyItem>& table();

    BigNumber getBoxAmount() const;
    void setBoxAmount(const BigNumber& amount);
    BigNumber getPaidAmount() const;
    void setPaidAmount(const BigNumber& amount);

private:
    std::string place() const { return "idle_my_item " + std::to_string(idleMyItemId); }
};
