#include "upgrades/boosts/BoostRules.h"

#include "core/GameApplication.h"
#include "core/SettingsKeys.h"
#include "core/TagManager.h"
#include "engine/system/Settings.h"
#include "upgrades/rewards/CashRules.h"

#include <algorithm>

namespace BoostRules {

namespace {

using SettingsKeys::kBoostStartTime;
using SettingsKeys::kBoostTotalTime;

constexpr char kHundredfoldStartKey[] = "Boost100StartTime";
constexpr char kLumpSumKey[] = "claimed100x";
constexpr char kWaiting[] = "notClaimed", kClaimed[] = "claimed";

void storeDoubling(std::int32_t start, int seconds) {
    Settings::setInt(kBoostStartTime, start);
    Settings::setInt(kBoostTotalTime, seconds);
    Settings::flush();
}

} // namespace

Countdown doubling() {
    const Countdown countdown = Countdown::stored(kBoostStartTime, Settings::getInt(kBoostTotalTime));
    if (!countdown.isRunning())
        endDoubling();
    return countdown;
}

void addVideo() {
    if (doubling().isRunning())
        storeDoubling(Settings::getInt(kBoostStartTime),
                      std::min(Settings::getInt(kBoostTotalTime), kMostSeconds - kSecondsPerVideo) +
                          kSecondsPerVideo);
    else
        storeDoubling(GameApplication::getTime(), kSecondsPerVideo);
}

void endDoubling() {
    if (Settings::getInt(kBoostStartTime) != 0 || Settings::getInt(kBoostTotalTime) != 0)
        storeDoubling(0, 0);
}

BigNumber hundredfold(const BigNumber& income, int seconds) {
    return CashRules::times(income, std::int64_t{TagManager::getBoost100Value()} * seconds);
}

Countdown storedHundredfold() {
    return Countdown::stored(kHundredfoldStartKey, kHundredfoldSeconds);
}

void startHundredfold() {
    if (TagManager::getIsBoost100xCollectEnabled() == 1)
        Settings::setText(kLumpSumKey, kWaiting);
    Countdown::begin(kHundredfoldStartKey, kHundredfoldSeconds); // flushes both settings
}

bool isLumpSumWaiting() {
    return Settings::getText(kLumpSumKey) == kWaiting;
}

void setLumpSumWaiting(bool isWaiting) {
    if (isWaiting == isLumpSumWaiting())
        return;
    Settings::setText(kLumpSumKey, isWaiting ? kWaiting : kClaimed);
    Settings::flush();
}

} // namespace BoostRules
