#pragma once

#include "ui/RewardedVideo.h"
#include "ui/StorePanel.h"

#include <memory>

class WalletBars;

class RewardDoubleClaimDelegate {
public:
    virtual ~RewardDoubleClaimDelegate() = default;
    // Called once, just before the panel closes itself.
    virtual void RewardDoubleClaimDelegateCallBack() {}
};

// Shows a prize: "Claim" takes it as it is, "2x" pays it once more for a video. Either way the prize flies to
// its counter, and the panel closes. The caller must pay the prize, but only after `create`, so that the
// counters start from the old amounts. Type 1 stands for the mine's cash.
//
// The panel has no cross and takes every touch, so it never waits for the video: "Claim" works until the
// video has paid.
class RewardDoubleClaimPanel : public StorePanel, public VideoAdsDelegate {
public:
    static std::shared_ptr<RewardDoubleClaimPanel> create(int type, int amount);
    bool init(int type, int amount);

    void btnClaimCallBack(MenuItem* sender);
    void btnDoubleClaimCallBack(MenuItem* sender);
    void provideContentForViewAdd(const std::string& text) override;

    Weak<RewardDoubleClaimDelegate> delegate;

private:
    void loadCommonView();
    void loadOthers();
    void rewardCollect();
    void rewardCollectDouble();

    int rewardType = 0;
    int rewardAmount = 0;
    bool isDoubled = false;
    bool isClaiming = false;
    Weak<Label> amountLabel;
    Weak<Menu> buttonMenu;
    Weak<WalletBars> bars;
};
