#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"
#include "puzzles/bridge/BridgeRules.h"

class Label;

// A card, centred on its position, from which bricks of one type are dragged. Its badge counts the bricks
// that are left.
class PatternBrickBtn : public Node {
public:
    static std::shared_ptr<PatternBrickBtn> create(Btn stock) { return makeNode<PatternBrickBtn>(stock); }
    bool init(Btn stock);

    BrickType brickType() const { return stock.brickType; }
    bool isAvailable() const { return stock.amount > 0; }
    bool containsTouchLocation(Vec2 windowPoint) const { return cardSprite->covers(windowPoint); }
    void decreaseAmount();

private:
    Btn stock{};
    Weak<Node> cardSprite;
    Weak<Label> amountLabel;
};
