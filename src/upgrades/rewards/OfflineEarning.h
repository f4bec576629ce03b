#pragma once

#include "ads/ConditionalAdsManager.h"
#include "core/ClickerCalculation.h"
#include "ui/StorePanel.h"

#include <memory>

// Greets the player at a start with what was dug while he was away. Creating the panel pays that amount;
// a video pays it once more, gems twice more. The HUD creates the panel, once in a run.
class OfflineEarning : public StorePanel, public ConditionalVideoAdsDelegate {
public:
    // What a panel would pay now. No boost counts.
    static BigNumber setOfflineEarning();
    static std::shared_ptr<OfflineEarning> create() { return makeNode<OfflineEarning>(); }
    bool init();

    void provideContentForConditionalAd(const std::string& text) override;

private:
    void loadCenterInfo(int spentTime);
    void loadClaimButtons();
    void claimForGems();
    void showReward(int multiplier);

    BigNumber offlineEarning;
};
