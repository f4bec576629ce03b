#pragma once

#include "ads/ConditionalAdsManager.h"
#include "ui/StorePanel.h"

#include <memory>

// Hires the `ElevatorAssistant` for a video.
class ElevatorAssistantPanel : public StorePanel, public ConditionalVideoAdsDelegate {
public:
    static std::shared_ptr<ElevatorAssistantPanel> create() { return makeNode<ElevatorAssistantPanel>(); }
    bool init();

    void provideContentForConditionalAd(const std::string& text) override;

private:
    void loadCenterInfo(const std::string& helper);
    void loadWatchAddButton();
};
