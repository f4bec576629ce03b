#pragma once

#include "data/records/Record.h"

// A battle of a campaign's map. The battles of a map are fought in the table's order.
class DBBattleInfo : public Record<DBBattleInfo> {
public:
    int battleId = 0;
    int mapId = 0;
    std::string mapPosition = "0"; // "height,left" on the map's picture, "0" for none
    std::string numberText = "0";  // shown on the second campaign's map
    std::string enemies = "0";     // "2808,1;2317,2": creature and level of each
    std::string battleReward = "0";
    std::string background = "0"; // number of the battlefield's picture
    std::string waves = "0";      // of the second campaign: lists such as `enemies`, joined by "_"

    static const Table<DBBattleInfo>& table();

    static const List& getAllBattleInfo() { return all(); }
    static List getAllBattleInfo(int mapId);
    // A row with id 0 for an unknown battle.
    static Pointer getBallteFromBattleId(int battleId);
};
