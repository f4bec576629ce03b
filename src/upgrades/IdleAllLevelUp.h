#pragma once

#include "engine/nodes/TableView.h"
#include "ui/StorePanel.h"
#include "upgrades/PanelGuide.h"

#include <array>
#include <memory>

// The window that sells levels of storage, warehouse and shafts, and the next shaft. The HUD has a button for
// it only if a remote setting says so. The mine takes the payments, and its shafts tell the open window what
// has changed.
class IdleAllLevelUp : public StorePanel, public TableViewDataSource {
public:
    static std::shared_ptr<IdleAllLevelUp> create() { return makeNode<IdleAllLevelUp>(); }
    // Null unless the window is open.
    static IdleAllLevelUp* sharedManager();
    bool init();

    // Shafts count from 0.
    void levelUpComplete(int shaft);
    void unlockComplete(int shaft);
    void unlockAdsComplete(int shaft);

    int numberOfCellsInTableView(TableView& table) override;
    Size cellSizeForTable(TableView& table) override;
    std::shared_ptr<TableCell> tableCellAtIndex(TableView& table, int shaft) override;

    void removeFromParentAndCleanup(bool cleanup) override;

private:
    enum Building { Storage, Warehouse, BuildingCount };

    void loadHead();
    void loadBuilding(Building building);
    void updateBuilding(Building building);
    void buildingCallBack(Building building);

    void loadAllProductionCell();
    void loadOffer(Node& cell, int shaft);
    void loadOpenShaft(Node& cell, int shaft);
    void buyCallBack(int shaft);

    void setTutorial();

    std::array<Weak<MenuItem>, BuildingCount> buildingButtons;
    IdleItemData::List shafts;
    Weak<TableView> table;
    PanelGuide::Follower guide;
};
