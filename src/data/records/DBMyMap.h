#pragma once

#include "data/records/Record.h"

// How far the player has come with a map. `MapData` makes these rows; `createFor` finds one by its `mapId`.
class DBMyMap : public Record<DBMyMap>, public SpareTexts {
public:
    int myMapId = 0;
    int mapId = 0;
    int isUnlock = 0; // 1 once the map is open
    int isClaim = 0;  // 1 once all its battles are won
    int numberOfPlay = 0;

    static const Table<DBMyMap>& table();

    // The campaign's first map that the save holds as closed, or null. The game itself adds only open maps to
    // the save.
    static Pointer getNextUnlockMyMap(int campaign);
};
