#pragma once

#include "services/AdKinds.h"

#include <string>
#include <vector>

// What the ads hear from here, on the main thread. They register with News<AdListener>::listen.
class AdListener {
public:
    virtual ~AdListener() = default;
    // A fetch of the remote settings has ended. It may end after the first ad was wanted: a waterfall that
    // has asked for nothing yet starts now.
    virtual void searchOrdersLoaded() {}

    // AdMob's rewarded video.
    virtual void onRewardedVideoLoaded() {}
    virtual void onRewardedVideoFailedToLoad() {}
    virtual void onRewardedVideoFinished(double /*amount*/, const std::string& /*rewardType*/) {}
    virtual void onRewardedVideoClosed() {}
};

// The game's one way to analytics, remote settings, AdMob and the messages that the host app receives. It
// lives as long as the process. Functions that only call the host app are safe from any thread; the fields
// belong to the main thread.
class KALOFirebaseManager {
public:
    enum class RewardKind { Gems = 1, Creature = 2 };
    static constexpr int kDefaultRewardGems = 25;

    static KALOFirebaseManager* sharedManager();
    // Returns to the state at the start of the process.
    bool init();

    // -- analytics and remote settings

    // To the audience network, and to the services that the remote settings choose. A text that carries
    // nothing is "0".
    void sendAnalyticsEvent(const std::string& name, const std::string& p1 = "0", const std::string& p2 = "0",
                            int value = 1);
    // A group of screens and one of them: "Battle", "MapDesign".
    void setCurrentScreen(const std::string& screenName, const std::string& screenClass);
    // Empty when the key is not set. Features read their settings through TagManager.
    std::string getRemoteConfigValue(const std::string& key);
    // A failed fetch runs the same steps, with the built-in values.
    void onRemoteFetchCompleted(bool success);

    // -- AdMob

    void showRewardedAd();
    bool isAdsAvailable();
    void loadInterstitialAd(const std::string& unitId);
    void showInterstitialAd();
    bool isInterstitialAdsAvailable();
    // When an interstitial has closed, its slot is loaded again.
    void onFireAdmobInterstitial2AdClosed();
    void onFireAdmobInterstitial3AdClosed();

    // -- rewards from messages

    // For "type=rewardgems&rewardamount=25". Any thread; the gems come once the main scene stands.
    void onFirebaseInAppMessagingParamsReceived(const std::string& payload);
    // Notes the reward of a push message, "firebase=reward&gem=25", and pays it if the game is ready.
    void onFirebaseMessagingParamsReceived(const std::string& payload);
    // The game is ready from now on; pays what is noted.
    void onFirebaseMessagingRewardCollected();

    // The search codes of both waterfalls, empty until a fetch has ended, and the kinds of all codes seen in
    // this run, each once.
    std::vector<int> adSearchOrder;
    std::vector<VideoAdsType> adsTypes;
    std::vector<int> intAdSearchOrder;
    std::vector<InterstitialAdsType> intAdsTypes;

private:
    int messagingRewardAmount = kDefaultRewardGems; // gems, or the creature's id
    RewardKind messagingRewardKind = RewardKind::Gems;
    bool messagingRewardPending = false;
    bool messagingRewardReady = false;
};
