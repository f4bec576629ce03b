#pragma once

#include "ads/ConditionalAdsManager.h"
#include "ui/StorePanel.h"

class WalletBars;

// "Free Gems": some gems for each video that the player watches, as often as he likes. A button of the HUD
// opens the panel, and so does a price in gems that he can't pay (mine/GemShortage.h). The videos are
// reported under the application's `adPlacement`. Only the cross closes the panel.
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

    int rewardAmount = 0; // gems for each video; fewer if the player was offline when the panel opened
    Weak<WalletBars> bars;
    Weak<MenuItem> videoButton;
};
