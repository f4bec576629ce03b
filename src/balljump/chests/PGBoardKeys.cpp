#include "balljump/chests/PGBoardKeys.h"

#include "core/Countdown.h"
#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "engine/system/Settings.h"
#include "ui/CountdownButton.h"

#include <algorithm>

namespace {

constexpr char kCountKey[] = "puzzleGameUnlockedKeysAmount";
constexpr char kTimeKey[] = "PGBoardFreeKeyTime"; // when the wait for the free key began; 0: never set

constexpr int kPeriod = PGBoardKeys::kFreeKeySeconds;

struct Keys {
    int count;
    int waited; // seconds towards the next key
};

// A count of 0 or less rises by one in each period, but never beyond one key, however long the player waits.
Keys keysAt(int now) {
    const int count = PGBoardKeys::getUnlockedKeysAmount(), since = Countdown::storedStart(kTimeKey);
    if (count > 0 || since == 0)
        return {count, 0};
    const int waited = std::max(Numbers::sum(now, -std::int64_t{since}), 0);
    const int risen = count + waited / kPeriod;
    return risen > 0 ? Keys{1, 0} : Keys{risen, waited % kPeriod};
}

int secondsLeft(const Keys& keys) {
    return keys.count > 0 ? 0 : kPeriod - keys.waited;
}

void store(int count, int since) {
    Settings::setInt(kCountKey, count);
    Settings::setInt(kTimeKey, since);
    Settings::flush();
}

} // namespace

int PGBoardKeys::getUnlockedKeysAmount() {
    return Settings::getInt(kCountKey, kMostKeys);
}

void PGBoardKeys::setUnlockedKeysAmount(int count) {
    Settings::setInt(kCountKey, count);
    Settings::flush();
}

void PGBoardKeys::addUnlockedKeysAmount(int count) {
    setUnlockedKeysAmount(std::min(Numbers::sum(getUnlockedKeysAmount(), count), kMostKeys));
}

bool PGBoardKeys::isUnlockedKeysFulled() {
    return getUnlockedKeysAmount() == kMostKeys;
}

void PGBoardKeys::topUpKeys() {
    if (getUnlockedKeysAmount() < kMostKeys)
        setUnlockedKeysAmount(kMostKeys);
}

void PGBoardKeys::useKey() {
    store(std::min(Numbers::sum(getUnlockedKeysAmount(), -1), kMostKeys), GameApplication::getTime());
}

void PGBoardKeys::refillKeys() {
    store(std::min(getUnlockedKeysAmount(), 0) + kMostKeys, GameApplication::getTime());
}

void PGBoardKeys::restartFreeKeyTime() {
    store(getUnlockedKeysAmount(), GameApplication::getTime());
}

int PGBoardKeys::grantFreeKey() {
    const int now = GameApplication::getTime();
    const Keys keys = keysAt(now);
    // The board asks every second, and mostly nothing has changed.
    if (keys.count != getUnlockedKeysAmount() || now - keys.waited != Settings::getInt(kTimeKey))
        store(keys.count, now - keys.waited);
    return secondsLeft(keys);
}

int PGBoardKeys::getPGBoardFreeKeyRemainingTime() {
    return secondsLeft(keysAt(GameApplication::getTime()));
}

std::string PGBoardKeys::timeFormatter(int seconds) {
    return "1 key in " + CountdownButton::shortClock(seconds) + "s";
}
