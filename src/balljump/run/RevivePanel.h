#pragma once

#include "ads/ConditionalAdsManager.h"
#include "ui/StorePanel.h"

class JumpGameScene;
class Progress;

// Lies over a crashed run, as its child, and offers to go on after a video. A ring runs out in six seconds
// and ends the run, as "Skip" does; asking for the video stops the ring for good.
class RevivePanel : public StorePanel, public ConditionalVideoAdsDelegate {
public:
    static std::shared_ptr<RevivePanel> create(JumpGameScene& run) { return makeNode<RevivePanel>(run); }
    bool init(JumpGameScene& run);

    void provideContentForConditionalAd(const std::string& text) override;

private:
    void loadProgressTimer();
    void loadSkipButton();
    void viewAnAd();

    JumpGameScene* scene = nullptr; // the panel's parent
    Weak<Node> field;
    Weak<Progress> ring;
};
