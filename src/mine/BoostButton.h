#pragma once

#include "engine/nodes/Menu.h"
#include "mine/MineParts.h"

// The button that offers five times the strength for a shaft, the storage or the warehouse.
class BoostButton : public Menu {
public:
    static constexpr float kBoostSeconds = 180;

    // `itemIndex` is the boosted item's place in the application's `idleItemList`.
    static Weak<BoostButton> addTo(Node& parent, const MineParts::Place& place, int itemIndex);

    // Grey and disabled while the boost runs.
    void setBoosted(bool isBoosted);

private:
    Weak<MenuItem> button;
};
