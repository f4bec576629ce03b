#pragma once

#include "data/records/Record.h"

// A kind of creature. Coin prices are read as gems: no creature is sold for coins. Look-ups return copies, in
// the order of the creatures' levels.
class DBProductInfo : public Record<DBProductInfo> {
public:
    int productId = 0; // 0 for an unknown creature
    int categoryId = 0;
    std::string name = "0";
    int level = 0; // at which it is offered
    int element = 0;
    int rarity = 0; // 1 to 5
    int star = 0;
    int tierCount = 0;
    std::string price = "0", secondPrice = "0";
    std::string breedTime = "0"; // "10h"

    static const Table<DBProductInfo>& table();
    void wasRead();

    // Only creatures of category 2; `create(id)` finds the others too.
    static const List& getAllProductInfo() { return all(); }
    static Pointer getProductInfo(int productId);

    // A maximum level of 0 sets no limit. In the first two functions, an element or star of 0 stands for all.
    static List getElementaLALLProducts(int element, int maxLevel);
    static List getStarLALLProducts(int star, int maxLevel);
    static List getLevelALLProducts(int maxLevel);
    static List getElementalWithStarALLProducts(int element, int star, int maxLevel);
    static List getALLProductOfLevel(int level);
    static List getRarityALLProducts(int rarity);
    static List getStarALLProducts(int star);

    // Of the creatures up to `level`, a random one whose price is more than 20 gems and nothing else; -1 if
    // there is none.
    static int todaysOfferProductWithLebel(int level);
};
