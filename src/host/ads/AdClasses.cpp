#include "host/ads/AdClasses.h"

#include <algorithm>

using namespace AdClasses;
using enum Slot::Kind;

namespace {

constexpr char kAdMob[] = "FirebaseManager";
constexpr char kFacebook[] = "FBAudienceNetworkManager";
constexpr char kIronSource[] = "IronSourceManager";
constexpr char kMax[] = "ApplovinMaxAdsManager";
constexpr char kMaxFight[] = "ApplovinMaxAdsFightManager";
constexpr char kUnity[] = "UnityAdsManager";
constexpr char kAdMobAdapter[] = "ads/admob/interstitial/mediation/AdmobIntMedAdsAndroid";
constexpr char kFacebookAdapter[] = "ads/fbaudience/interstitial/mediation/FBIntMedAdsAndroid";
constexpr char kIronSourceAdapter[] = "ads/ironsource/interstitial/mediation/IronSourceIntMedAdsAndroid";
constexpr char kMaxAdapter[] = "ads/applovinmax/interstitial/mediation/ApplovinMaxIntMedAdsAndroid";
constexpr char kUnityAdapter[] = "ads/unity/interstitial/mediation/UnityIntMedAdsAndroid";

// The game ignores these arguments of the callbacks.
constexpr char kText[] = "test";
constexpr double kAmount = 1;
constexpr int kNoFill = 1001;

Slot video(const char* type, Method load, Method isLoaded, Method show) {
    const Callback closed{"onRewardedVideoClosed", {kText}};
    return {type,
            Video,
            load,
            isLoaded,
            show,
            {"onRewardedAdLoaded", {kText}},
            {"onRewardedError", {kText, kText}},
            closed,
            {"onRewardedVideoCompleted", {kText, kAmount}},
            closed};
}

Slot unityVideo() {
    Slot slot = video(kUnity, {"loadUnityAds", "(S)V"}, {"isUnityAdLoaded", "(S)Z"}, {"showUnityAd", "(S)V"});
    slot.loaded.arguments = slot.failedToLoad.arguments = {};
    return slot;
}

Slot adapter(const char* type, bool namesUnit) {
    return {.type = type,
            .kind = Interstitial,
            .load = {"loadIntAds", "(S)V"},
            .isLoaded = {"isIntAdLoaded", namesUnit ? "(S)Z" : "()Z"},
            .show = {"showIntAd", namesUnit ? "(S)V" : "()V"},
            .loaded = {"onIntLoaded"},
            .failedToLoad = {"onIntFailedToLoad"},
            .failedToShow = {"onIntFailedToShow"},
            .closed = {"onIntClosed"}};
}

Slot banner(const char* type) {
    return {.type = type,
            .kind = Banner,
            .load = {"loadBannerAd"},
            .isLoaded = {"isBannerAdsAvailable", "()Z"},
            .show = {"showBannerAd", "(I)V"},
            .loaded = {"onBannerAdLoaded"},
            .failedToLoad = {"onBannerAdLoadFailed"}};
}

} // namespace

