#pragma once

#include <string>

// The static Java methods behind analytics, remote settings and AdMob, one for one. The start-up and the ads
// call some of them directly; everything else goes through KALOFirebaseManager. A method that the host app
// lacks does nothing and returns false or an empty text. Safe from any thread.
class KALOFirebase {
public:
    // The start-up calls the first three functions in this order. `initRemoteConfig` starts the fetch, whose
    // end the host app reports later.
    static void initFireAnalytics();
    static void initGoogleAnalytics();
    static void initRemoteConfig();
    static std::string getRemoteConfigValue(const std::string& key);

    static void sendAnalyticsEvent(const std::string& name, const std::string& p1, const std::string& p2,
                                   int value);
    static void sendGoogleAnalyticsEvent(const std::string& name, const std::string& p1,
                                         const std::string& p2, int value);
    static void sendAudienceNetworkEvent(const std::string& name, const std::string& p1,
                                         const std::string& p2, int value);
    static void setCurrentScreen(const std::string& screenName, const std::string& screenClass);

    static void initAdmob();
    static void loadRewardedVideoAd(const std::string& unitId);
    static void showRewardedAd();
    static bool isAdsAvailable();

    // The host app has three slots for interstitials.
    static void initInterstitialAd();
    static void loadInterstitialAd(const std::string& unitId);
    static void showInterstitialAd();
    static bool isInterstitialAdsAvailable();
    static void initInterstitialAd2();
    static void loadInterstitialAd2(const std::string& unitId);
    static void initInterstitialAd3();
    static void loadInterstitialAd3(const std::string& unitId);
};
