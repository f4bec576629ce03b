#pragma once

#include "engine/tree/Geometry.h"

#include <vector>

// The levels of `BridgeCross` and what makes a bridge hold.

// Slots are of the first six types. The player gets planks and the two braces.
enum class BrickType {
    Plank,
    BondedPlank, // with a bond at both ends
    LeftPlank,   // with a bond at its left end
    RightPlank,
    LeftBraceSlot,
    RightBraceSlot,
    LeftBrace,
    RightBrace,
};

// One of the buttons that hand out bricks.
struct Btn {
    BrickType brickType;
    int amount;
};

// How a bond of a brick is shown.
struct Bond {
    bool isShown = true;
    float rotation = 0;
};

struct BridgeSlot {
    enum Role { kRequired, kDecoy, kFixed }; // a fixed brick is there from the start and never falls

    BrickType type;
    Vec2 at;
    Role role = kRequired;
    Bond firstBond = {}, secondBond = {};
    int z = 1;
};

// Lengths count from the middle of the gap, at the height of the path.
struct BridgeCrossGameLevel {
    std::vector<Btn> btnInfo;
    float bankX;
    std::vector<Vec2> piers;
    // Where drop areas overlap, the earlier slot takes the brick.
    std::vector<BridgeSlot> slots;
    bool hasPlan = false;

    // `level` counts from 0; after the fifth level the first comes again.
    static const BridgeCrossGameLevel& of(int level);
};

namespace BridgeRules {

enum class Crossing { Holds, TipsOver, Collapses };

// Whether a brick of one type fits a slot of the other type; their order does not matter.
bool checkPatternType(BrickType a, BrickType b);
// `filled` has an entry for each of the level's slots. Three planks without their braces carry the creature
// only as far as the middle.
Crossing crossing(const BridgeCrossGameLevel& level, const std::vector<bool>& filled);

} // namespace BridgeRules
