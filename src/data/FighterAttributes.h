#pragma once

#include <memory>

class DBFighterInfo;
class DBProductInfo;
class ProductData;

// The five stats of a fighter. Where there is nothing to take them from, they keep the initial values below.
class FighterAttributes {
public:
    using Pointer = std::shared_ptr<FighterAttributes>;

    std::shared_ptr<const ProductData> product; // null unless the stats come from a creature's row
    int power = 0;
    int attack = 100;
    int defence = 70;
    int hitPoints = 90; // read as a row's defence plus its health
    int speed = 50;

    // What a creature enters a battle with. Its hit points count the defence of level 1 twice, as the health
    // in its row already includes it.
    static Pointer create(std::shared_ptr<const ProductData> creature);
    // What a kind of creature has at a level, with the bonuses of the tiers below that level.
    static Pointer create(const DBProductInfo* productInfo, const DBFighterInfo* fighterInfo, int level);
};
