#include "data/MapData.h"

#include "core/Numbers.h"
#include "core/TagManager.h"
#include "data/IdleItemData.h"
#include "data/Lists.h"
#include "data/ProductData.h"
#include "data/WinUpdate.h"
#include "data/records/DBMyFighter.h"
#include "data/records/DBProductInfo.h"
#include "data/records/DBUserInfo.h"

#include <algorithm>
#include <map>

namespace {

// This creature fights in the second campaign in place of one that the content does not have.
constexpr int kSubstituteOpponent = 2808;

// The maps that have been loaded. All later copies of a map share its rows of the save.
std::map<int, MapData> mapDataCache;
MapData::Pointer currentCampaignMap, currentCampaign2Map;
int lastCompleteBattleId = -1;

// Reads the map's rows of the save and writes those that are missing. False when the save did not take them.
bool loadSavedRows(MapData& map) {
    Transaction together;
    map.myMap = DBMyMap::createFor(map.mapId);
    if (map.myMap->myMapId == 0) {
        map.myMap->mapId = map.mapId;
        map.myMap->isUnlock = 1;
        map.myMap->insertIntoDatabase();
    }
    for (const auto& battle : map.battles)
        map.myBattles.push_back(DBMyBattle::createOrInsert(battle->battleId));
    // The first battle that isn't won has to be open, even if no win has opened it.
    const auto next = std::ranges::find(map.myBattles, 0, &DBMyBattle::isClaim);
    if (next != map.myBattles.end() && (*next)->isUnlock == 0) {
        DBMyBattle& battle = **next;
        battle.isUnlock = 1;
        battle.lastTimeCollect = MapData::getCurrentMapId() == map.mapId ? GameApplication::getTime() : 0;
        battle.updateDatabase();
    }
    return together.commit();
}

int placeOfSelected(const MapData& map) {
    return placeWhere(map.battles,
                      [&](const DBBattleInfo& battle) { return battle.battleId == map.battleId; });
}

// The maps that a campaign is played on. A map without battles is never loaded: it would stay open for ever.
std::vector<int> playedMaps(int campaign) {
    std::vector<int> ids;
    for (const auto& map : DBMapInfo::getAllMapInfo(campaign))
        if (std::ranges::count(DBBattleInfo::all(), map->mapId, &DBBattleInfo::mapId) > 0)
            ids.push_back(map->mapId);
    return ids;
}

// What a search finds: maps with a battle selected, or null.
struct Search {
    MapData::Pointer current;
    MapData::Pointer lastPassed;
};

// Loads the maps one by one and stops at the one with the current battle, since loading a map unlocks it.
Search search(int campaign) {
    Search found;
    for (int mapId : playedMaps(campaign)) {
        const auto map = MapData::create(mapId);
        const int open = map->getRunningBattleIndex();
        if (const int passed = open < 0 ? std::ssize(map->battles) : open; passed > 0)
            found.lastPassed = MapData::create(mapId, map->battles[passed - 1]->battleId);
        if (open >= 0) {
            map->loadBattleData(map->battles[open]->battleId);
            found.current = map;
            break;
        }
    }
    return found;
}

void markBattle(DBMyBattle& battle, bool isWon) {
    battle.isUnlock = 1;
    battle.isClaim = isWon;
    battle.lastTimeCollect = GameApplication::getTime();
    battle.updateDatabase();
}

void finishMap(const MapData& map) {
    map.myMap->isUnlock = map.myMap->isClaim = 1;
    map.myMap->updateDatabase();
}

// For developers, who may fight a map's last battle first.
void markAllBattlesWon(const MapData& map) {
    for (const auto& battle : map.myBattles)
        if (battle != map.myBattle)
            markBattle(*battle, true);
}

// `enemies` is "creature,level;creature,level". The first campaign has wave 0 only.
void createOpponents(const std::string& enemies, int battleId, int wave) {
    auto entries = GameApplication::componentsSeparatedByString(enemies, ";");
    // Entries that can't be read count towards the limit too.
    entries.resize(std::min<std::size_t>(entries.size(), TagManager::maxFighterInTeam(1)));
    for (const std::string& entry : entries)
        for (auto [productId, level, hasMore] : readResourceList(entry)) {
            if (wave > 0 && DBProductInfo::getProductInfo(productId)->productId == 0)
                productId = kSubstituteOpponent;
            if (!hasMore)
                ProductData::createOpponentFighterInDatabase(productId, level, battleId, wave);
        }
}

} // namespace

MapData::Pointer MapData::create(int mapId) {
    WinUpdate::finish();
    auto map = std::make_shared<MapData>();
    map->mapId = mapId;
    map->mapInfo = DBMapInfo::getMapInfo(mapId);
    if (map->mapInfo->mapId == 0) { // a map that the content lacks gets no rows in the save
        map->myMap = DBMyMap::missing();
        return map;
    }
    map->battles = DBBattleInfo::getAllBattleInfo(mapId);
    if (const auto loaded = mapDataCache.find(mapId); loaded != mapDataCache.end()) {
        map->myMap = loaded->second.myMap;
        map->myBattles = loaded->second.myBattles;
    } else if (loadSavedRows(*map)) {
        mapDataCache.emplace(mapId, *map);
    }
    return map;
}

MapData::Pointer MapData::create(int mapId, int battleId) {
    auto map = create(mapId);
    map->loadBattleData(battleId);
    return map;
}

void MapData::unload() {
    WinUpdate::finish();
    mapDataCache.clear();
    currentCampaignMap = currentCampaign2Map = nullptr;
    lastCompleteBattleId = -1;
}

