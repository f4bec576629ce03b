#include "data/records/DBBattleInfo.h"

const Table<DBBattleInfo>& DBBattleInfo::table() {
    using Row = DBBattleInfo;
    static const Table<Row> table(&GameApplication::contentDatabase, "battle_info",
                                  {{"battle_id", &Row::battleId},
                                   {1, &Row::mapId},
                                   {2, &Row::mapPosition},
                                   {3, &Row::numberText},
                                   {4, &Row::enemies},
                                   {7, &Row::battleReward},
                                   {10, &Row::background},
                                   {11, &Row::waves}});
    return table;
}

DBBattleInfo::List DBBattleInfo::getAllBattleInfo(int mapId) {
    return matching([=](const DBBattleInfo& battle) { return battle.mapId == mapId; });
}

DBBattleInfo::Pointer DBBattleInfo::getBallteFromBattleId(int battleId) {
    const auto battle = find(battleId);
    return battle ? battle : missing();
}
