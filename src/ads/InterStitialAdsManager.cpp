#include "ads/InterStitialAdsManager.h"

#include "ads/Ads.h"
#include "ads/networks/AdSdks.h"
#include "ads/networks/AdSlot.h"
#include "core/Config.h"
#include "core/GameApplication.h"
#include "core/JavaClasses.h"
#include "core/SettingsKeys.h"
#include "services/KALOFirebaseManager.h"
#include "services/KALONetworking.h"

#include <algorithm>
#include <utility>

using namespace JavaClasses;
using enum InterstitialAdsType;
using AdSdks::Sdk;

namespace {

constexpr float kStartSeconds = 1, kFirstLoadSeconds = 3;

// The Java classes of all networks have the same methods.
template <HostMethod::Name javaClass, bool keepsSeveralUnits = false> constexpr AdSlot slotIn() {
    return AdSlot::in<javaClass, "loadIntAds", "", "isIntAdLoaded", "showIntAd", keepsSeveralUnits>();
}

constexpr struct Network {
    InterstitialAdsType kind;
    AdSlot slot;
    void (*startSdk)() = nullptr;
    void (*setInstanceIds)(const std::string& units) = nullptr;
} kNetworks[] = {
    {Facebook, slotIn<kFbIntMedAds>()},
    {AdMob, slotIn<kAdmobIntMedAds>()}, // started by the rewarded waterfall
    {IronSource, slotIn<kIronSourceIntMedAds, true>(),
     AdSdks::startOnce<Sdk::IronSource, kIronSourceIntMedAds>, AdSdks::setInstanceIds<kIronSourceIntMedAds>},
    {Max, slotIn<kApplovinMaxIntMedAds>(), AdSdks::startOnce<Sdk::Max, kApplovinMaxIntMedAds>},
    {Unity, slotIn<kUnityIntMedAds, true>(), AdSdks::startOnce<Sdk::Unity, kUnityIntMedAds>,
     AdSdks::setInstanceIds<kUnityIntMedAds>},
};

InterStitialAdsManager* shared = nullptr;

const Network* networkOf(InterstitialAdsType kind) {
    const auto* const row = std::ranges::find(kNetworks, kind, &Network::kind);
    return row == std::end(kNetworks) ? nullptr : row;
}

// Read anew at each use: a fetch of the remote settings may replace the order.
const std::vector<int>& order() {
    return KALOFirebaseManager::sharedManager()->intAdSearchOrder;
}

// Codes of the rewarded waterfall have no unit here.
std::string unitOf(int code) {
    return interstitialAdTypeFromSearchOrder(code) == None ? Ads::kNoUnit
                                                           : Config::sharedManager()->adUnit(code);
}

std::string unitsOf(InterstitialAdsType kind) {
    std::string units;
    for (const int code : order())
        if (interstitialAdTypeFromSearchOrder(code) == kind)
            units += (units.empty() ? "" : ",") + unitOf(code);
    return units;
}

} // namespace

InterStitialAdsManager* InterStitialAdsManager::sharedManager() {
    if (!shared) {
        shared = new InterStitialAdsManager;
        Ads::count(SettingsKeys::kIntAdCounter);
    }
    return shared;
}

InterStitialAdsManager* InterStitialAdsManager::started() {
    return shared && shared->isStarted ? shared : nullptr;
}

void InterStitialAdsManager::init() {
    delete std::exchange(shared, nullptr);
}

// -- start

void InterStitialAdsManager::lazyInitializeAds() {
    Ads::after(kStartSeconds, [] { sharedManager()->initializeAds(); });
}

void InterStitialAdsManager::initializeAds() {
    AdSdks::setTestSettings();
    setRunningAdType();
    initDependencyAds();
    Ads::after(kFirstLoadSeconds, [] { sharedManager()->loadAds(); });
}

