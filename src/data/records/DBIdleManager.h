#pragma once

#include "data/records/Record.h"

// The definition of a manager for the mine. Nothing in the game hires one, and only the key is read.
class DBIdleManager : public Record<DBIdleManager> {
public:
    int managerId = 0;

    static const Table<DBIdleManager>& table();

    static const List& getAllIdleManager() { return all(); }
    static Pointer getIdleManager(int id);
};
