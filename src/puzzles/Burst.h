#pragma once

#include "ui/ProductBody.h"

// The sparks of a bomb or of a matched ore, around its position. It plays at once and then removes itself.
class Burst : public ProductBody {
public:
    static std::shared_ptr<Burst> create();
    void callNextSequence() override { removeFromParent(); }
};
