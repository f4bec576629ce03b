#pragma once

#include "ads/ConditionalAdsManager.h"
#include "features/wheel/Reel.h"
#include "ui/RewardDoubleClaimPanel.h"
#include "ui/StorePanel.h"

#include <optional>

class WalletBars;

// The lucky-gift wheel, a full screen on the HUD. A spin is free once an hour, otherwise it costs gems or a
// video. The prize is picked first; then the reel runs to it, and the prize flies into the chest. It is paid
// when the chest has opened, or when the panel closes before that. No button of the game opens the wheel, but
// title/scripts/wheel.txt does. The hour is set in LuckyGifts.cpp, the number of rounds in
// LuckyGiftsPanelSpin.cpp, the reel's speed in Reel, and the prize's flight in LuckyGiftsPanel.cpp.
class LuckyGiftsPanel : public StorePanel,
                        public ConditionalVideoAdsDelegate,
                        public RewardDoubleClaimDelegate {
public:
    // What opened the wheel, for the reports.
    enum CallFrom : int { FromGameHud = 1, FromMinigame = 2, FromBallJump = 3 };

    static void loadLuckyGiftsPanel(CallFrom from);

    static std::shared_ptr<LuckyGiftsPanel> create() { return makeNode<LuckyGiftsPanel>(); }
    bool init();

    void provideContentForConditionalAd(const std::string& text) override;
    void RewardDoubleClaimDelegateCallBack() override;
    void removeFromParentAndCleanup(bool cleanup) override;
    void leftScene() override;

private:
    // LuckyGiftsPanel.cpp: what is seen
    void loadMachine();
    void loadReel();
    void loadButtons();
    Vec2 paidMenuPlace() const;
    void updatedSpinButton();
    void updateBars();
    void hideWhenSpinStart();
    void showAfterSpinStop();
    void flyPrizeToChest();
    void openChestBox();

    // LuckyGiftsPanelSpin.cpp: what happens
    void reportOpening() const;
    void btnSpinCallBack();
    void btnOpenByGemsCallBack();
    void btnWatchAdsCallBack();
    void startSpin();
    void loop1();
    void stopSpin();
    void stopSpinSound();
    void noteFreeSpin();
    void offerPrize();
    void payPrize();

    Reel reel;
    bool isBusy = false;         // from the start of a spin until the offer to double has closed
    bool isFreeSpinOpen = false; // the running spin is free, and not stored yet
    std::optional<int> unpaidSlot;
    std::optional<int> spinSound; // while it loops

    Weak<Node> field, slotFrame, reelMover, countdown;
    Weak<Sprite> chest;
    Weak<Menu> freeMenu, paidMenu;
    Weak<Label> costLabel, countdownLabel;
    Weak<WalletBars> bars;
};
