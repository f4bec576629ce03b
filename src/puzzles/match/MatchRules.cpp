#include "puzzles/match/MatchRules.h"

#include "engine/system/Log.h"

#include <algorithm>

OreCounts& OreCounts::operator+=(const OreCounts& more) {
    for (const Ore ore : kOres)
        (*this)[ore] += more[ore];
    return *this;
}

namespace MatchRules {

namespace {

// Moves; gold, sapphires, diamonds.
constexpr Level kTable[kLevels] = {
    {15, {3, 0, 0}},  {10, {3, 2, 0}}, {20, {0, 0, 5}}, {15, {3, 3, 3}}, {20, {5, 5, 5}},
    {17, {0, 0, 10}}, {20, {5, 5, 5}}, {15, {7, 3, 1}}, {20, {7, 5, 3}}, {30, {0, 0, 20}},
};

} // namespace

int Level::score(const OreCounts& ores) const {
    int sum = 0;
    for (const Ore ore : kOres)
        sum += std::min(ores[ore], targets[ore]);
    return sum;
}

const Level& level(int number) {
    ASSERT(number >= 1 && number <= kLevels, "the table has this level");
    return kTable[number - 1];
}

int nextLevel(int number) {
    return number % kLevels + 1;
}

} // namespace MatchRules
