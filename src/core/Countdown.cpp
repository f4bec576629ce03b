#include "core/Countdown.h"

#include "engine/system/Settings.h"
#include "engine/tree/Clock.h"

#include <algorithm>

Countdown::Countdown(std::int32_t start, int seconds) {
    const std::int64_t now = Clock::now();
    end = std::min<std::int64_t>(start, now) + seconds;
    if (end > now)
        secondsLeft = static_cast<int>(end - now);
}

Countdown Countdown::stored(const std::string& startKey, int seconds) {
    const std::int32_t start = Settings::getInt(startKey);
    if (start <= 0)
        return {};
    return start > Clock::now() ? begin(startKey, seconds) : Countdown(start, seconds);
}

Countdown Countdown::begin(const std::string& startKey, int seconds) {
    const std::int32_t now = Clock::now();
    Settings::setInt(startKey, now);
    Settings::flush();
    return {now, seconds};
}

void Countdown::tick() {
    if (isRunning())
        secondsLeft = static_cast<int>(std::clamp<std::int64_t>(end - Clock::now(), kOver, secondsLeft - 1));
}
