#include "data/records/DBIdleGameInfo.h"

const Table<DBIdleGameInfo>& DBIdleGameInfo::table() {
    static const Table<DBIdleGameInfo> table(&GameApplication::contentDatabase, "idle_game_info",
                                             {{"idle_game_id", &DBIdleGameInfo::idleGameId}});
    return table;
}

DBIdleGameInfo::Pointer DBIdleGameInfo::getIdleGameInfo(int id) {
    const auto row = find(id);
    return row ? row : create();
}
