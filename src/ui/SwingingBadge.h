#pragma once

#include "engine/nodes/Sprite.h"
#include "engine/tree/MakeNode.h"

// The exclamation mark on a button behind which something waits for the player. It is hidden, or it swings.
class SwingingBadge : public Sprite {
public:
    // Hidden.
    static std::shared_ptr<SwingingBadge> create() { return makeNode<SwingingBadge>(); }
    bool init();

    // A badge that swings already goes on undisturbed.
    void setSwinging(bool swings);
};
