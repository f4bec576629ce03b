#pragma once

#include "ads/ConditionalAdsManager.h"
#include "core/ClickerCalculation.h"
#include "ui/StorePanel.h"

#include <memory>

class Layout;

// The old dragon's find: for a video, 25 minutes of the income that the mine had when the panel opened.
// Whoever turns it down, in whichever way, may get an interstitial.
class JackpotPanel : public StorePanel, public ConditionalVideoAdsDelegate {
public:
    static std::shared_ptr<JackpotPanel> create() { return makeNode<JackpotPanel>(); }
    bool init();

    void provideContentForConditionalAd(const std::string& text) override;
    void removeFromParentAndCleanup(bool cleanup) override;

private:
    void loadCenterInfo(const Layout& layout);
    void loadClaimButtons(const Layout& layout);

    BigNumber jackpotAmount;
    bool isSettled = false; // claimed, or turned down
};
