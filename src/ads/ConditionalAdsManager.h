#pragma once

#include "ads/InterStitialAdsManager.h"
#include "engine/tree/Weak.h"
#include "ui/RewardedVideo.h"

#include <string>

// Whoever offers the player something for a video. Called on the main thread, once for each ad that has
// earned the reward. Without a reward there is no call, so nothing may wait for it.
class ConditionalVideoAdsDelegate {
public:
    virtual ~ConditionalVideoAdsDelegate() = default;
    // The text only names what was shown.
    virtual void provideContentForConditionalAd(const std::string& text) = 0;
};

// Whoever has opened the game's own ad. Called when the player has watched the ad to its end and closed it;
// the setting "isAdWatchCompleted" is true by then.
class OwnAdPanelDelegate {
public:
    virtual ~OwnAdPanelDelegate() = default;
    virtual void provideContentForOwnAdPanel(const std::string& text) = 0;
};

// Nearly every "watch a video" button leads here. The manager shows a rewarded video when one is ready;
// otherwise the remote setting "RWFallbackAdType" chooses an interstitial, the game's own ad, a notice or
// nothing. The manager lives for the whole run; main thread.
class ConditionalAdsManager : public Tracked,
                              public VideoAdsDelegate,
                              public InterstitialAdsDelegate,
                              public OwnAdPanelDelegate {
public:
    static ConditionalAdsManager* sharedManager();
    // Returns to the state at the start of the process.
    bool init();

    // `placement` names the button in reports. A delegate that is gone or closed when the ad ends gets no
    // call. While an ad is under way (Ads.h) a request does nothing. True when this request has started an
    // ad: only then may a delegate with several buttons note what the reward is for.
    bool showConditionalVideoAds(Weak<ConditionalVideoAdsDelegate> delegate, const std::string& placement);
    // "Video is not available right now."
    static void showNotice();

    void provideContentForViewAdd(const std::string& text) override;
    void provideContentForIntAd() override;
    void provideContentForOwnAdPanel(const std::string& text) override;

private:
    using Asker = Weak<ConditionalVideoAdsDelegate>;

    // False when no ad was started.
    bool showVideo(const Asker& asker, const std::string& placement);
    bool showInterstitial(const Asker& asker, const std::string& placement);
    bool showOwnAd(const Asker& asker, const std::string& placement);
    bool showFallback(const Asker& asker, const std::string& placement);

    // One asker for each kind of ad, since ads need not close in the order in which they were requested.
    Asker videoAsker, interstitialAsker, ownAdAsker;
};
