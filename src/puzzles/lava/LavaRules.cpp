#include "puzzles/lava/LavaRules.h"

#include <cmath>

namespace {

constexpr float kSafeHalfWidth = 180;

const std::vector<Vec2> kPairs[LavaRules::kLevels] = {
    {{-125, 385}},
    {{-120, 685}, {135, 335}},
    {{-70, 785}, {125, 485}, {-105, 235}},
    {{-70, 865}, {115, 635}, {-105, 405}, {115, 210}},
    {{0, 865}, {155, 635}, {-155, 635}, {75, 405}, {-120, 210}},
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
