#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

class Label;
class Progress;

// Counts down the moves of a match game: a number in a ring that empties, around the node's origin.
class MovesRing : public Node {
public:
    static std::shared_ptr<MovesRing> create(int moves) { return makeNode<MovesRing>(moves); }
    bool init(int moves);

    // The player may swap even after the last move; the count stays at 0.
    void spendMove();
    int movesLeft() const { return left; }

private:
    int levelMoves = 0, left = 0;
    Weak<Label> movesLabel;
    Weak<Progress> ring;
};
