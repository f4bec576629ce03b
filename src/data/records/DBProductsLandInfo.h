#pragma once

#include "data/records/Record.h"

// A kind of habitat. The game reads its name for the texts of goals, and its element when it takes over an
// old save.
class DBProductsLandInfo : public Record<DBProductsLandInfo> {
public:
    int productsLandId = 0;
    int element = 0; // 0 or less for none
    std::string name;

    static const Table<DBProductsLandInfo>& table();
    static constexpr PrintedLines kPrinted{true};

    static const List& allProductsLand() { return all(); }
    static List allProductsLandWithElement(int element);
};
