#include "services/KALOFirebaseManager.h"

#include "core/Config.h"
#include "core/TagManager.h"
#include "data/News.h"
#include "services/KALOFirebase.h"
#include "services/KALONetworking.h"
#include "services/KALOTenjin.h"
#include "services/ReportNames.h"

#include <algorithm>

namespace {

// Values of the remote setting that chooses the analytics service. Any other value chooses none.
constexpr int kBothServices = 0, kFirebaseOnly = 1, kGoogleOnly = 2;

// Interstitial slots 2 and 3 load the ad units of these search codes.
constexpr int kSecondSlotCode = 401, kThirdSlotCode = 402;

constexpr char kInterstitialLoad[] = "gaeInterstitial_Load";
constexpr char kInterstitialShow[] = "gaeInterstitial_Show";

template <class Kind>
void adoptOrder(const std::vector<int>& fetched, Kind (*kindOf)(int), std::vector<int>& order,
                std::vector<Kind>& kinds) {
    if (!fetched.empty())
        order = fetched;
    for (int code : order)
        if (std::ranges::find(kinds, kindOf(code)) == kinds.end())
            kinds.push_back(kindOf(code));
}

} // namespace

KALOFirebaseManager* KALOFirebaseManager::sharedManager() {
    static auto* shared = new KALOFirebaseManager;
    return shared;
}

bool KALOFirebaseManager::init() {
    *this = {};
    return true;
}

void KALOFirebaseManager::sendAnalyticsEvent(const std::string& name, const std::string& p1,
                                             const std::string& p2, int value) {
    const int service = TagManager::getAnalyticsService();
    if (service == kBothServices || service == kFirebaseOnly)
        KALOFirebase::sendAnalyticsEvent(name, p1, p2, value);
    if (service == kBothServices || service == kGoogleOnly)
        KALOFirebase::sendGoogleAnalyticsEvent(name, p1, p2, value);
    KALOFirebase::sendAudienceNetworkEvent(name, p1, p2, value);
}

void KALOFirebaseManager::setCurrentScreen(const std::string& screenName, const std::string& screenClass) {
    KALOFirebase::setCurrentScreen(screenName, screenClass);
}

std::string KALOFirebaseManager::getRemoteConfigValue(const std::string& key) {
    return KALOFirebase::getRemoteConfigValue(key);
}

void KALOFirebaseManager::onRemoteFetchCompleted(bool /*success*/) {
    adoptOrder(TagManager::getAdSearchOrder(), videoAdTypeFromSearchOrder, adSearchOrder, adsTypes);
    adoptOrder(TagManager::getIntAdSearchOrder(), interstitialAdTypeFromSearchOrder, intAdSearchOrder,
               intAdsTypes);
    // The main scene has tried to send this event already, but perhaps before the session limit was known.
    KALONetworking::getInstance()->sendCustomEvent(ProgressEvents::kGameOpen);
    if (TagManager::getIsTenjinEnabled() == 1)
        KALOTenjin::initTenjin(Config::sharedManager()->attributionKey);
    News<AdListener>::tell([](AdListener& listener) { listener.searchOrdersLoaded(); });
}

void KALOFirebaseManager::showRewardedAd() {
    KALOFirebase::showRewardedAd();
}

bool KALOFirebaseManager::isAdsAvailable() {
    return KALOFirebase::isAdsAvailable();
}

void KALOFirebaseManager::loadInterstitialAd(const std::string& unitId) {
    KALOFirebase::loadInterstitialAd(unitId);
    sendAnalyticsEvent(kInterstitialLoad);
}

void KALOFirebaseManager::showInterstitialAd() {
    KALOFirebase::showInterstitialAd();
    sendAnalyticsEvent(kInterstitialShow);
}

bool KALOFirebaseManager::isInterstitialAdsAvailable() {
    return KALOFirebase::isInterstitialAdsAvailable();
}

void KALOFirebaseManager::onFireAdmobInterstitial2AdClosed() {
    KALOFirebase::initInterstitialAd2();
    KALOFirebase::loadInterstitialAd2(Config::sharedManager()->adUnit(kSecondSlotCode));
    sendAnalyticsEvent(kInterstitialLoad);
}

void KALOFirebaseManager::onFireAdmobInterstitial3AdClosed() {
    KALOFirebase::initInterstitialAd3();
    KALOFirebase::loadInterstitialAd3(Config::sharedManager()->adUnit(kThirdSlotCode));
    sendAnalyticsEvent(kInterstitialLoad);
}
