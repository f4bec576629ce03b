#pragma once

#include "ads/ConditionalAdsManager.h"
#include "engine/nodes/TableView.h"
#include "engine/tree/MakeNode.h"

#include <memory>
#include <string>

class MenuItem;
class ScrollableButton;

// One row of minigame cards in the hub, as wide as the window. A card starts its game, or tells how to unlock
// it; where a remote setting allows, videos unlock it too.
class MinigameTable : public Node, public TableViewDataSource, public ConditionalVideoAdsDelegate {
public:
    static constexpr int kRowCount = 3;

    // `type` is the row's place in the hub, from 0. The owner is closed when a game has opened.
    static std::shared_ptr<MinigameTable> create(int type, Node* owner);
    bool init(int type, Node* owner);

    // Videos that count towards unlocking a game.
    static int getTotalNumberOfAdsSeen(int hubId);
    static int getTotalNumberOfAdsNeed(int hubId);
    static void updateTotalNumberOfAdsSeen(int hubId);

    int numberOfCellsInTableView(TableView& table) override;
    Size cellSizeForTable(TableView& table) override;
    std::shared_ptr<TableCell> tableCellAtIndex(TableView& table, int index) override;
    void provideContentForConditionalAd(const std::string& text) override;

private:
    void loadUnlockButton(Node& cell, int hubId);
    void buttonCallback(ScrollableButton& card);
    void buttonAdsCallback(int hubId);

    Weak<MenuItem> loadScrollButton(const char* file, float direction);
    void btnScrollCallBack(float direction);
    void updateScrollArrow(float offset);

    int firstHubId = 0, cardCount = 0;
    int videoHubId = 0; // whose button started the latest video
    Weak<Node> owner;
    Weak<TableView> tableView;
    Weak<MenuItem> leftArrow, rightArrow;
};
