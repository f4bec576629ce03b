#pragma once

#include "ads/ConditionalAdsManager.h"
#include "balljump/chests/PGBoardKeys.h"
#include "balljump/chests/Prizes.h"
#include "ui/StorePanel.h"

#include <array>

class ChestSlot;
class KeyRow;
class WalletBars;

// The chest board: nine chests, each opened with a key, each with a few gems. A video refills the keys, and
// whoever has none gets a free one after a while. The board starts afresh each time it is opened; only the
// keys are kept.
class PGBoard : public StorePanel, public PGBoardKeys, public ConditionalVideoAdsDelegate {
public:
    enum class CallFrom { None, Hud, BallShop, DailyTask, CampaignBattle, BallJump };
    static constexpr int kChests = 9;

    // Opens the board on the HUD. Videos are reported under the opener's name. If the opener is the ball
    // shop, closing the board leads back to it.
    static Weak<PGBoard> loadPGBoardPanel(CallFrom from);
    // The board for the opener with which `loadPGBoardPanel` was called last.
    static std::shared_ptr<PGBoard> create() { return makeNode<PGBoard>(); }

    bool init();
    void removeFromParentAndCleanup(bool cleanup) override;
    void provideContentForConditionalAd(const std::string& text) override;

private:
    struct Chest {
        Weak<ChestSlot> slot;
        Weak<Sprite> adIcon;
    };

    void loadBanner();
    void loadAllItems();
    void loadWatchAdsBtn();
    void loadFreeKeyBar();
    void loadAnimation();

    // Shows the key row, buttons and badges that go with the stored number of keys.
    void loadUnlockedKeys();
    // Grants the free key when it is due, and counts down to it.
    void updateFreeKeyBar();
    bool isCollectCompleted() const { return collected == kChests; }

    void itemsCallback(ChestSlot& slot);
    void itemsCollected(ChestSlot& slot);
    void watchAds();

    std::vector<Prize> prizes; // in the order in which they are handed out
    int collected = 0;
    bool tapsAllowed = true;

    Weak<Node> field;
    std::array<Chest, kChests> chests;
    Weak<KeyRow> keyRow;
    Weak<Node> watchAdsMenu, okMenu;
    Weak<Sprite> freeKeyBar;
    Weak<Label> freeKeyLabel;
    Weak<WalletBars> bars;
};
