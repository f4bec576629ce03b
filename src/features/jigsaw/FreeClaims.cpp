#include "features/jigsaw/FreeClaims.h"

#include "core/Countdown.h"
#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "engine/system/Settings.h"

#include <algorithm>

namespace FreeClaims {

namespace {

constexpr std::int64_t kHour = 3600;
constexpr int kNoneLeft = -1;

struct State {
    int left;
    std::int64_t clock;

    bool operator==(const State&) const = default;
};

State stored() {
    return {std::clamp(Settings::getInt(kLeftKey, kMost), 0, kMost), Countdown::storedStart(kClockKey)};
}

void store(const State& state) {
    Settings::setInt(kLeftKey, state.left > 0 ? state.left : kNoneLeft);
    Settings::setInt(kClockKey, Numbers::sum(state.clock, 0));
}

// Each claim that has come back moves the clock on by an hour. When all three are back, the clock rests until
// the player takes one.
State current() {
    const std::int64_t now = GameApplication::getTime();
    State state = stored();
    if (state.clock == 0)
        return {state.left, state.left < kMost ? now : 0};
    const std::int64_t hours = now - state.clock > kHour ? (now - state.clock) / kHour : 0;
    if (state.left + hours >= kMost)
        return {kMost, state.clock};
    return {state.left + static_cast<int>(hours), state.clock + hours * kHour};
}

} // namespace

int getJigsawFreeClaimNumber() {
    return current().left;
}

int secondsToNextClaim() {
    return std::max(0, Numbers::sum(current().clock + kHour, -std::int64_t{GameApplication::getTime()}));
}

int getJigsawFreeClaimRemainingTime() {
    return getJigsawFreeClaimNumber() > 0 ? 0 : secondsToNextClaim();
}

std::string timeFormatter(int seconds) {
    const std::string hour = std::to_string(seconds / kHour), minute = std::to_string(seconds / 60 % 60),
                      second = std::to_string(seconds % 60);
    return "1 claim in " + (seconds >= kHour ? hour + ":" + minute + ":" + second
                            : seconds >= 60  ? minute + ":" + second
                                             : second + " s");
}

void refill() {
    if (const State state = current(); state != stored()) {
        store(state);
        Settings::flush();
    }
}

void takeOne() {
    const std::int64_t now = GameApplication::getTime();
    const State state = current();
    store({state.left - 1, now - state.clock > kHour ? now : state.clock});
}

void setKeys(int keys) {
    store({keys, stored().clock});
    Settings::flush();
}

} // namespace FreeClaims
