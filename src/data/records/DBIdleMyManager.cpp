#include "data/records/DBIdleMyManager.h"

const Table<DBIdleMyManager>& DBIdleMyManager::table() {
    using Row = DBIdleMyManager;
    static const Table<Row> table(&GameApplication::saveDatabase, "idle_my_manager",
                                  {{"my_manager_id", &Row::myManagerId},
                                   {"manager_id", &Row::managerId},
                                   {"manager_level", &Row::managerLevel},
                                   {"disable", &Row::disable},
                                   {"time_stamp", &Row::timeStamp},
                                   Row::spares(1, 9)});
    return table;
}
