#pragma once

#include "data/records/Record.h"

// How far the player has come with a battle. `MapData` makes these rows; `createFor` finds one by its
// `battleId`.
class DBMyBattle : public Record<DBMyBattle>, public SpareTexts {
public:
    int myBattleId = 0;
    int battleId = 0;
    int isUnlock = 0;        // 1 once it can be fought
    int isClaim = 0;         // 1 once it is won
    int lastTimeCollect = 0; // epoch seconds at which it was opened; may be 0 for a map's first battle
    int numberOfPlay = 0;
    int numberOfWin = 0;

    static const Table<DBMyBattle>& table();

    // To be fought now: open and not yet won.
    bool isOpen() const { return isUnlock == 1 && isClaim == 0; }
    // No battle has been won yet.
    static bool isFistTime();
};
