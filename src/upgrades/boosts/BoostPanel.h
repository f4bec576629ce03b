#pragma once

#include "ads/ConditionalAdsManager.h"
#include "data/News.h"
#include "ui/StorePanel.h"

#include <memory>

class Progress;

// Shows what is left of the 4-hour boost, and sells four hours more for a video.
class BoostPanel : public StorePanel, public ConditionalVideoAdsDelegate, public WalletListener {
public:
    // Null without a `BoostManager`.
    static std::shared_ptr<BoostPanel> create() { return makeNode<BoostPanel>(); }
    bool init();

    void provideContentForConditionalAd(const std::string& text) override;
    void incomeChanged() override;

private:
    void loadProgressBar();
    void loadBoostButton();

    Weak<Progress> progressBar;
    Weak<Label> timeLabel;
};
