#pragma once

#include "data/records/Record.h"

// An idle game that the player has begun.
class DBIdleOwnRun : public Record<DBIdleOwnRun>, public SpareTexts {
public:
    int idleMyGameId = 0;
    int idleGameId = 0;
    int gameEnable = 0;
    int timeStamp = 0; // epoch seconds

    static const Table<DBIdleOwnRun>& table();
};
