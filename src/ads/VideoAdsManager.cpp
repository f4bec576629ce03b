#include "ads/VideoAdsManager.h"

#include "ads/AdBanner.h"
#include "ads/Ads.h"
#include "ads/networks/AdSdks.h"
#include "ads/networks/AdSlot.h"
#include "core/Config.h"
#include "core/GameApplication.h"
#include "core/JavaClasses.h"
#include "core/SettingsKeys.h"
#include "core/TagManager.h"
#include "engine/system/HostMethod.h"
#include "engine/system/Settings.h"
#include "services/Analytics.h"
#include "services/KALOFirebase.h"
#include "services/KALOFirebaseManager.h"
#include "services/KALONetworking.h"

#include <algorithm>
#include <utility>

using namespace JavaClasses;
using enum VideoAdsType;
using AdSdks::Sdk;

namespace {

constexpr float kFirstLoadSeconds = 3, kUnityPollSeconds = 15;
// How many places `searchIndex` goes back after a good load, or from the order's end at a restart.
constexpr std::size_t kStepBack = 2;
constexpr int kLastCode = 1100; // higher codes belong to the interstitial waterfall
constexpr char kImpressionsKey[] = "videoAdsImpression";
constexpr char kNoSource[] = "0";

KALOFirebaseManager& firebase() {
    return *KALOFirebaseManager::sharedManager();
}

constexpr struct Network {
    VideoAdsType kind;
    void (*startSdk)(); // null: the network needs no start of its own
    AdSlot slot;
    const char* showEvent = nullptr;
} kNetworks[] = {
    // clang-format off
    {AdMobRewarded, nullptr,
     {KALOFirebase::loadRewardedVideoAd,
      [](const std::string&) { return firebase().isAdsAvailable(); },
      [](const std::string&) { firebase().showRewardedAd(); }}, "gaeAdsClicked"},
    {AdMobInterstitial, nullptr,
     {[](const std::string& unit) { KALOFirebase::initInterstitialAd(); firebase().loadInterstitialAd(unit); },
      [](const std::string&) { return firebase().isInterstitialAdsAvailable(); },
      [](const std::string&) { firebase().showInterstitialAd(); }}},
    {FacebookRewarded, nullptr,
     AdSlot::in<kFbAudienceNetworkManager, "loadRewardedAd", "", "isRewardedAdLoaded", "showRewardedAd">(),
     "gaeAdsClicked_FBAN"},
    {FacebookInterstitial, nullptr,
     AdSlot::in<kFbAudienceNetworkManager, "initInterstitialAd", "", "isInterstitialAdLoaded",
                "showInterstitialAd">()},
    {IronSourceRewarded, AdSdks::startOnce<Sdk::IronSource, kIronSourceManager>,
     AdSlot::in<kIronSourceManager, "loadRewardedAd", "", "isRewardedAdLoaded", "showRewardedAd", true>()},
    {IronSourceInterstitial, AdSdks::startOnce<Sdk::IronSource, kIronSourceManager>,
     AdSlot::in<kIronSourceManager, "loadInterstitialAd", "", "isInterstitialAdLoaded",
                "showInterstitialAd", true>()},
    {MaxRewarded, AdSdks::startOnce<Sdk::Max, kApplovinMaxAdsManager>,
     AdSlot::in<kApplovinMaxAdsManager, "initRewardedAd", "loadRewardedAd", "isRewardedAdLoaded",
                "showRewardedAd">()},
    {MaxInterstitial, AdSdks::startOnce<Sdk::Max, kApplovinMaxAdsManager>,
     AdSlot::in<kApplovinMaxAdsManager, "initInterstitialAd", "loadInterstitialAd", "isInterstitialAdLoaded",
                "showInterstitialAd">()},
    {Unity, AdSdks::startOnce<Sdk::Unity, kUnityAdsManager>,
     AdSlot::in<kUnityAdsManager, "loadUnityAds", "", "isUnityAdLoaded", "showUnityAd", true>()},
    // clang-format on
};

// "interstitialAdType" chooses a spare slot, which is filled once and never shown.
constexpr int kAdMobSpareSlot = 1, kMaxSpareSlot = 2;
constexpr int kAdMobSpareCode = 401, kMaxSpareCode = 90801;

VideoAdsManager* shared = nullptr;

const Network& networkOf(VideoAdsType kind) {
    return *std::ranges::find(kNetworks, kind, &Network::kind);
}

// Must not be copied: each fetch of the remote settings may replace the order.
const std::vector<int>& order() {
    return firebase().adSearchOrder;
}

const std::string& placement() {
    return GameApplication::sharedApplication()->adPlacement;
}

// Each failed load adds 1 to the index, so `index` may lie beyond the end of the order.
std::size_t steppedBack(std::size_t index) {
    const std::size_t place = std::min(index, order().size());
    return place - std::min(place, kStepBack);
}

// Reports carry the number of the video that is under way.
void beginNextVideo() {
    Ads::count(SettingsKeys::kAdCounter);
    ++KALONetworking::getInstance()->rewardedAdShowCount;
}

void loadSpareSlot() {
    const int type = TagManager::getInterstitialAdType();
    if (type == kAdMobSpareSlot) {
        KALOFirebase::initInterstitialAd2();
        KALOFirebase::loadInterstitialAd2(Config::sharedManager()->adUnit(kAdMobSpareCode));
    } else if (type == kMaxSpareSlot) {
        HostMethod::call<kApplovinMaxAdsFightManager, "initInterstitialAd">(
            Config::sharedManager()->adUnit(kMaxSpareCode));
        HostMethod::call<kApplovinMaxAdsFightManager, "loadInterstitialAd">();
    }
}

} // namespace

