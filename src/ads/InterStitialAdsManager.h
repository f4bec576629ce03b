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
// like VideoAdsManager, but by other steps, and once it has run off the end it rests for good. Screens go
// through `Ads::showInterstitial`. For the whole run; main thread.
class InterStitialAdsManager {
public:
    // Starts nothing: that waits for the consent answer.
    static InterStitialAdsManager* sharedManager();
    // For the networks' news: null before the start.
    static InterStitialAdsManager* started();
    // As at the start of the process.
    static void init();

    // Asks the network each time. False until the main scene has asked for consent.
    bool isAdsAvailable() const;
    // Without an ad, or while one is under way, nothing happens. Otherwise the delegate, even a null one,
    // replaces an earlier one.
    void showAds(Weak<InterstitialAdsDelegate> delegate = nullptr);

    std::string adSource = "init"; // names the place in reports, until somebody sets another

    // -- for the ads themselves

    // Starts the SDKs a moment later, and loads a few seconds after that.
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

    std::size_t searchIndex = 0; // may lie past the end
    // Of the code that was asked last. A load moves the index on, but these stay with the ad.
    InterstitialAdsType runningAdType = InterstitialAdsType::None;
    std::string adUnitId;
    float unityPollDelay = kFirstUnityPollSeconds;
    bool isStarted = false;
    bool waitsForOrder = false; // a load step has come before the remote settings
    Weak<InterstitialAdsDelegate> delegate;
};
