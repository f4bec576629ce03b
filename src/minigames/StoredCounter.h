#pragma once

#include <limits>

// A minigame's level or count in the settings.
struct StoredCounter {
    // Some games start their count again at this value. The counter itself does not.
    static constexpr int kRound = 10'000;

    const char* key;
    int fallback; // read when the stored value is missing or out of bounds
    int lowest = 0, highest = std::numeric_limits<int>::max() - 1;

    int read() const;
    // `write` and `writeWin` flush the settings. `writeWin` also counts a win for the hub.
    void write(int value) const;
    void writeWin(int value) const;
};
