#pragma once

#include "ads/ConditionalAdsManager.h"
#include "engine/nodes/TableView.h"
#include "ui/StorePanel.h"
#include "upgrades/MarketRules.h"

#include <memory>
#include <vector>

// The creature market: the creatures that the player doesn't own, for gems and, where a remote setting allows
// it, for videos. A bought creature goes to work in the shaft for which the market was opened. A purchase
// closes the market.
class IdleBuyProduct : public StorePanel, public TableViewDataSource, public ConditionalVideoAdsDelegate {
public:
    // The market for the shaft at the application's `placementItemIndex`.
    static std::shared_ptr<IdleBuyProduct> create() { return makeNode<IdleBuyProduct>(); }
    // Opens the market on the HUD for this shaft, counted from 0.
    static void open(int shaft);
    bool init();

    int numberOfCellsInTableView(TableView& table) override;
    Size cellSizeForTable(TableView& table) override;
    std::shared_ptr<TableCell> tableCellAtIndex(TableView& table, int index) override;

    void provideContentForConditionalAd(const std::string& text) override;
    void removeFromParentAndCleanup(bool cleanup) override;

private:
    void loadHead();
    void loadButtons(Node& cell, int index);
    // The price that the row shows and its button charges.
    ResourceEntry priceOf(const MarketRules::Offer& offer) const;

    void buttonClicked(int index);
    void buttonAdClicked(int index);
    [[nodiscard]] bool place(const MarketRules::Offer& offer, const ResourceEntry& price);

    int itemIndex = -1;                             // of the shaft, in the application's `idleItemList`
    std::vector<MarketRules::Offer> listedProducts; // they stay as they are while the market is open
    bool isGuided = false;                          // a goal asks for a purchase
    bool isAdBuyEnabled = false;
    int videoProductId = 0; // the creature whose video runs
    Weak<TableView> table;
};
