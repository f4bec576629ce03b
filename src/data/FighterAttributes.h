#pragma once

#include <memory>

class DBFighterInfo;
class DBProductInfo;
class ProductData;

// The five stats of a fighter. Without a source they are the ones below.
class FighterAttributes {
public:
    using Pointer = std::shared_ptr<FighterAttributes>;

    std::shared_ptr<const ProductData> product; // null unless they come from a creature's row
    int power = 0;
    int attack = 100;
    int defence = 70;
    int hitPoints = 90; // the source's defence and health together
    int speed = 50;

    // As a creature enters a battle. Its row's health holds the defence already, which thus counts twice.
    static Pointer create(std::shared_ptr<const ProductData> creature);
    // What a kind of creature has at a level, after the tiers that it has gone through.
    static Pointer create(const DBProductInfo* productInfo, const DBFighterInfo* fighterInfo, int level);
};
