#pragma once

#include "data/records/Record.h"

// A creature or a farm of an old save.
class DBActiveProduct : public Record<DBActiveProduct> {
public:
    int activeProductId = 0;
    int productId = 0;
    int screenId = 0;
    int timeStamp = 0;
    int lastFed = 0;
    int categoryId = 0;
    int positionX = 0;
    int positionY = 0;
    int zIndex = 0;
    int tileX = 0;
    int tileY = 0;
    int isCoinAdded = 0;
    int hatching = 0;
    int c1 = 0;
    int c2 = 0;
    int c3 = 0;
    int c4 = 0; // three for each level above the first; -6 while it hatches
    int c5 = 0;
    int c6 = 0;

    static const Table<DBActiveProduct>& table();

    static List allActiveProducts() { return list(); }
    // How many there are of a kind; `totalProductCount` leaves out those that still hatch.
    static int totalProductCount(int productId);
    static int totalAddedProductCount(int productId);
};
