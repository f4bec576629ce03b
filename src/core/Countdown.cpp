#include "core/Countdown.h"

#include "engine/system/Settings.h"
#include "engine/tree/Clock.h"

#include <algorithm>

namespace {

std::int32_t storeNow(const std::string& startKey) {
    const std::int32_t now = Clock::now();
    Settings::setInt(startKey, now);
    Settings::flush();
    return now;
}

} // namespace

Countdown::Countdown(std::int32_t start, int seconds) {
    const std::int64_t now = Clock::now();
    end = std::min<std::int64_t>(start, now) + seconds;
    if (end > now)
        secondsLeft = static_cast<int>(end - now);
}

std::int32_t Countdown::storedStart(const std::string& startKey) {
    const std::int32_t start = Settings::getInt(startKey);
    return start > Clock::now() ? storeNow(startKey) : start;
}

Countdown Countdown::stored(const std::string& startKey, int seconds) {
    const std::int32_t start = storedStart(startKey);
    return start > 0 ? Countdown(start, seconds) : Countdown();
}

Countdown Countdown::begin(const std::string& startKey, int seconds) {
    return {storeNow(startKey), seconds};
}

void Countdown::tick() {
    if (isRunning())
        secondsLeft = static_cast<int>(std::clamp<std::int64_t>(end - Clock::now(), kOver, secondsLeft - 1));
}
