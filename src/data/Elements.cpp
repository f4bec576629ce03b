#include "data/Elements.h"

std::string Elements::nameOfRarity(int rarity) {
    constexpr const char* kNames[] = {"Mage", "Ranger", "Warrior", "Assassin", "Priest"};
    return rarity >= 1 && rarity <= std::ssize(kNames) ? kNames[rarity - 1] : "";
}
