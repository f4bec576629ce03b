#include "data/LostTables.h"

#include "core/SettingsKeys.h"
#include "data/DailyTaskData.h"
#include "data/Goal.h"
#include "data/MapData.h"
#include "data/records/DBUserInfo.h"
#include "engine/system/Log.h"
#include "engine/system/Settings.h"

#include <algorithm>

namespace {

// All tables that the game reads, except those without which a save can't be played. The save's large table
// "product_joint" needs no check: the game reads the rigs from another file.
constexpr const char* kTables[] = {
    "users",     "screens", "active_decor", "my_products_land",  "my_farm",      "my_map",
    "my_battle", "my_goal", "active_daily", "active_daily_task", "idle_my_game", "idle_my_manager",
};

constexpr char kAside[] = "_damaged_";

std::vector<std::string> damagedTables(const std::shared_ptr<Database>& save) {
    std::vector<std::string> tables(std::begin(kTables), std::end(kTables));
    std::erase_if(tables, [&](const std::string& table) { return save->isSound(table); });
    return tables;
}

std::string statementThatMakes(const std::string& table, const std::shared_ptr<Database>& save) {
    Query query(save, "SELECT sql FROM sqlite_master WHERE type='table' AND name=?");
    return query.bind(table).next() ? query.textAt(0) : "";
}

bool wasRenewed(const std::string& table) {
    return Database::of(&GameApplication::saveDatabase)->hasTable(table + kAside + "1");
}

// True even at a later start, if the run that renewed the table ended before settling it.
bool isUnsettled(const std::string& table) {
    return wasRenewed(table) &&
           !Query(Database::of(&GameApplication::saveDatabase), "SELECT * FROM " + table).next();
}

// The settings count the wins. The player's level may also show how many wins the first campaign has.
void settleBattles() {
    const auto& application = *GameApplication::sharedApplication();
    const int level = application.levelFromBattleProgress ? application.userInfo->level : 1;
    const Transaction together;
    MapData::countAsWon(MapData::kFirstCampaign,
                        std::max(Settings::getInt(SettingsKeys::kBattleId), level - 1));
    MapData::countAsWon(MapData::kSecondCampaign, Settings::getInt(SettingsKeys::kValorFrontBattleId));
}

void settleLevel() {
    const auto& application = *GameApplication::sharedApplication();
    const int earned = MapData::getLastCompleteBattleNumber() + 1;
    if (application.levelFromBattleProgress && application.userInfo->level < earned)
        application.userInfo->updateLevel(earned);
}

} // namespace

bool LostTables::isAnyDamaged(const std::shared_ptr<Database>& save) {
    return !damagedTables(save).empty();
}

void LostTables::renew(const std::shared_ptr<Database>& save) {
    const auto damaged = damagedTables(save);
    if (save->hasDiskFailed()) // the tables themselves may be sound
        return;
    for (const std::string& table : damaged) {
        int number = 1;
        while (save->hasTable(table + kAside + std::to_string(number)))
            ++number;
        const std::string aside = table + kAside + std::to_string(number);
        const std::string statement = statementThatMakes(table, save);
        Transaction together(save);
        save->change("ALTER TABLE " + table + " RENAME TO " + aside);
        save->change(statement);
        if (together.commit())
            Log::line("The save's table " + table + " is damaged and begins anew; it is kept as " + aside);
    }
}

void LostTables::settle() {
    if (isUnsettled("my_battle"))
        settleBattles();
    if (isUnsettled("my_goal"))
        Goal::sharedManager()->countAsPaid();
    if (isUnsettled("active_daily") || isUnsettled("active_daily_task"))
        DailyTaskData::countAsCollected();
    if (wasRenewed("users"))
        settleLevel();
}
