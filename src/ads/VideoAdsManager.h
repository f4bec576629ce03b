#pragma once

#include "engine/tree/Weak.h"
#include "services/AdKinds.h"
#include "ui/RewardedVideo.h"

#include <cstddef>
#include <optional>
#include <string>

// The rewarded waterfall: keeps one video ready and shows it. It walks the remote search order, down after a
// failed load and back up after a good one, and rests when it has run off the end. Most buttons go through
// ConditionalAdsManager, which knows what to do without a video. Lives for the whole run; main thread.
class VideoAdsManager {
public:
    // Starts nothing: `start` is called after the consent answer.
    static VideoAdsManager* sharedManager();
    // For the callbacks of the ad networks. Null before `start`.
    static VideoAdsManager* started();
    // Resets everything to the state at the start of the process.
    static void init();

    // Asks the network each time. False until the main scene has asked for consent.
    bool isVideoAdsAvailable() const;
    // The video is reported under the application's `adPlacement`. Without a video, or while an ad is under
    // way, nothing happens. The delegate is called when a video that was watched to its end has closed; a
    // delegate that is gone or closed by then gets no call.
    void showVideoAds(Weak<VideoAdsDelegate> delegate);
    // If the waterfall has run off the end of its order, it starts to load again.
    void restartAdLoad();

    // -- for the ads themselves

    // Starts the SDKs, and a few seconds later the first load. Further calls do nothing.
    void start();
    // Does nothing once a load has been tried.
    void loadFirstAd();
    void searchOrderLoaded();
    void adLoadComplete();
    void adLoadFailed();
    // To be called when the video has been watched to its end. The reward is paid when the video closes.
    void reward(int amount);
    // To be called when the video has closed.
    void loadRewardAdsComplete();

private:
    void initializeAds();
    void initDependencyAds();
    void setRunningAdType();
    std::string getAdsUnitId() const;
    void loadAds();
    void requestAd();
    void autoAdLoadCallback();
    bool isLoaded() const;
    void startShow();
    void videoAdsShowCompleted();

    std::size_t searchIndex = 0; // may lie past the end of the search order
    // Network and ad unit of the search code that was tried last. A good load moves `searchIndex` back, but
    // `runningAdType` and `adUnitId` stay with the ad.
    std::optional<VideoAdsType> runningAdType;
    std::string adUnitId;
    bool isStarted = false;
    bool hasTriedToLoad = false;
    bool waitsForOrder = false; // loading was tried before the remote settings had arrived
    Weak<VideoAdsDelegate> delegate;
};
