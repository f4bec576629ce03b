#include "data/records/DBIdleOwnRun.h"

const Table<DBIdleOwnRun>& DBIdleOwnRun::table() {
    using Row = DBIdleOwnRun;
    static const Table<Row> table(&GameApplication::saveDatabase, "idle_my_game",
                                  {{"idle_my_game_id", &Row::idleMyGameId},
                                   {"idle_game_id", &Row::idleGameId},
                                   {"game_enable", &Row::gameEnable},
                                   {"time_stamp", &Row::timeStamp},
                                   Row::spares(1, 9)});
    return table;
}
