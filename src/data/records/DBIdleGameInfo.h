#pragma once

#include "data/records/Record.h"

// An idle game of the content. The title has one, game 1; nothing but its key is read.
class DBIdleGameInfo : public Record<DBIdleGameInfo> {
public:
    int idleGameId = 0;

    static const Table<DBIdleGameInfo>& table();

    static const List& getAllIdleGameInfo() { return all(); }
    static Pointer getIdleGameInfo(int id);
};
