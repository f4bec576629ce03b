// Stored counters of the reported progress, and the developers' switches.
#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "core/SettingsKeys.h"
#include "engine/system/Settings.h"

namespace {

struct Counter {
    std::string key; // empty: not stored
    int first;
};

Counter battleCounter(int key) {
    constexpr int kShaftUnlocks = 1000000, kCreaturePurchases = 0;
    if (key == kShaftUnlocks)
        return {"BattleIdUnlockCell", 501};
    if (key == kCreaturePurchases)
        return {"BattleId", 1};
    return {"BattleId_" + std::to_string(key), Numbers::sum(Numbers::product(key, 1000), 1)};
}

Counter activityCounter(int type, int key) {
    switch (type) {
    case 1:
        return {"ProductUpdate_" + std::to_string(key), 1};
    case 2:
        return {"MineCartTap", 1};
    case 3:
        return {"DerudiTap", 1};
    case 4:
        return {"ElevatorTap", 1};
    default:
        return {"", 1};
    }
}

int read(const Counter& counter) {
    return counter.key.empty() ? counter.first : Settings::getInt(counter.key, counter.first);
}

void advance(const Counter& counter) {
    if (!counter.key.empty())
        Settings::setInt(counter.key, Numbers::sum(read(counter), 1));
}

bool isProfile(const std::string& code) {
    return GameApplication::capitalizeWord(Settings::getText(SettingsKeys::kProfileName)) ==
           GameApplication::capitalizeWord(code);
}

} // namespace

int GameApplication::getBattleId(int key) {
    return read(battleCounter(key));
}
void GameApplication::updateBattleId(int key) {
    advance(battleCounter(key));
}
int GameApplication::getActivityId(int type, int key) {
    return read(activityCounter(type, key));
}
void GameApplication::updateActivityId(int type, int key) {
    advance(activityCounter(type, key));
}

bool GameApplication::isTolvey() {
    return isProfile("tolvey");
}
bool GameApplication::isTestMode() {
    return isProfile("ypqobi-jlfw");
}
bool GameApplication::isFernlop() {
    return isProfile("fernlop");
}

std::string GameApplication::getUserDomain() {
    const int variant = Settings::getInt(SettingsKeys::kUserDomainId);
    return variant == 1 || variant == 3 ? "A" : "B";
}
