#pragma once

#include "data/records/Record.h"

// An evolution tier of a rarity: its price, its end, and the bonus for passing that end.
class DBFighterEvolve : public Record<DBFighterEvolve> {
public:
    int fighterEvolveId = 0;
    int tier = 0; // 0 to 5
    int rarity = 0;
    std::string price;
    int levelCapacity = 0; // level-ups at which the tier ends, counted from tier 0 on
    int power = 0;
    int attack = 0;
    int defence = 0;
    int health = 0;
    int speed = 0;

    static const Table<DBFighterEvolve>& table();
    // Sets the end of tier 1 and the price of tier 2, which are the same for all rarities.
    void wasRead();

    using Record::create;
    // Null when the content has no such row.
    static Pointer create(int tier, int rarity);
    static const List& getAllFighterEvolve() { return all(); }
};
