#pragma once

#include "ui/StorePanel.h"

#include <memory>

// The upgrade window: storage, warehouse, builder and elevator creature, and below them the list of shafts.
// It reads levels and prices from the items and asks the mine only to act. Its opener adds it to the HUD at
// `HudLayers::kPanel`.
class IdleLevelUp : public StorePanel {
public:
    static std::shared_ptr<IdleLevelUp> create() { return makeNode<IdleLevelUp>(); }
    // Null unless the window is open.
    static IdleLevelUp* sharedManager();
    bool init() override;

    // Shows the new level in that row.
    void updateHumanData();
    void updateElevatorDerudiData();
};
