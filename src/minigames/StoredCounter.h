#pragma once

#include <limits>

// A minigame's level or count in the settings.
struct StoredCounter {
    // Counts of wins start again when they reach this value.
    static constexpr int kRound = 10'000;

    const char* key;
    int fallback; // read when the stored value is missing or out of bounds
    int lowest = 0, highest = std::numeric_limits<int>::max() - 1;

    int read() const;
    // `write` and `writeWin` flush the settings. `writeWin` also counts a win for the hub.
    void write(int value) const;
    void writeWin(int value) const;
};
