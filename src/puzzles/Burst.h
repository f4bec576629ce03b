#pragma once

#include "ui/ProductBody.h"

// The sparks of a bomb or of a matched ore. They start by themselves, around the node's position, and at the
// end the node removes itself.
class Burst : public ProductBody {
public:
    // A smaller factor makes the burst quicker.
    static std::shared_ptr<Burst> create(float timeFactor = 1.05f);
    void callNextSequence() override { removeFromParent(); }
};
