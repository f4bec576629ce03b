#include "data/records/DBMyBattle.h"

const Table<DBMyBattle>& DBMyBattle::table() {
    using Row = DBMyBattle;
    static const Table<Row> table(&GameApplication::saveDatabase, "my_battle",
                                  {{"my_battleid", &Row::myBattleId},
                                   {"battleid", &Row::battleId},
                                   {"is_unlock", &Row::isUnlock},
                                   {"is_claim", &Row::isClaim},
                                   {"last_time_collect", &Row::lastTimeCollect},
                                   {"number_of_play", &Row::numberOfPlay},
                                   {"number_of_win", &Row::numberOfWin},
                                   Row::spares(1, 9)});
    return table;
}

bool DBMyBattle::isFistTime() {
    return !first("WHERE is_claim=1");
}
