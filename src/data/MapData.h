#pragma once

#include "data/records/DBBattleInfo.h"
#include "data/records/DBMapInfo.h"
#include "data/records/DBMyBattle.h"
#include "data/records/DBMyMap.h"

// One map of a campaign with its battles, of which one may be selected. All objects of a map share its rows
// of the save, so a win that is written through one is seen by all. A map gets these rows when it is first
// loaded, and its first battle that isn't won is open from then on.
//
// Whoever asks for a map while the update after a win is under way gets the map as it is after the update;
// see WinUpdate.h.
class MapData {
public:
    using Pointer = std::shared_ptr<MapData>;
    static constexpr int kFirstCampaign = 1, kSecondCampaign = 2;

    static Pointer create(int mapId);
    static Pointer create(int mapId, int battleId);
    // Forgets what has been read from the save.
    static void unload();

    // Selects a battle and returns its row of the save. Null when the map does not have the battle.
    DBMyBattle::Pointer loadBattleData(int id);
    // The selected battle's place in the lists, 0 without one.
    int getBattleIndex() const;
    // The first open battle's place in the lists, -1 without one.
    int getRunningBattleIndex() const;

    // -- the current battle of a campaign is its first open one. Without `refresh`, the map that an earlier
    // search has found is returned again.

    // Null when a search finds every battle won.
    static Pointer getCurrentMapData(bool refresh);
    // The current map or, once the campaign is finished, the map of its last battle. Null for content without
    // battles.
    static Pointer getCurrentOrLastMapData();
    // Never null: a finished campaign stays at its last battle.
    static Pointer getMapDataForCampaign2(bool refresh);

    // Marks the battle as won and opens the next one, on the next map if need be, all in one write. Returns
    // the place of the newly opened battle on this map, -1 when the map is finished.
    static int writeWin(int mapId, int battleId);

    // -- progress in the first campaign

    static bool isFirstCampaignWon();
    // The number of the last battle won, as the latest search found it; -1 before the first win.
    static int getLastCompleteBattleNumber();
    // The battle before the current one; null when there is none, or no current one.
    static Pointer getLastCompleteMapData();
    // The first map that is open and not complete, 0 without one.
    static int getCurrentMapId();
    // Marks the campaign's first battles as won, and opens the next one.
    static void countAsWon(int campaign, int count);
    // Calls `countAsWon` for the first campaign, and sets the player's level to match.
    static void setCompleteMapDataToBattle(int count);

    // Whether the mine has come far enough for the first campaign, and for the second.
    static bool checkEnableLevel();
    static bool checkEnableLevelBattle3();

    // Replaces all opponents in the save by the enemies of the map's selected battle.
    static void loadOpponentFighter(const MapData& map);

    int mapId = 0;
    DBMapInfo::Pointer mapInfo;
    DBMyMap::Pointer myMap;
    DBBattleInfo::List battles; // in playing order
    DBMyBattle::List myBattles; // one for each of `battles`

    // The selected battle; the rows are null without one.
    int battleId = 0;
    DBBattleInfo::Pointer battleInfo;
    DBMyBattle::Pointer myBattle;
};