DBMyBattle::Pointer MapData::loadBattleData(int id) {
    battleId = id;
    battleInfo = entryAt(battles, placeOfSelected(*this));
    return myBattle = entryAt(myBattles, placeOfSelected(*this));
}

int MapData::getBattleIndex() const {
    return std::max(placeOfSelected(*this), 0);
}

int MapData::getRunningBattleIndex() const {
    return placeWhere(myBattles, [](const DBMyBattle& battle) { return battle.isOpen(); });
}

MapData::Pointer MapData::getCurrentMapData(bool refresh) {
    WinUpdate::finish();
    if (currentCampaignMap && !refresh)
        return currentCampaignMap;
    const Search found = search(kFirstCampaign);
    if (found.lastPassed)
        lastCompleteBattleId = found.lastPassed->battleId;
    if (found.current)
        currentCampaignMap = found.current;
    return found.current;
}

MapData::Pointer MapData::getCurrentOrLastMapData() {
    const auto current = getCurrentMapData(false);
    return current ? current : search(kFirstCampaign).lastPassed;
}

MapData::Pointer MapData::getMapDataForCampaign2(bool refresh) {
    WinUpdate::finish();
    if (currentCampaign2Map && !refresh)
        return currentCampaign2Map;
    const Search found = search(kSecondCampaign);
    currentCampaign2Map = found.current ? found.current : found.lastPassed;
    if (!currentCampaign2Map) // content without a second campaign
        currentCampaign2Map = create(1, 1);
    return currentCampaign2Map;
}

int MapData::writeWin(int mapId, int battleId) {
    const Transaction together;
    const auto map = create(mapId, battleId);
    if (!map->myBattle)
        return -1;
    map->myBattle->isClaim = 1;
    map->myBattle->updateDatabase();
    if (GameApplication::isTolvey() && map->myBattle == map->myBattles.back())
        markAllBattlesWon(*map);

    const int next =
        placeWhere(map->myBattles, [](const DBMyBattle& battle) { return battle.isUnlock == 0; });
    if (next >= 0)
        markBattle(*map->myBattles[next], map->myBattles[next]->isClaim);
    else
        finishMap(*map);

    // The search loads the next map, which opens its first battle.
    const int campaign = map->mapInfo->campaign;
    campaign == kSecondCampaign ? getMapDataForCampaign2(true) : getCurrentMapData(true);
    if (const auto closed = next < 0 ? DBMyMap::getNextUnlockMyMap(campaign) : nullptr)
        create(closed->mapId);
    return next;
}

bool MapData::isFirstCampaignWon() {
    return !search(kFirstCampaign).current;
}

int MapData::getLastCompleteBattleNumber() {
    getCurrentMapData(false);
    return lastCompleteBattleId;
}

MapData::Pointer MapData::getLastCompleteMapData() {
    const auto [current, lastPassed] = search(kFirstCampaign);
    if (!current || !lastPassed)
        return nullptr;
    // Null also when a map without battles lies between the two.
    const auto maps = DBMapInfo::getAllMapInfo(kFirstCampaign);
    const auto place = [&](int id) {
        return placeWhere(maps, [=](const auto& map) { return map.mapId == id; });
    };
    return place(current->mapId) - place(lastPassed->mapId) <= 1 ? lastPassed : nullptr;
}

int MapData::getCurrentMapId() {
    WinUpdate::finish();
    for (const auto& map : DBMapInfo::getAllMapInfo(kFirstCampaign))
        if (const auto row = DBMyMap::createFor(map->mapId); row->isUnlock == 1 && row->isClaim == 0)
            return map->mapId;
    return 0;
}

void MapData::countAsWon(int campaign, int count) {
    const Transaction together;
    for (int mapId : playedMaps(campaign)) {
        if (count < 1)
            return;
        const auto map = create(mapId);
        for (const auto& battle : map->myBattles) {
            const bool isWon = count-- > 0;
            markBattle(*battle, isWon);
            if (!isWon)
                return;
        }
        finishMap(*map);
    }
}

void MapData::setCompleteMapDataToBattle(int count) {
    const Transaction together;
    countAsWon(kFirstCampaign, count);
    getCurrentMapData(true);

    const auto* application = GameApplication::sharedApplication();
    DBUserInfo& player = *application->userInfo;
    if (application->levelFromBattleProgress) {
        player.updateLevel(count < 1 ? 1 : std::max(Numbers::sum(lastCompleteBattleId, 1), 1));
        return;
    }
    Query level(application->contentDatabase, "SELECT experience FROM levels WHERE levelid=?");
    if (level.bind(Numbers::sum(count, 1)).next())
        player.experience = Numbers::sum(player.experience, level.intAt(0));
    player.updateDatabase();
}

bool MapData::checkEnableLevel() {
    return IdleItemData::checkEnableLevel(TagManager::getFightEnableLevel());
}

bool MapData::checkEnableLevelBattle3() {
    return IdleItemData::checkEnableLevel(TagManager::getFight3EnableLevel());
}

void MapData::loadOpponentFighter(const MapData& map) {
    const Transaction together;
    DBMyFighter::deleteOpponentDatabase();
    if (!map.battleInfo)
        return;
    if (map.mapInfo->campaign != kSecondCampaign)
        return createOpponents(map.battleInfo->enemies, map.battleId, 0);
    int wave = 0;
    for (const auto& enemies : GameApplication::componentsSeparatedByString(map.battleInfo->waves, "_"))
        createOpponents(enemies, map.battleId, ++wave);
}
