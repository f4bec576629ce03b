#pragma once

#include "data/records/Record.h"

class DBProductsLandInfo;

// One of the player's habitats. Only the import of an old save creates one.
class DBMyProductsLand : public Record<DBMyProductsLand>, public SpareTexts {
public:
    int myProductLandId = 0;
    int productLandId = 0;
    std::string myProductIds; // who lives there: "17,23", or "0" for nobody
    int screenId = 0;
    int timeStamp = 0;
    int tileX = 0;
    int tileY = 0;
    int landLevel = 0;
    int lastTimeCoinCollection = 0; // epoch seconds

    static const Table<DBMyProductsLand>& table();
    static constexpr PrintedLines kPrinted{true, "Updated Active Product Land Successfully...\n",
                                           "Deleted Successfully...\n"};

    static List allActiveProductLands() { return list(); }
    // The kinds of the habitats that have this element, one entry for each habitat.
    static std::vector<std::shared_ptr<DBProductsLandInfo>> allActiveProductLandsWithElementId(int element);
};
