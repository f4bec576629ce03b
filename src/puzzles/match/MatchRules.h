#pragma once

// The kinds of ore on a match board. Their numbers are the tags of the board's sprites.
enum class Ore { Diamond, Sapphire, Gold };

// In the order in which a target board shows them.
inline constexpr Ore kOres[] = {Ore::Gold, Ore::Sapphire, Ore::Diamond};

struct OreCounts {
    int gold = 0, sapphire = 0, diamond = 0;

    int& operator[](Ore ore) { return ore == Ore::Gold ? gold : ore == Ore::Sapphire ? sapphire : diamond; }
    int operator[](Ore ore) const { return OreCounts(*this)[ore]; }
    int total() const { return gold + sapphire + diamond; }
    OreCounts& operator+=(const OreCounts& more);
    friend bool operator==(const OreCounts&, const OreCounts&) = default;
};

// The levels that both match games go through, each game at its own pace.
namespace MatchRules {

inline constexpr int kLevels = 10;
inline constexpr int kLineLength = 3;

struct Level {
    int moves;
    OreCounts targets;

    // Of each kind, no more ores count than its target asks for.
    int score(const OreCounts& ores) const;
    bool isReachedBy(const OreCounts& ores) const { return score(ores) == targets.total(); }
};

// Levels count from 1, and the first follows the last.
const Level& level(int number);
int nextLevel(int number);

} // namespace MatchRules
