#pragma once

#include "ads/ConditionalAdsManager.h"
#include "balljump/chests/Prizes.h"
#include "ui/StorePanel.h"

#include <array>
#include <optional>

class ChestSlot;
class WalletBars;

class JumpChestPopUpDelegate {
public:
    virtual ~JumpChestPopUpDelegate() = default;
    // Called as the pop-up closes, with the prizes that it has paid.
    virtual void JumpChestPopUpDelegateCallBack(const std::vector<Prize>& taken) = 0;
};

// A pop-up with three boxes, shown over the ball jump's end panel. The first box that is tapped opens for
// free, each further one for a video. Unlike other small windows, the pop-up stays open when the player taps
// outside it.
class JumpChestPopUp : public StorePanel, public ConditionalVideoAdsDelegate {
public:
    static constexpr int kBoxes = 3;

    // Opens the pop-up on the HUD.
    static Weak<JumpChestPopUp> loadJumpChestPopUp(Weak<JumpChestPopUpDelegate> delegate);

    bool init();
    void onTouchEnded(const Touch&) override {}
    void removeFromParentAndCleanup(bool cleanup) override;
    void provideContentForConditionalAd(const std::string& text) override;

private:
    struct Box {
        Weak<ChestSlot> slot;
        Weak<Node> foot; // "FREE", a video button or the tick
    };

    void loadBoxReward();
    void loadAllItems();
    void loadFoot(int place, bool showsPrize);
    void loadOkButton();

    void itemsCallback(int place);
    void itemsClaimed(int place);
    void itemsCollected(int place);
    void watchAds(int place);

    Weak<JumpChestPopUpDelegate> delegate;
    std::vector<Prize> prizes;     // in the order in which they are handed out
    int taken = 0, shown = 0;      // prizes; while the counts differ, a box is opening and taps do nothing
    std::optional<int> videoPlace; // of the box that started the latest video

    std::array<Box, kBoxes> boxes;
    Weak<Label> prompt;
    Weak<WalletBars> bars;
};
