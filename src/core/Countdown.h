#pragma once

#include <cstdint>
#include <string>

// A wait that the player watches, second by second, and that agrees with the phone's clock. Its owner calls
// `tick` from `Node::eachSecond`; timers stand still in the background, and the next tick makes up for that.
// The countdown shows 0 for its last second, and the next tick ends it.
class Countdown {
public:
    Countdown() = default; // over
    // `start` is in epoch seconds; a start in the future counts as now. Without time left, the countdown is
    // over.
    Countdown(std::int32_t start, int seconds);
    // The start that the settings hold under this key, 0 without one. A start in the future, left by a clock
    // that was set back, is stored as now.
    static std::int32_t storedStart(const std::string& startKey);
    // A countdown from the stored start; over without one.
    static Countdown stored(const std::string& startKey, int seconds);
    // Begins now: stores the current time as the start and flushes the settings.
    static Countdown begin(const std::string& startKey, int seconds);

    // One second less, or what the phone's clock leaves, whichever is smaller.
    void tick();
    bool isRunning() const { return secondsLeft >= 0; }
    int left() const { return isRunning() ? secondsLeft : 0; }

private:
    static constexpr int kOver = -1;

    std::int64_t end = 0; // epoch seconds
    int secondsLeft = kOver;
};
