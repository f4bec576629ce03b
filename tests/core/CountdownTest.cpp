/*
 * Checks a countdown that has to survive pauses of the game and changes of the device's clock. The
 * tests fix the shared Clock, move it by hand and compare the seconds left, first for a running
 * Countdown and then for one whose start is kept in Settings.
 */
#include "core/Countdown.h"

#include "engine/system/Settings.h"
#include "engine/tree/Clock.h"

#include <gtest/gtest.h>

namespace {

constexpr int kNow = 1'700'000'000;
// Differs from 0, because a countdown with 0 left still runs for one more tick.
constexpr int kOver = -1;

int shown(const Countdown& countdown) {
    return countdown.isRunning() ? countdown.left() : kOver;
}

TEST(Countdown, EachTickTakesTheSmallerOfCountAndClock) {
    // After steps of 1 and 60 seconds, counting would give 98 but the clock 39, so 39 is shown.
    const struct {
        const char* what;
        int startedAgo;
        std::vector<int> clockSteps; // before each tick
        std::vector<int> shown;      // at first, and after each tick
    } cases[] = {
        {"shows 0 for its last second", 98, {1, 1, 1, 1}, {2, 1, 0, kOver, kOver}},
        {"over when nothing is left", 100, {}, {kOver}},
        {"a while in the background", 0, {1, 60, 1}, {100, 99, 39, 38}},
        {"hours in the background", 0, {18000}, {100, kOver}},
        {"the clock is set back", 0, {-5000, 1}, {100, 99, 98}},
        {"a start in the future", -5000, {1}, {100, 99}},
    };
    for (const auto& c : cases) {
        Clock::fix(kNow);
        Countdown countdown(kNow - c.startedAgo, 100);
        std::vector<int> seen{shown(countdown)};
        for (const int step : c.clockSteps) {
            Clock::advance(step);
            countdown.tick();
            seen.push_back(shown(countdown));
        }
        EXPECT_EQ(seen, c.shown) << c.what;
    }
}

TEST(Countdown, AStoredStartInTheFutureBecomesNow) {
    Clock::fix(kNow);
    EXPECT_FALSE(Countdown::stored("start", 90).isRunning());
    Settings::setInt("start", kNow + 86400);
    EXPECT_EQ(Countdown::stored("start", 90).left(), 90);
    // Were the corrected start not written back, 90 would be left again.
    Clock::advance(30);
    EXPECT_EQ(Countdown::stored("start", 90).left(), 60);
}

} // namespace
