#pragma once

#include "ads/ConditionalAdsManager.h"
#include "core/ClickerCalculation.h"
#include "core/Countdown.h"
#include "data/News.h"
#include "engine/nodes/TableView.h"
#include "ui/StorePanel.h"

#include <array>
#include <memory>

// Sells minutes, hours and days of the mine's income: one row is free and one costs a video, each with a wait
// until it can be used again; the others cost gems. Most shortages of cash open this panel.
class InstantCashPanel : public StorePanel,
                         public TableViewDataSource,
                         public ConditionalVideoAdsDelegate,
                         public WalletListener {
public:
    static std::shared_ptr<InstantCashPanel> create() { return makeNode<InstantCashPanel>(); }
    bool init();

    int numberOfCellsInTableView(TableView& table) override;
    Size cellSizeForTable(TableView& table) override;
    std::shared_ptr<TableCell> tableCellAtIndex(TableView& table, int row) override;

    void provideContentForConditionalAd(const std::string& text) override;
    void incomeChanged() override;

private:
    enum Row { Free, Video, FirstForGems };

    struct Wait {
        Countdown countdown;
        Weak<Label> label; // the time left, on the row's newest cell
    };

    void loadButton(Node& cell, int row);

    BigNumber rewardOf(int row) const;
    void buttonClicked(Node& button, int row);
    void claim(Row row);
    void showPayment(float pulseSeconds);

    void readWait(Row row);
    void setWait(Row row, const Countdown& countdown);
    void tick(Row row);
    void showTimeLeft(int row);

    BigNumber income; // per second; the rows' amounts follow from it
    std::array<Wait, FirstForGems> waits;
    Weak<TableView> table;
};
