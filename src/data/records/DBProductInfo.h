#pragma once

#include "data/records/Record.h"

// A kind of creature. None is sold for coins: any price in coins is read as a fixed number of gems. Lists are
// in the order of the creatures' levels. All rows are copies, except those of `getAllProductInfo`.
class DBProductInfo : public Record<DBProductInfo> {
public:
    int productId = 0; // 0 for an unknown creature
    int categoryId = 0;
    std::string name = "0";
    int level = 0; // compared with the player's level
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

    // A random creature up to `level` that costs only gems, and more than 20 of them; -1 if there is none.
    static int todaysOfferProductWithLebel(int level);
};
