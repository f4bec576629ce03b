#pragma once

#include "engine/tree/Weak.h"
#include "ui/RewardedVideo.h"

#include <string>

// Who offers something for a video. The call comes on the main thread, once for each view that has earned its
// reward, so the delegate pays without asking. Otherwise there is no call at all: nothing may wait for it.
class ConditionalVideoAdsDelegate {
public:
    virtual ~ConditionalVideoAdsDelegate() = default;
    virtual void provideContentForConditionalAd(const std::string& text) = 0;
};

// Where every "watch a video" button leads. It shows the video of the source that has installed itself as
// `RewardedVideo`. The game has no such source yet, so the player reads a notice instead and gets nothing.
class ConditionalAdsManager : public Tracked, public VideoAdsDelegate {
public:
    // For the whole run.
    static ConditionalAdsManager* sharedManager();

    // `placement` names the button in reports. A delegate that is gone when the video ends gets no call.
    void showConditionalVideoAds(Weak<ConditionalVideoAdsDelegate> delegate, const std::string& placement);

    void provideContentForViewAdd(const std::string& text) override;

private:
    Weak<ConditionalVideoAdsDelegate> delegate; // of the latest request
};
