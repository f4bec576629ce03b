#pragma once

#include "engine/tree/Geometry.h"
#include "puzzles/Outcome.h"

#include <vector>

// The layouts and the result of `LavaRescue`, in design points from the middle of the lava.
namespace LavaRules {

inline constexpr int kLevels = 5;

// The hinges of a level's pairs of levers. The gold lies in the first pair.
const std::vector<Vec2>& pairsOf(int level);
int nextLevel(int level);
// The first coin of the list that has come down decides: won beside the creature, lost in the lava.
Outcome outcome(const std::vector<Vec2>& coins);

} // namespace LavaRules
