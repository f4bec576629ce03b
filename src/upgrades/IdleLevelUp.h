#pragma once

#include "engine/nodes/TableView.h"
#include "ui/StorePanel.h"
#include "upgrades/PanelGuide.h"

#include <array>
#include <memory>

// The upgrade window: storage, warehouse, builder and elevator creature, and below them the list of shafts.
// It reads levels and prices from the items; the mine carries out the purchases. Whoever opens the window
// must add it to the HUD at `HudLayers::kPanel`. While there is a guided goal, an arrow points at the
// button that leads to it.
class IdleLevelUp : public StorePanel, public TableViewDataSource {
public:
    static std::shared_ptr<IdleLevelUp> create() { return makeNode<IdleLevelUp>(); }
    // Null unless the window is open.
    static IdleLevelUp* sharedManager();
    bool init();

    // Each updates the row of its item after a level-up.
    void updateHumanData() { updateTopRow(Builder); }
    void updateElevatorDerudiData() { updateTopRow(Collector); }

    int numberOfCellsInTableView(TableView& table) override;
    Size cellSizeForTable(TableView& table) override;
    std::shared_ptr<TableCell> tableCellAtIndex(TableView& table, int shaft) override;

    void removeFromParentAndCleanup(bool cleanup) override;

private:
    enum TopRow { Storage, Warehouse, Builder, Collector, TopRowCount };

    void loadHead();
    void loadTopRow(TopRow row);
    void updateTopRow(TopRow row);
    void topRowCallBack(TopRow row);

    // Shafts count from 0.
    void loadAllProductionCell();
    void loadOffer(Node& cell, int shaft);
    void loadOpenShaft(Node& cell, int shaft);
    void loadPurchaseSlot(Node& cell, int shaft, Vec2 shift);
    void levelUpCallBack(int shaft);
    void unlockCallBack(int shaft);
    void buyCallBack(int shaft);

    void setTutorial();
    void loadRowArrow(Node& cell, int shaft) const;

    std::array<Weak<Node>, TopRowCount> topRows, topButtons; // null for an item that the mine lacks
    std::vector<std::shared_ptr<IdleItemData>> shafts;
    Weak<TableView> table;
    PanelGuide::Follower guide;
};
