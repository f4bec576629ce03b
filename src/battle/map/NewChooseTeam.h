#pragma once

#include "battle/map/TeamSlots.h"
#include "engine/nodes/TableView.h"
#include "ui/StorePanel.h"

#include <optional>

// The tent in which the player chooses the team of a campaign: six stands before a view of the field, and
// below them a rack with the cards of all his creatures, the highest level first. The Fight button starts the
// battle that the application has selected.
class NewChooseTeam : public StorePanel, public TableViewDataSource {
public:
    // Without the Fight button there is an "Ok" that only closes the tent.
    static std::shared_ptr<NewChooseTeam> create(int fightMode, bool withFightButton);
    bool init(int fightMode, bool withFightButton);
    // Opens the tent on the HUD, for the application's `fightType`.
    static void open();

    void crossCallBack(MenuItem* sender) override;

    int numberOfCellsInTableView(TableView& table) override;
    Size cellSizeForTable(TableView& table) override;
    std::shared_ptr<TableCell> tableCellAtIndex(TableView& table, int column) override;

    // One of the two layouts that a remote setting chooses from.
    struct Look;

private:
    void loadHead();
    // Returns the middle of the six stands.
    Vec2 loadStage(const std::string& stage, float drop);
    void loadStands(Vec2 middle);
    void showSlot(int slot);
    void loadRack();
    void loadFightButton();
    void cardCallBack(int index);
    void fightCallBack();

    const Look* look = nullptr;
    int teamType = 0;
    bool hasFightButton = true;
    std::optional<TeamSlots> team;
    ProductData::List fighters; // as the rack shows them
    Weak<Node> field;
    std::vector<Weak<Node>> stands;
    Weak<TableView> table;
};
