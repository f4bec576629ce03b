#include "engine/tree/Clock.h"

#include <atomic>
#include <ctime>

namespace {

// Either where the clock stands or how far it runs ahead of the real time: one word, so that a reader on
// another thread never sees half a change.
struct Setting {
    std::int32_t isFixed;
    std::int32_t seconds;
};
std::atomic<Setting> setting{Setting{0, 0}};

} // namespace

namespace Clock {

std::int32_t now() {
    Setting current = setting;
    return static_cast<std::int32_t>(current.isFixed ? current.seconds
                                                     : std::time(nullptr) + current.seconds);
}

void fix(std::int32_t seconds) {
    setting = Setting{1, seconds};
}

void advance(std::int32_t seconds) {
    Setting current = setting;
    while (!setting.compare_exchange_weak(current, Setting{current.isFixed, current.seconds + seconds})) {
    }
}

void release() {
    setting = Setting{0, 0};
}

} // namespace Clock
