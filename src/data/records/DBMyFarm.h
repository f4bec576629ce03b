#pragma once

#include "data/records/Record.h"

// One of the player's farms. Only the import of an old save makes them.
class DBMyFarm : public Record<DBMyFarm>, public SpareTexts {
public:
    int myFarmId = 0;
    int farmId = 0;
    int screenId = 0;
    int myLevel = 0;
    int tileX = 0;
    int tileY = 0;
    int timeStamp = 0;
    int foodId = 0;
    int myHumanId = 0;

    static const Table<DBMyFarm>& table();
};
