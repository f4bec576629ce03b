#pragma once

#include "data/records/Database.h"

#include <sqlite3.h>

// SQL statements that the database runs during the action.
template <class Action> double statements(const Database& database, Action action) {
    int count = 0;
    const auto add = [](unsigned, void* counter, void*, void*) { return ++*static_cast<int*>(counter), 0; };
    sqlite3_trace_v2(database.connection(), SQLITE_TRACE_STMT, add, &count);
    action();
    sqlite3_trace_v2(database.connection(), 0, nullptr, nullptr);
    return count;
}

// Transactions that the database commits during the action.
template <class Action> double commits(const Database& database, Action action) {
    int count = 0;
    const auto add = [](void* counter) { return ++*static_cast<int*>(counter), 0; };
    sqlite3_commit_hook(database.connection(), add, &count);
    action();
    sqlite3_commit_hook(database.connection(), nullptr, nullptr);
    return count;
}
