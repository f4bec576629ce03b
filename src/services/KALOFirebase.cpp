#include "services/KALOFirebase.h"

#include "core/JavaClasses.h"
#include "core/TagManager.h"
#include "engine/system/HostMethod.h"

namespace {

template <HostMethod::Name method, class Result = void> Result call(const auto&... arguments) {
    return HostMethod::call<JavaClasses::kFirebaseManager, method, Result>(arguments...);
}

} // namespace

void KALOFirebase::initFireAnalytics() {
    call<"initFireAnalytics">();
}
void KALOFirebase::initGoogleAnalytics() {
    HostMethod::call<JavaClasses::kGoogleAnalytics, "initGoogleAnalytics">();
}
void KALOFirebase::initRemoteConfig() {
    call<"initRemoteConfig">();
}
std::string KALOFirebase::getRemoteConfigValue(const std::string& key) {
    return TagManager::getRemoteConfigValue(key);
}

void KALOFirebase::sendAnalyticsEvent(const std::string& name, const std::string& p1, const std::string& p2,
                                      int value) {
    call<"logAnalyticEvent">(name, p1, p2, value);
}

void KALOFirebase::sendGoogleAnalyticsEvent(const std::string& name, const std::string& p1,
                                            const std::string& p2, int value) {
    HostMethod::call<JavaClasses::kGoogleAnalytics, "sendGoogleAnalyticsEvent">(name, p1, p2, value);
}

void KALOFirebase::sendAudienceNetworkEvent(const std::string& name, const std::string& p1,
                                            const std::string& p2, int value) {
    HostMethod::call<JavaClasses::kFbAudienceNetworkManager, "sendAnalyticsEvent">(name, p1, p2, value);
}

void KALOFirebase::setCurrentScreen(const std::string& screenName, const std::string& screenClass) {
    call<"setCurrentScreen">(screenName, screenClass);
}

void KALOFirebase::initAdmob() {
    call<"initAdmob">();
}
void KALOFirebase::loadRewardedVideoAd(const std::string& unitId) {
    call<"loadRewardedVideoAd">(unitId);
}
void KALOFirebase::showRewardedAd() {
    call<"showRewardedAd">();
}
bool KALOFirebase::isAdsAvailable() {
    return call<"isAdsAvailable", bool>();
}

void KALOFirebase::initInterstitialAd() {
    call<"initInterstitialAd">();
}
void KALOFirebase::loadInterstitialAd(const std::string& unitId) {
    call<"loadInterstitialAd">(unitId);
}
void KALOFirebase::showInterstitialAd() {
    call<"showInterstitialAd">();
}
bool KALOFirebase::isInterstitialAdsAvailable() {
    return call<"isInterstitialAdsAvailable", bool>();
}
void KALOFirebase::initInterstitialAd2() {
    call<"initInterstitialAd2">();
}
void KALOFirebase::loadInterstitialAd2(const std::string& unitId) {
    call<"loadInterstitialAd2">(unitId);
}
void KALOFirebase::initInterstitialAd3() {
    call<"initInterstitialAd3">();
}
void KALOFirebase::loadInterstitialAd3(const std::string& unitId) {
    call<"loadInterstitialAd3">(unitId);
}
