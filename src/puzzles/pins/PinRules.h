#pragma once

#include "puzzles/Outcome.h"

#include <array>

// The pin levels are decided by which pins are out after a pull; what falls only shows the outcome.
namespace PinRules {

inline constexpr int kLevels = 5;

using Pulled = std::array<bool, 3>; // by the pin's index

// One counter leads through the five levels and the special game, round and round.
bool isSpecialGameDue(int counter);
int levelOf(int counter);

// Whether another pin is in the way of this one.
bool isBlocked(int level, int pin, const Pulled& pulled);
bool dropsRocksOnCreature(int level, const Pulled& pulled);
Outcome outcome(int level, const Pulled& pulled);

} // namespace PinRules