VideoAdsManager* VideoAdsManager::sharedManager() {
    if (!shared)
        shared = new VideoAdsManager;
    return shared;
}

VideoAdsManager* VideoAdsManager::started() {
    return shared && shared->isStarted ? shared : nullptr;
}

void VideoAdsManager::init() {
    delete std::exchange(shared, nullptr);
}

// -- start

void VideoAdsManager::start() {
    if (std::exchange(isStarted, true))
        return;
    initializeAds();
    Ads::after(kFirstLoadSeconds, [] { sharedManager()->loadFirstAd(); });
}

void VideoAdsManager::initializeAds() {
    AdSdks::setTestSettings();
    setRunningAdType();
    beginNextVideo();
    KALOFirebase::initAdmob();
    initDependencyAds();
    loadSpareSlot();
    AdBanner::load();
    sendPlainEvent("gaeInterstitial_Load");
}

void VideoAdsManager::initDependencyAds() {
    for (const VideoAdsType kind : firebase().adsTypes)
        if (const auto startSdk = networkOf(kind).startSdk)
            startSdk();
}

void VideoAdsManager::loadFirstAd() {
    if (!hasTriedToLoad)
        loadAds();
}

void VideoAdsManager::searchOrderLoaded() {
    initDependencyAds();
    if (!waitsForOrder)
        return;
    searchIndex = 0; // a stray failure may have moved it
    loadAds();
}

// -- loading

void VideoAdsManager::setRunningAdType() {
    runningAdType.reset();
    if (searchIndex < order().size())
        runningAdType = videoAdTypeFromSearchOrder(order()[searchIndex]);
}

std::string VideoAdsManager::getAdsUnitId() const {
    const int code = order()[searchIndex];
    return code <= kLastCode ? Config::sharedManager()->adUnit(code) : Ads::kNoUnit;
}

void VideoAdsManager::loadAds() {
    hasTriedToLoad = true;
    waitsForOrder = order().empty();
    if (searchIndex >= order().size())
        return;
    setRunningAdType();
    adUnitId = getAdsUnitId();
    if (adUnitId == Ads::kNoUnit)
        return adLoadFailed();
    Ads::reportVideo(Ads::Stage::RequestSent, placement());
    requestAd();
}

