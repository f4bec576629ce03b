#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <array>

class Sprite;

// The player's figure in the walk mode, with the stack of food that he carries. His legs move even while he
// stands.
class Walker : public Node {
public:
    static constexpr int kMostFood = 10;

    static std::shared_ptr<Walker> create() { return makeNode<Walker>(); }
    bool init();

    void face(bool right);
    // `place` counts from the bottom of the stack.
    void showFood(int place, bool isCarried);
    // In the parent's coordinates. The rectangle's lower left corner is his position, which is the middle of
    // his picture.
    Rect hitBox() const;

private:
    Weak<Sprite> box; // unseen; it holds body and food, and turns with him
    std::array<Weak<Sprite>, kMostFood> food;
};
