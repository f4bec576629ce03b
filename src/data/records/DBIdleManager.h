#pragma once

#include "data/records/Record.h"

// A manager whom an item of the mine could have. Nothing but the key is read.
class DBIdleManager : public Record<DBIdleManager> {
public:
    int managerId = 0;

    static const Table<DBIdleManager>& table();

    static const List& getAllIdleManager() { return all(); }
    static Pointer getIdleManager(int id);
};