void VideoAdsManager::requestAd() {
    // IronSource and Unity may hold a video that nobody has asked for.
    const bool loadsByItself = runningAdType == IronSourceRewarded || runningAdType == Unity;
    if (!loadsByItself || !isLoaded())
        networkOf(*runningAdType).slot.load(adUnitId);
    if (runningAdType == Unity)
        Ads::after(kUnityPollSeconds, [] { sharedManager()->autoAdLoadCallback(); });
}

// Runs `kUnityPollSeconds` after a request to Unity, and finds out whether the ad has loaded. If the
// waterfall has moved on to another network by then, this is done only for IronSource.
void VideoAdsManager::autoAdLoadCallback() {
    if (runningAdType == Unity || runningAdType == IronSourceRewarded ||
        runningAdType == IronSourceInterstitial)
        isLoaded() ? adLoadComplete() : adLoadFailed();
}

void VideoAdsManager::adLoadComplete() {
    searchIndex = steppedBack(searchIndex);
    firebase().sendAnalyticsEvent("gaeRewardVideo", "AdsReceived");
    Ads::reportVideo(Ads::Stage::LoadComplete, kNoSource);
}

void VideoAdsManager::adLoadFailed() {
    if (++searchIndex >= order().size())
        return;
    loadAds();
    Ads::reportVideo(Ads::Stage::LoadFailed, kNoSource);
}

void VideoAdsManager::restartAdLoad() {
    if (!isStarted || searchIndex < order().size())
        return;
    searchIndex = steppedBack(order().size());
    loadAds();
    Ads::reportVideo(Ads::Stage::LoadFailed, kNoSource);
}

// -- showing

bool VideoAdsManager::isLoaded() const {
    return runningAdType && networkOf(*runningAdType).slot.isLoaded(adUnitId);
}

bool VideoAdsManager::isVideoAdsAvailable() const {
    return GameApplication::sharedApplication()->adsStarted && isLoaded();
}

void VideoAdsManager::showVideoAds(Weak<VideoAdsDelegate> asker) {
    if (Ads::isUnderWay() || !isVideoAdsAvailable())
        return;
    Ads::noteShow();
    // A completion that is left over from an earlier video must not pay for this one.
    Settings::setBool(SettingsKeys::kIsAdWatchCompleted, false);
    Ads::sendEventWithLevel("gaeAdsShow");
    delegate = asker;
    Ads::reportVideo(Ads::Stage::Shown, placement());
    startShow();
}

void VideoAdsManager::startShow() {
    if (!isLoaded()) // the video may just have expired
        return;
    const Network& network = networkOf(*runningAdType);
    network.slot.show(adUnitId);
    if (network.showEvent)
        Ads::sendEventWithLevel(network.showEvent);
}

void VideoAdsManager::reward(int amount) {
    Settings::setBool(SettingsKeys::kIsAdWatchCompleted, true);
    Settings::setInt(SettingsKeys::kWatchAdRewardAmount, amount);
    ++GameApplication::sharedApplication()->videoAdsShownCount;
    Ads::sendEventWithLevel("gaeAdsShowCompleted");
    Ads::reportVideo(Ads::Stage::ShowComplete, placement());
}

void VideoAdsManager::loadRewardAdsComplete() {
    Ads::noteEnd();
    const auto asker = Ads::takeAsker(delegate);
    if (asker && Settings::getBool(SettingsKeys::kIsAdWatchCompleted))
        asker->provideContentForViewAdd("rewarded Add");
    Settings::setBool(SettingsKeys::kIsAdWatchCompleted, false);
    videoAdsShowCompleted();
    loadAds();
}

void VideoAdsManager::videoAdsShowCompleted() {
    Ads::count(kImpressionsKey);
    beginNextVideo();
    Ads::countImpression();
}
