#pragma once

#include "engine/nodes/Sprite.h"
#include "engine/tree/MakeNode.h"

// The exclamation mark on a button behind which something waits for the player. It is hidden, or it swings.
class SwingingBadge : public Sprite {
public:
    // Hidden.
    static std::shared_ptr<SwingingBadge> create() { return makeNode<SwingingBadge>(); }
    bool init();

    // A badge that is swinging already is left alone.
    void setSwinging(bool swings);
};
