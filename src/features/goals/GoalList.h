#pragma once

#include "ads/ConditionalAdsManager.h"
#include "data/GoalData.h"
#include "engine/nodes/TableView.h"
#include "ui/AlertView.h"
#include "ui/StorePanel.h"

#include <memory>
#include <string>

// The notice board: one open goal of each type, with what it pays. A goal's "Go" closes the board and has the
// guide lead to the goal; for the video goal it plays the video. The HUD's goal button opens the board.
class GoalList : public StorePanel,
                 public TableViewDataSource,
                 public AlertViewDelegate,
                 public ConditionalVideoAdsDelegate {
public:
    static std::shared_ptr<GoalList> create() { return makeNode<GoalList>(); }
    bool init();

    int numberOfCellsInTableView(TableView& table) override;
    Size cellSizeForTable(TableView& table) override;
    std::shared_ptr<TableCell> tableCellAtIndex(TableView& table, int row) override;
    void alertViewCallBack(int alertTag, int buttonIndex) override;
    void provideContentForConditionalAd(const std::string& text) override;

private:
    void loadHead();
    void loadTableView();
    void buttonGoClicked(int row);
    void askForCreature(bool isOwned);
    void closeAndGuide(const GoalData::Pointer& goal);

    GoalData::List shownGoals; // chosen when the board opened
    GoalData::Pointer alertGoal, videoGoal;
};
