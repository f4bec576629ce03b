#pragma once

#include "ads/ConditionalAdsManager.h"
#include "ui/StorePanel.h"

#include <memory>

class Progress;

// Shows what is left of the 4-hour boost, and sells four hours more for a video.
class BoostPanel : public StorePanel, public ConditionalVideoAdsDelegate {
public:
    // Null without a `BoostManager`.
    static std::shared_ptr<BoostPanel> create() { return makeNode<BoostPanel>(); }
    bool init();

    void provideContentForConditionalAd(const std::string& text) override;

private:
    void loadProgressBar();
    void loadBoostButton();
    void updateTimeLeft();

    Weak<Progress> progressBar;
    Weak<Label> timeLabel;
};
