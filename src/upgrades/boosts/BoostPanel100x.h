#pragma once

#include "ads/ConditionalAdsManager.h"
#include "core/ClickerCalculation.h"
#include "data/News.h"
#include "ui/StorePanel.h"

#include <memory>

// Sells half a minute of hundredfold cash for a video, and shows the boost while it runs. If the cash
// comes as one sum, the player claims it here afterwards. The `BoostManager` runs the boost, even while this
// panel is closed.
class BoostPanel100x : public StorePanel, public ConditionalVideoAdsDelegate, public WalletListener {
public:
    // Null without a `BoostManager`.
    static std::shared_ptr<BoostPanel100x> create() { return makeNode<BoostPanel100x>(); }
    bool init();

    void provideContentForConditionalAd(const std::string& text) override;
    void incomeChanged() override;

private:
    void loadCenterInfo();
    void loadTimeLeftInfo();
    void loadClaimInfo();
    Weak<Node> addView();
    // Shows the one of the three views that applies now.
    void loadBoostView();
    void showLumpSum();
    void updateTimeLeft();
    void boost100CallBack();
    void boost100ClaimCallBack();

    Weak<Node> offerNode, runningNode, claimNode;
    Weak<Label> timeLeftLabel, earnedLabel, claimAmountLabel;
    BigNumber lumpSum; // paid exactly as it is shown
};
