#pragma once

#include "data/records/Record.h"

// How strong a kind of creature is at level 1.
class DBFighterInfo : public Record<DBFighterInfo> {
public:
    int productId = 0;
    std::string name;
    int power = 0;
    int attack = 0;
    int defence = 0;
    int health = 0; // hit points in battle are 2 * defence + health
    int speed = 0;
    std::string skills; // "8001,8011,8021"; "0" for none
    int elemental = 0;

    static const Table<DBFighterInfo>& table();

    static const List& getAllFighterInfo() { return all(); }
    // A copy; for an unknown creature an empty record.
    static Pointer getFighterInfo(int productId);
};
