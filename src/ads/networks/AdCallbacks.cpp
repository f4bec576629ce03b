// What the ad networks' Java classes report; FirebaseManager, which shows AdMob's videos, reports to
// services/Callbacks.cpp. Only the host app calls these functions. All reports on an ad take the same queue
// to the main thread: the reward is paid only if a video's completion arrives before its close.
#include "ads/AdMobController.h"
#include "ads/GDPRConsentManager.h"
#include "ads/InterStitialAdsManager.h"
#include "core/PlayQueue.h"
#include "engine/system/HostCallback.h"

// Of no use to the game, but Java throws when it calls a native method that is not there.
#define UNUSED_CALLBACK(...)                                                                                 \
    HOST_CALLBACK_ANY_THREAD(__VA_ARGS__) {}

// -- consent

HOST_CALLBACK_ANY_THREAD(ConsentManager, onConsentResult, (bool)consented) {
    PlayQueue::post([consented] { GDPRConsentManager::onConsentResult(consented); });
}

// -- rewarded videos

#define VIDEO_LOAD_CALLBACKS(type)                                                                           \
    HOST_CALLBACK(type, onRewardedAdLoaded, (std::string)text) {                                             \
        AdMobController::sharedManager()->onRewardedVideoLoaded();                                           \
    }                                                                                                        \
    HOST_CALLBACK(type, onRewardedError, (std::string)text, (std::string)error) {                            \
        AdMobController::sharedManager()->onRewardedVideoFailedToLoad();                                     \
    }

#define VIDEO_SHOW_CALLBACKS(type)                                                                           \
    HOST_CALLBACK(type, onRewardedVideoCompleted, (std::string)rewardType, (double)amount) {                 \
        AdMobController::sharedManager()->onRewardedVideoFinished(amount, rewardType);                       \
    }                                                                                                        \
    HOST_CALLBACK(type, onRewardedVideoClosed, (std::string)text) {                                          \
        AdMobController::sharedManager()->onRewardedVideoClosed();                                           \
    }

VIDEO_LOAD_CALLBACKS(ApplovinMaxAdsManager)
VIDEO_SHOW_CALLBACKS(ApplovinMaxAdsManager)
VIDEO_LOAD_CALLBACKS(IronSourceManager)
VIDEO_SHOW_CALLBACKS(IronSourceManager)
VIDEO_LOAD_CALLBACKS(FBAudienceNetworkManager)
VIDEO_SHOW_CALLBACKS(FBAudienceNetworkManager)
VIDEO_SHOW_CALLBACKS(UnityAdsManager)

HOST_CALLBACK(UnityAdsManager, onRewardedAdLoaded) {
    AdMobController::sharedManager()->onRewardedVideoLoaded();
}

HOST_CALLBACK(UnityAdsManager, onRewardedError) {
    AdMobController::sharedManager()->onRewardedVideoFailedToLoad();
}

// -- interstitials; the waterfall ascribes every report to its current network

#define INTERSTITIAL_CALLBACK(type, handler)                                                                 \
    HOST_CALLBACK(type, handler) {                                                                           \
        if (auto* const waterfall = InterStitialAdsManager::started())                                       \
            waterfall->handler();                                                                            \
    }

#define INTERSTITIAL_CALLBACKS(type)                                                                         \
    INTERSTITIAL_CALLBACK(type, onIntLoaded)                                                                 \
    INTERSTITIAL_CALLBACK(type, onIntFailedToLoad)                                                           \
    INTERSTITIAL_CALLBACK(type, onIntFailedToShow)                                                           \
    INTERSTITIAL_CALLBACK(type, onIntClosed)

INTERSTITIAL_CALLBACKS(ads_admob_interstitial_mediation_AdmobIntMedAdsAndroid)
INTERSTITIAL_CALLBACKS(ads_fbaudience_interstitial_mediation_FBIntMedAdsAndroid)
INTERSTITIAL_CALLBACKS(ads_applovinmax_interstitial_mediation_ApplovinMaxIntMedAdsAndroid)
INTERSTITIAL_CALLBACKS(ads_ironsource_interstitial_mediation_IronSourceIntMedAdsAndroid)
INTERSTITIAL_CALLBACKS(ads_unity_interstitial_mediation_UnityIntMedAdsAndroid)

// -- banners and slots that nobody waits for

#define BANNER_CALLBACKS(type)                                                                               \
    UNUSED_CALLBACK(type, onBannerAdLoaded)                                                                  \
    UNUSED_CALLBACK(type, onBannerAdLoadFailed)                                                              \
    UNUSED_CALLBACK(type, onBannerAdClicked)                                                                 \
    UNUSED_CALLBACK(type, onBannerAdShow)                                                                    \
    UNUSED_CALLBACK(type, onBannerAdRemove)

#define SPARE_SLOT_CALLBACKS(type)                                                                           \
    UNUSED_CALLBACK(type, onInterstitialAdError, (std::string)error)                                         \
    UNUSED_CALLBACK(type, onInterstitialAdLoaded)                                                            \
    UNUSED_CALLBACK(type, onInterstitialAdClosed)

BANNER_CALLBACKS(ApplovinMaxAdsManager)
BANNER_CALLBACKS(IronSourceManager)
SPARE_SLOT_CALLBACKS(ApplovinMaxAdsFightManager)
SPARE_SLOT_CALLBACKS(ApplovinMaxAdsJumpManager)

UNUSED_CALLBACK(FBAudienceNetworkManager, onInterstitialLoad, (bool)loaded, (int)code)
UNUSED_CALLBACK(FBAudienceNetworkManager, onInterstitialDisplayed)
UNUSED_CALLBACK(FBAudienceNetworkManager, onInterstitialDismissed)
UNUSED_CALLBACK(FBAudienceNetworkManager, onError)
UNUSED_CALLBACK(FBAudienceNetworkManager, onAdLoaded)
UNUSED_CALLBACK(FBAudienceNetworkManager, onAdClicked)
UNUSED_CALLBACK(FBAudienceNetworkManager, onLoggingImpression)
UNUSED_CALLBACK(FBAudienceNetworkManager, onRewardedAdClicked, (std::string)text)
UNUSED_CALLBACK(FBAudienceNetworkManager, onRewardedLoggingImpression, (std::string)text)
