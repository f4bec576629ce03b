#pragma once

#include "ads/ConditionalAdsManager.h"
#include "ui/StorePanel.h"

class WalletBars;

// "Free Gems": some gems for each video that the player watches, as often as he likes. Whoever opens it
// writes the application's `adPlacement` first (mine/GemShortage.h). It lies above the panel whose price
// could not be paid, and only its cross closes it.
class AdViewPanel : public StorePanel, public ConditionalVideoAdsDelegate {
public:
    static std::shared_ptr<AdViewPanel> create() { return makeNode<AdViewPanel>(); }
    bool init();

    void crossCallBack(MenuItem* sender) override;
    void provideContentForConditionalAd(const std::string& text) override;

private:
    void loadAdButton();
    void buttonCallBack();
    void showPayment();

    int rewardAmount = 0; // stays when the connection comes or goes
    Weak<WalletBars> bars;
    Weak<MenuItem> videoButton;
};
