#pragma once

#include "ui/ProductBody.h"

// The sparks of a bomb or of a matched ore, around its position. It plays at once and then removes itself.
class Burst : public ProductBody {
public:
    // A smaller factor makes it quicker.
    static std::shared_ptr<Burst> create(float timeFactor = 1.05f);
    void callNextSequence() override { removeFromParent(); }
};
