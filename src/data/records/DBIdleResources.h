#pragma once

#include "core/ClickerCalculation.h"
#include "data/records/Record.h"

// A row of the mine's wallet, see IdleResources.
class DBIdleResources : public Record<DBIdleResources>, public SpareTexts {
public:
    int resId = 0;
    int idleGameId = 0;
    std::string resName; // also the name of its icon
    std::string displayName;
    std::string amount, amountExp;
    std::string capacity;
    std::string bucksValue;

    static const Table<DBIdleResources>& table();

    BigNumber getAmount() const;
    void setAmount(const BigNumber& value);
    // With `refresh` the wallet's listeners are told.
    bool updateDatabase(bool refresh);

    static List getAllIdleResources() { return list(); }
};
