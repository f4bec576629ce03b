#pragma once

#include "data/records/Record.h"

// A creature that the player owns. Its fighter row is written together with it, see ProductData.
class DBMyProduct : public Record<DBMyProduct>, public SpareTexts {
public:
    int myProductId = 0;
    int productId = 0; // its kind
    int screenId = 0;
    std::string myName;
    int timeStamp = 0; // epoch seconds of a hatching, otherwise 0
    int myLevel = 0;   // below 1: the creature waits in the inventory
    int myTier = 0;
    int myPieces = 0;
    std::string cost;

    static const Table<DBMyProduct>& table();

    using Record::create;
    static Pointer create() { return missing(); }

    // How many creatures of that kind the player has, in the inventory too.
    static int totalProductNumber(int productId);
    // How many active creatures have this level or a higher one.
    static int totalProductNumberForLevel(int level);
    // What the next level costs, in food and coins.
    std::string getUpdatePrice() const;
};
