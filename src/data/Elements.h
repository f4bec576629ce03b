#pragma once

#include <string>

// Words for what a creature is in battle.
class Elements {
public:
    // "Mage" for rarity 1, up to "Priest" for 5; empty for any other.
    static std::string nameOfRarity(int rarity);
};
