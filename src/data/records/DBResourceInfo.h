#pragma once

#include "data/records/Record.h"

// A row of the general wallet.
class DBResourceInfo : public Record<DBResourceInfo>, public SpareTexts {
public:
    int resId = 0;
    std::string resName; // also the name of its icon
    std::string displayName;
    int amount = 0;
    int capacity = 0;
    int bucksValue = 0; // hundredths of a gem

    static const Table<DBResourceInfo>& table();

    // With `refresh` the wallet's listeners are told.
    bool updateDatabase(bool refresh);
};
