#pragma once

#include "balljump/BallProperties.h"
#include "ui/StorePanel.h"

#include <array>
#include <vector>

class ScrollView;
class ScrollableButton;

// The shop of ball skins, panel 32: three pages of eight. Gems unlock a random skin of the page, and each
// purchase raises the price; a tap on an owned skin selects it. Closing the shop opens the ball jump's title
// screen.
class BallShope : public StorePanel {
public:
    static constexpr int kSkinsOnPage = 8, kPages = BallProperties::kSkinCount / kSkinsOnPage;

    static std::shared_ptr<BallShope> create() { return makeNode<BallShope>(); }
    bool init();
    void removeFromParentAndCleanup(bool cleanup) override;

private:
    struct Cell {
        Weak<Sprite> icon, shuffleLight, selectionMark;
    };

    void loadScrollView();
    void loadCell(Node& shelf, int skinId);
    void loadPurchaseButton();
    void loadBallLabel();

    Cell& cellOf(int skinId) { return cells.at(skinId - BallProperties::kFirstSkin); }
    std::vector<int> lockedSkinsOnPage() const;
    void setcharacter();
    void checkPurchaseButtonHighlight();

    void menuItemCallBack(int skinId);
    void scrollViewDidScrollFinished();
    void purchaseItemCallBack();
    void unlockRandom();
    void itemPurchase(int skinId);
    void unlockAniamtion(Sprite& icon);
    void showShortage(const std::string& message);
    void onKeyReleased(KeyEvent& key);

    Weak<Node> field;
    Weak<ScrollView> view;
    std::array<Cell, BallProperties::kSkinCount> cells;
    Weak<MenuItem> unlockButton;
    Weak<Label> priceLabel;
    Weak<ResourceBar> gemsBar;
    Weak<Skeleton> preview;

    int currentPage = 0;
    std::vector<int> candidates; // skins among which the light jumps
    int shuffleCount = 0;
};
