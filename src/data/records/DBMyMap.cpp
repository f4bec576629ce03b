#include "data/records/DBMyMap.h"

#include "data/records/DBMapInfo.h"

const Table<DBMyMap>& DBMyMap::table() {
    using Row = DBMyMap;
    static const Table<Row> table(&GameApplication::saveDatabase, "my_map",
                                  {{"my_mapid", &Row::myMapId},
                                   {"map_id", &Row::mapId},
                                   {"is_unlock", &Row::isUnlock},
                                   {"is_claim", &Row::isClaim},
                                   {"number_of_play", &Row::numberOfPlay},
                                   Row::spares(1, 9)});
    return table;
}

DBMyMap::Pointer DBMyMap::getNextUnlockMyMap(int campaign) {
    for (const Pointer& closed : list("WHERE is_unlock=0"))
        if (DBMapInfo::getMapInfo(closed->mapId)->campaign == campaign)
            return closed;
    return nullptr;
}
