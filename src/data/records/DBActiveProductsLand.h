#pragma once

#include "data/records/Record.h"

// A habitat of an old save.
class DBActiveProductsLand : public Record<DBActiveProductsLand>, public SpareTexts {
public:
    int activeProductLandId = 0;
    int productLandId = 0;
    std::string activeProductIds; // who lives there: "17,23", or "0" for nobody
    int screenId = 0;
    int timeStamp = 0;
    int tileX = 0;
    int tileY = 0;
    int landLevel = 0;
    int lastTimeCoinCollection = 0;

    static const Table<DBActiveProductsLand>& table();
    static constexpr PrintedLines kPrinted{true, "Updated Active Product Land Successfully...\n",
                                           "Deleted Successfully...\n"};

    static List allActiveProductLands() { return list(); }
};
