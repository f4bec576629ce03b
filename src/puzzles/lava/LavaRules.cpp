#include "puzzles/lava/LavaRules.h"

#include <cmath>

namespace {

constexpr float kSafeHalfWidth = 180;

const std::vector<Vec2> kPairs[LavaRules::kLevels] = {
    {{-125, 425}},
    {{-120, 725}, {135, 375}},
    {{-70, 825}, {125, 525}, {-105, 275}},
    {{-70, 905}, {115, 675}, {-105, 445}, {115, 225}},
    {{0, 905}, {155, 675}, {-155, 675}, {75, 445}, {-120, 225}},
};

} // namespace

const std::vector<Vec2>& LavaRules::pairsOf(int level) {
    return kPairs[level - 1];
}

int LavaRules::nextLevel(int level) {
    return level % kLevels + 1;
}

Outcome LavaRules::outcome(const std::vector<Vec2>& coins) {
    for (const Vec2 coin : coins)
        if (coin.y <= 0)
            return std::abs(coin.x) < kSafeHalfWidth ? Outcome::Won : Outcome::Lost;
    return Outcome::Open;
}
