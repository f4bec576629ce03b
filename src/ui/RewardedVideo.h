#pragma once

#include "engine/tree/Weak.h"

#include <string>

// Whoever has asked for a rewarded video. The call comes on the main thread, once for a video that was
// watched to its end. For one that was closed early there is no call at all, so nothing may wait for it.
class VideoAdsDelegate {
public:
    virtual ~VideoAdsDelegate() = default;
    virtual void provideContentForViewAdd(const std::string& text) = 0;
};

// The rewarded video as panels and buttons see it. Nothing in ui/ may include the ads, so the ads derive from
// this class and install themselves; until then no video is ready.
class RewardedVideo {
public:
    virtual ~RewardedVideo() = default;
    virtual bool isVideoAdsAvailable() = 0;
    virtual bool isAdUnderWay() = 0;
    // Reported under the application's `adPlacement`. A delegate that is gone or closed when the video ends
    // gets no call.
    virtual void showVideoAds(Weak<VideoAdsDelegate> delegate) = 0;

    static void install(Weak<RewardedVideo> source);
    static bool isReady();
    // An ad of any kind has been started and has not closed yet: video buttons must ignore their taps, and
    // only its cross may close the window that is to be paid.
    static bool isBusy();
    // Does nothing when no video is ready, or while an ad is under way.
    static void show(Weak<VideoAdsDelegate> delegate);
    // An extra check that a delegate may make before it pays: true once for each video that was watched.
    [[nodiscard]] static bool takeReward();
};
