#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"
#include "puzzles/bridge/BridgeRules.h"

#include <vector>

class PatternBrick;

// The gorge of one level with its banks, piers and slots. Its origin is the middle of the gap, at the height
// of the path. Points are given in its parent's coordinates.
class PatternBridge : public Node {
public:
    // `toCorner` leads from the origin to the window's lower left corner: banks and river reach this far.
    static std::shared_ptr<PatternBridge> create(int level, Vec2 toCorner) {
        return makeNode<PatternBridge>(level, toCorner);
    }
    bool init(int level, Vec2 toCorner);

    // Lights only the slot that would take such a brick at `point`.
    void showWhitePattern(Vec2 point, BrickType type);
    void hideWhitePattern();
    // Drops a brick. True when a slot has taken it, even one that was filled already.
    bool checkProperbrick(Vec2 point, BrickType type);
    BridgeRules::Crossing crossing() const;
    // Everything that the player has built falls.
    void showAnimation();

    // In the order of the slots in the level's table.
    const std::vector<Weak<PatternBrick>>& slots() const { return bricks; }

private:
    void loadGorge(Vec2 toCorner);
    bool isFixed(std::size_t slot) const { return level->slots[slot].role == BridgeSlot::kFixed; }
    PatternBrick* slotAt(Vec2 point, BrickType type) const;

    const BridgeCrossGameLevel* level = nullptr;
    std::vector<Weak<PatternBrick>> bricks;
};
