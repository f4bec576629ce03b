#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

class Sprite;

// One square of the minefield as it is seen, placed by its lower left corner. It learns what it holds only
// when it is uncovered.
class Block : public Node {
public:
    static std::shared_ptr<Block> create() { return makeNode<Block>(); }
    bool init();

    // Takes the cover off and shows nothing (0), a number or `Minefield::kMine`. Only the first call counts.
    void uncover(int value);
    bool isUncovered() const { return !cover; }
    int getValue() const { return shownValue; }

    void setFlagged(bool isFlagged);
    bool isFlagged() const { return flag; }

private:
    int shownValue = 0;
    Weak<Sprite> cover, flag;
};
