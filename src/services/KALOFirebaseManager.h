#pragma once

#include "services/AdKinds.h"

#include <string>
#include <vector>

// What the ads are told about AdMob's videos and the remote settings, on the main thread. Listeners register
// with News<AdListener>::listen.
class AdListener {
public:
    virtual ~AdListener() = default;
    // A fetch of the remote settings has ended. A waterfall that was waiting for its search order must start
    // now.
    virtual void searchOrdersLoaded() {}

    // AdMob's rewarded video.
    virtual void onRewardedVideoLoaded() {}
    virtual void onRewardedVideoFailedToLoad() {}
    virtual void onRewardedVideoFinished(double /*amount*/, const std::string& /*rewardType*/) {}
    virtual void onRewardedVideoClosed() {}
};

// The game's way to analytics, remote settings, AdMob and the messages that the host app receives. It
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

    // Sends to the audience network, and to the services that the remote settings choose. `p1` and `p2` are
    // "0" when unused.
    void sendAnalyticsEvent(const std::string& name, const std::string& p1 = "0", const std::string& p2 = "0",
                            int value = 1);
    // Reports the current screen by its group and its class, such as "Battle" and "MapDesign".
    void setCurrentScreen(const std::string& screenName, const std::string& screenClass);
    // Empty when the key is not set. Features read their settings through TagManager.
    std::string getRemoteConfigValue(const std::string& key);
    // Treats a failed fetch like a successful one.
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

    // Pays gems for "type=rewardgems&rewardamount=25", once the main scene is open. Safe from any thread.
    void onFirebaseInAppMessagingParamsReceived(const std::string& payload);
    // Notes the reward of a push message, "firebase=reward&gem=25", and pays it if the game is ready.
    void onFirebaseMessagingParamsReceived(const std::string& payload);
    // To be called when the game is ready. Pays the noted reward, if there is one.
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
