#pragma once

#include "data/records/Record.h"

// A farm that stands on a screen. Only the import of an old save places one.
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
