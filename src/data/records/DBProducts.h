#pragma once

#include "data/records/Record.h"

// A kind of creature or farm as an old save describes it.
class DBProducts : public Record<DBProducts> {
public:
    int productId = 0;
    int categoryId = 0; // 2 for a creature
    std::string name;
    int adultTime = 0;
    int levelId = 0;
    int feedTime = 0;
    int breedTime = 0;
    int buyCoins = 0;
    int buyBucks = 0;
    int sellCoins = 0;
    int tileX = 0;
    int tileY = 0;
    int reqTimeToCollectCoins = 0;
    int collectCoinsAmount = 0;
    int noOwned = 0;
    int animationSequence = 0;
    int crossBreedable = 0;
    int breedCost = 0;
    int experience = 0;
    int experienceCoins = 0;
    int sellBucks = 0;
    int sound = 0;
    int c3 = 0;
    int c4 = 0;
    int c5 = 0;
    int c6 = 0;

    static const Table<DBProducts>& table();
};
