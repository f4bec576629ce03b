#include "engine/tree/Clock.h"

#include <algorithm>
#include <atomic>
#include <ctime>

namespace {

// Either the time at which the clock stands, or how far it runs ahead of the real time. In one atomic value,
// so that a reader on another thread never sees half a change.
struct Setting {
    std::int32_t isFixed;
    std::int32_t seconds;
};
std::atomic<Setting> setting{Setting{0, 0}};

std::int32_t limited(std::int64_t seconds) {
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(seconds, INT32_MIN, INT32_MAX));
}

} // namespace

namespace Clock {

std::int32_t now() {
    Setting current = setting;
    return limited(std::int64_t{current.seconds} + (current.isFixed ? 0 : std::time(nullptr)));
}

void fix(std::int64_t seconds) {
    setting = Setting{1, limited(seconds)};
}

void advance(std::int32_t seconds) {
    Setting current = setting;
    while (!setting.compare_exchange_weak(
        current, Setting{current.isFixed, limited(std::int64_t{current.seconds} + seconds)})) {
    }
}

void release() {
    setting = Setting{0, 0};
}

} // namespace Clock