const std::vector<Slot>& AdClasses::slots() {
    static const auto& all = *new std::vector<Slot>{
        {.type = kAdMob,
         .kind = Video,
         .load = {"loadRewardedVideoAd", "(S)V"},
         .isLoaded = {"isAdsAvailable", "()Z"},
         .show = {"showRewardedAd"},
         .loaded = {"onFireAdmobRewardedVideoAdLoaded", {kText}},
         .failedToLoad = {"onFireAdmobRewardedVideoAdFailedToLoad", {kText}},
         .failedToShow = {"onFireAdmobRewardedVideoAdClosed", {kText}},
         .completed = {"onFireAdMobRewarded", {kText, kText, kAmount}},
         .closed = {"onFireAdmobRewardedVideoAdClosed", {kText}}},
        video(kFacebook, {"loadRewardedAd", "(S)V"}, {"isRewardedAdLoaded", "()Z"}, {"showRewardedAd"}),
        video(kIronSource, {"loadRewardedAd", "(S)V"}, {"isRewardedAdLoaded", "(S)Z"},
              {"showRewardedAd", "(S)V"}),
        video(kMax, {"loadRewardedAd"}, {"isRewardedAdLoaded", "()Z"}, {"showRewardedAd"}),
        unityVideo(),

        adapter(kAdMobAdapter, false),
        adapter(kFacebookAdapter, false),
        adapter(kIronSourceAdapter, true),
        adapter(kMaxAdapter, false),
        adapter(kUnityAdapter, true),

        banner(kIronSource),
        banner(kMax),

        // The remote setting "adSearchOrder2" can put these interstitials among the rewarded videos.
        {kAdMob,
         Interstitial,
         {"loadInterstitialAd", "(S)V"},
         {"isInterstitialAdsAvailable", "()Z"},
         {"showInterstitialAd"}},
        {.type = kFacebook,
         .kind = Interstitial,
         .load = {"initInterstitialAd", "(S)V"},
         .isLoaded = {"isInterstitialAdLoaded", "()Z"},
         .show = {"showInterstitialAd"},
         .loaded = {"onInterstitialLoad", {true, 0}},
         .failedToLoad = {"onInterstitialLoad", {false, kNoFill}},
         .closed = {"onInterstitialDismissed"}},
        {kIronSource,
         Interstitial,
         {"loadInterstitialAd", "(S)V"},
         {"isInterstitialAdLoaded", "(S)Z"},
         {"showInterstitialAd", "(S)V"}},
        {kMax,
         Interstitial,
         {"loadInterstitialAd"},
         {"isInterstitialAdLoaded", "()Z"},
         {"showInterstitialAd"}},

        // The game never shows these.
        {.type = kAdMob,
         .kind = Interstitial,
         .load = {"loadInterstitialAd2", "(S)V"},
         .loaded = {"onFireAdmobInterstitial2AdLoaded", {kText}},
         .failedToLoad = {"onFireAdmobInterstitial2AdFailedToLoad", {kText}}},
        {.type = kAdMob,
         .kind = Interstitial,
         .load = {"loadInterstitialAd3", "(S)V"},
         .loaded = {"onFireAdmobInterstitial3AdLoaded", {kText}},
         .failedToLoad = {"onFireAdmobInterstitial3AdFailedToLoad", {kText}}},
        {.type = kMaxFight,
         .kind = Interstitial,
         .load = {"loadInterstitialAd"},
         .loaded = {"onInterstitialAdLoaded"},
         .failedToLoad = {"onInterstitialAdError", {kText}}},
    };
    return all;
}

const std::vector<QuietMethod>& AdClasses::quietMethods() {
    static const auto& all = *new std::vector<QuietMethod>{
        {kAdMob, {"initAdmob"}},
        {kAdMob, {"initInterstitialAd"}},
        {kAdMob, {"initInterstitialAd2"}},
        {kAdMob, {"initInterstitialAd3"}},
        {kFacebook, {"setTestSettings"}},
        {kIronSource, {"initIronSourceAds", "(S)V"}},
        {kIronSource, {"initBannerAd", "(S)V"}},
        {kMax, {"initApplovinMax"}},
        {kMax, {"initRewardedAd", "(S)V"}},
        {kMax, {"initInterstitialAd", "(S)V"}},
        {kMax, {"initBannerAd", "(S)V"}},
        {kMaxFight, {"initInterstitialAd", "(S)V"}},
        {kUnity, {"initUnityAds", "(S)V"}},
        {kIronSourceAdapter, {"initIronSourceAds", "(S)V"}},
        {kIronSourceAdapter, {"setInstanceIds", "(S)V"}},
        {kMaxAdapter, {"initApplovinMax"}},
        {kUnityAdapter, {"initUnityAds", "(S)V"}},
        {kUnityAdapter, {"setInstanceIds", "(S)V"}},
    };
    return all;
}

std::string AdClasses::shortName(const std::string& type) {
    return type.substr(type.rfind('/') + 1);
}

bool AdClasses::has(const std::string& name) {
    return name == kConsent ||
           std::ranges::any_of(slots(), [&](const Slot& slot) { return shortName(slot.type) == name; });
}
