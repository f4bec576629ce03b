#pragma once

#include "engine/tree/Weak.h"
#include "services/AdKinds.h"

#include <cstddef>
#include <string>

// Hears that its interstitial has closed, however early. Main thread.
class InterstitialAdsDelegate {
public:
    virtual ~InterstitialAdsDelegate() = default;
    virtual void provideContentForIntAd() = 0;
};

// The interstitial waterfall: keeps one full-screen ad ready and shows it. It walks the remote search order
// like VideoAdsManager, but can't be restarted: once it has run off the end it rests for good. Screens go
// through `Ads::showInterstitial`. The manager lives for the whole run; main thread.
class InterStitialAdsManager {
public:
    // Starts nothing: the ads wait for the consent answer.
    static InterStitialAdsManager* sharedManager();
    // For the callbacks of the ad networks. Null until the ads have been started.
    static InterStitialAdsManager* started();
    // Puts the manager back to its state at the start of the process.
    static void init();

    // Asks the network each time. False until the main scene has asked for consent.
    bool isAdsAvailable() const;
    // Does nothing when no ad is ready, or while another ad is under way. Otherwise `delegate`, even a null
    // one, takes the place of the last ad's delegate.
    void showAds(Weak<InterstitialAdsDelegate> delegate = nullptr);

    std::string adSource = "init"; // the place in the game, for the reports

    // -- for the ads themselves

    // Starts the SDKs a moment later, and loads the first ad a few seconds after that.
    void lazyInitializeAds();
    void initDependencyAds();
    void loadAds();
    void searchOrderLoaded();
    void onIntLoaded();
    void onIntFailedToLoad();
    void onIntFailedToShow();
    void onIntClosed();

private:
    static constexpr float kFirstUnityPollSeconds = 15, kUnityPollSeconds = 5;

    void initializeAds();
    void setRunningAdType();
    void autoAdLoadCallback();
    bool isLoaded() const;
    void stepBack();

    std::size_t searchIndex = 0; // may lie past the end of the search order
    // Network and ad unit of the search code that was tried last, even if `searchIndex` has moved since.
    InterstitialAdsType runningAdType = InterstitialAdsType::None;
    std::string adUnitId;
    float unityPollDelay = kFirstUnityPollSeconds;
    bool isStarted = false;
    bool waitsForOrder = false; // loading was tried before the remote settings had arrived
    Weak<InterstitialAdsDelegate> delegate;
};
