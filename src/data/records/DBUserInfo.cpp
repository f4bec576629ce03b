#include "data/records/DBUserInfo.h"

#include "core/Numbers.h"

#include <algorithm>

namespace {

// A row of the content's table `levels`.
struct Level {
    int id = 0, experience = 0, coins = 0, bucks = 0;
};

// The highest level for which `column` is at most `limit`; all 0 when there is none.
Level highestLevel(const std::string& column, int limit) {
    Query query(Database::of(&GameApplication::contentDatabase),
                "SELECT * FROM levels WHERE " + column + "<=? ORDER BY levelid DESC LIMIT 1");
    if (!query.bind(limit).next())
        return {};
    return {query.intAt(0), query.intAt(1), query.intAt(2), query.intAt(3)};
}

} // namespace

const Table<DBUserInfo>& DBUserInfo::table() {
    using Row = DBUserInfo;
    static const Table<Row> table(&GameApplication::saveDatabase, "users",
                                  {{"uid", &Row::uid},
                                   {"UDID", &Row::udid, "NoDeviceId"},
                                   {"coins", &Row::coins},
                                   {"bucks", &Row::bucks},
                                   {"experience", &Row::experience},
                                   {"active_screenid", &Row::activeScreenId},
                                   {"level", &Row::level},
                                   {"last_visited", &Row::lastVisited}});
    return table;
}

bool DBUserInfo::loadUserInfo() {
    auto* application = GameApplication::sharedApplication();
    if (const List players = list(); !players.empty()) {
        const auto& player = application->userInfo = players.back();
        // The save may no longer have the screen that the player was on.
        const int last = std::max(static_cast<int>(application->screenList.size()) - 1, 0);
        application->currentScreenIndex = std::clamp(player->activeScreenId - 1, 0, last);
        player->lastVisited = GameApplication::getTime();
        player->updateDatabase();
        return true;
    }
    auto player = create();
    player->udid = "deviceUDID";
    player->coins = 1800;
    player->bucks = 24;
    player->activeScreenId = 1;
    player->level = 1;
    player->lastVisited = GameApplication::getTime();
    player->insertIntoDatabase();
    application->userInfo = player;
    return false;
}

bool DBUserInfo::updateDatabase() {
    const bool isWritten = Record::updateDatabase();
    if (!GameApplication::sharedApplication()->levelFromBattleProgress)
        if (const int earned = highestLevel("experience", experience).id; earned > level)
            updateLevel(earned);
    return isWritten;
}

void DBUserInfo::updateLevel(int newLevel) {
    const Level reward = highestLevel("levelid", newLevel);
    level = newLevel;
    coins = Numbers::sum(coins, reward.coins);
    bucks = Numbers::sum(bucks, reward.bucks);
    updateDatabase();
}

int DBUserInfo::experienceNeededForNextLevel(int level) {
    const auto threshold = [](int id) {
        const Level found = highestLevel("levelid", id);
        return found.id == id ? found.experience : 0;
    };
    return std::max(threshold(level + 1) - threshold(level), 1);
}
