#pragma once

#include <limits>

// A minigame's level or count in the settings.
struct StoredCounter {
    // Counts of wins start again when they reach this value.
    static constexpr int kRound = 10'000;

    const char* key;
    int fallback; // also for a stored value outside the two bounds
    int lowest = 0, highest = std::numeric_limits<int>::max() - 1;

    int read() const;
    // Both flush the settings. `writeWin` also counts a win for the hub, in the same flush.
    void write(int value) const;
    void writeWin(int value) const;
};
