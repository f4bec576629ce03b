#pragma once

#include "data/records/Record.h"

// A map of a campaign. The maps are played in the table's order.
class DBMapInfo : public Record<DBMapInfo> {
public:
    int mapId = 0;
    int campaign = 0; // 1 or 2

    static const Table<DBMapInfo>& table();

    static const List& getAllMapInfo() { return all(); }
    static List getAllMapInfo(int campaign);
    // Id 0 for an unknown map.
    static Pointer getMapInfo(int mapId);
};
