#include "data/records/DBMapInfo.h"

const Table<DBMapInfo>& DBMapInfo::table() {
    using Row = DBMapInfo;
    static const Table<Row> table(&GameApplication::contentDatabase, "map_info",
                                  {{"map_id", &Row::mapId}, {2, &Row::campaign}});
    return table;
}

DBMapInfo::List DBMapInfo::getAllMapInfo(int campaign) {
    return matching([=](const DBMapInfo& map) { return map.campaign == campaign; });
}

DBMapInfo::Pointer DBMapInfo::getMapInfo(int mapId) {
    const auto map = find(mapId);
    return map ? map : missing();
}
