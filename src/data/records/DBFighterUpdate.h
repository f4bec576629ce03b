#pragma once

#include "data/records/Record.h"

// What a creature gains with each level, by its evolution tier and its rarity.
class DBFighterUpdate : public Record<DBFighterUpdate> {
public:
    int fighterUpdateId = 0;
    int tier = 0; // 0 to 5
    int rarity = 0;
    int power = 0;
    int attack = 0;
    int defence = 0;
    int health = 0;
    int speed = 0;

    static const Table<DBFighterUpdate>& table();

    using Record::create;
    // Null when the content has no such row.
    static Pointer create(int tier, int rarity);
    static const List& getAllFighterUpdate() { return all(); }
};
