#pragma once

#include "engine/tree/Geometry.h"

#include <vector>

// The rules of the five power fights, without nodes: beat whoever has a smaller number than you, and add it
// to yours. Lengths are points of a game's field.
namespace PowerRules {

constexpr bool beats(int power, int enemy) {
    return enemy < power;
}
constexpr bool isAdult(int power) {
    return power > 10;
}
constexpr bool isWorthABurst(int power) {
    return power >= 10;
}
// What the number shows next while it runs down after a loss.
int countDown(int shown, int power);

// -- the pillars: a pyramid, filled from its lower left end

inline constexpr Size kPillarStep{216 * 0.7f, 287 * 0.7f / 2};

struct Pillar {
    Vec2 place; // from the middle of the pyramid's foot
    int row;    // from 0, the lowest
    bool isPlayers;
};
// The pillars in the order in which the enemies take them; the boss has the last.
std::vector<Pillar> pyramid(int enemyCount);

// -- the rescue: columns that get taller from left to right

struct Slot {
    Vec2 place; // from the middle of the scene's left edge
    int column; // from 0, the player's
};
// The player's slot is the first, the cage's the last.
std::vector<Slot> columns(int enemyCount);

// -- the floating tower

inline constexpr int kIslandCount = 10;
// Which islands carry an enemy: the topmost, which is the last, and six others drawn at random.
std::vector<bool> drawOccupiedIslands();

} // namespace PowerRules
