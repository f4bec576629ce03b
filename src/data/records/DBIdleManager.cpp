#include "data/records/DBIdleManager.h"

const Table<DBIdleManager>& DBIdleManager::table() {
    static const Table<DBIdleManager> table(&GameApplication::contentDatabase, "idle_manager",
                                            {{"manager_id", &DBIdleManager::managerId}});
    return table;
}

DBIdleManager::Pointer DBIdleManager::getIdleManager(int id) {
    const auto row = find(id);
    return row ? row : create();
}