void InterStitialAdsManager::initDependencyAds() {
    isStarted = true;
    for (const InterstitialAdsType kind : KALOFirebaseManager::sharedManager()->intAdsTypes) {
        const Network* const network = networkOf(kind);
        if (!network || !network->startSdk)
            continue;
        network->startSdk();
        if (network->setInstanceIds)
            network->setInstanceIds(unitsOf(kind));
    }
}

void InterStitialAdsManager::searchOrderLoaded() {
    initDependencyAds();
    if (!waitsForOrder)
        return;
    searchIndex = 0; // a stray failure may have moved it
    loadAds();
}

// -- loading

void InterStitialAdsManager::setRunningAdType() {
    runningAdType =
        searchIndex < order().size() ? interstitialAdTypeFromSearchOrder(order()[searchIndex]) : None;
}

void InterStitialAdsManager::loadAds() {
    waitsForOrder = order().empty();
    if (searchIndex >= order().size())
        return;
    setRunningAdType();
    adUnitId = unitOf(order()[searchIndex]);
    if (adUnitId == Ads::kNoUnit)
        return onIntFailedToLoad();

    Ads::reportInterstitial(Ads::Stage::RequestSent, adSource);
    const AdSlot& slot = networkOf(runningAdType)->slot;
    // A slot that keeps several units may still hold an ad of this unit.
    if (!slot.keepsSeveralUnits || !isLoaded())
        slot.load(adUnitId);
    if (runningAdType == Unity)
        Ads::after(std::exchange(unityPollDelay, kUnityPollSeconds),
                   [] { sharedManager()->autoAdLoadCallback(); });
}

void InterStitialAdsManager::autoAdLoadCallback() {
    if (runningAdType == Unity)
        isLoaded() ? onIntLoaded() : onIntFailedToLoad();
}

void InterStitialAdsManager::stepBack() {
    searchIndex = std::min(searchIndex, order().size()); // each failure raises it, even beyond the end
    if (searchIndex > 0)
        --searchIndex;
}

void InterStitialAdsManager::onIntLoaded() {
    Ads::reportInterstitial(Ads::Stage::LoadComplete, adSource);
    stepBack();
    Ads::sendEventWithLevel("gaeinterstial_load");
}

void InterStitialAdsManager::onIntFailedToLoad() {
    Ads::reportInterstitial(Ads::Stage::LoadFailed, adSource);
    ++searchIndex;
    loadAds();
}

// -- showing

bool InterStitialAdsManager::isLoaded() const {
    const Network* const network = networkOf(runningAdType);
    return network && network->slot.isLoaded(adUnitId);
}

bool InterStitialAdsManager::isAdsAvailable() const {
    return GameApplication::sharedApplication()->adsStarted && isLoaded();
}

void InterStitialAdsManager::showAds(Weak<InterstitialAdsDelegate> asker) {
    if (Ads::isUnderWay() || !isAdsAvailable())
        return;
    Ads::noteShow();
    Ads::sendEventWithLevel("gaeinterstial_Show");
    delegate = asker;
    Ads::reportInterstitial(Ads::Stage::Shown, adSource);
    networkOf(runningAdType)->slot.show(adUnitId);
}

void InterStitialAdsManager::onIntFailedToShow() {
    Ads::noteEnd();
    stepBack();
    loadAds();
}

void InterStitialAdsManager::onIntClosed() {
    Ads::noteEnd();
    Ads::reportInterstitial(Ads::Stage::ShowComplete, adSource);
    Ads::count(SettingsKeys::kIntAdCounter);
    ++KALONetworking::getInstance()->interstitialClosedCount;

    const auto firstUnity = std::ranges::find(order(), Unity, interstitialAdTypeFromSearchOrder);
    if (runningAdType == Unity && firstUnity != order().end())
        searchIndex = firstUnity - order().begin();
    else
        stepBack();

    if (const auto asker = std::exchange(delegate, nullptr).lock())
        asker->provideContentForIntAd();
    loadAds();
    Ads::countImpression();
}
