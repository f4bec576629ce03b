#include "services/KALOFirebase.h"

#include "core/JavaClasses.h"
#include "core/TagManager.h"
#include "engine/system/HostBridge.h"

namespace {

constexpr char kEventDescriptor[] = "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;I)V";

void tell(const char* method) {
    HostBridge::call(JavaClasses::kFirebaseManager, method, "()V");
}

void tell(const char* method, const std::string& text) {
    HostBridge::call(JavaClasses::kFirebaseManager, method, "(Ljava/lang/String;)V", {text});
}

bool ask(const char* method) {
    return HostBridge::callBool(JavaClasses::kFirebaseManager, method, "()Z");
}

} // namespace

void KALOFirebase::initFireAnalytics() {
    tell("initFireAnalytics");
}
void KALOFirebase::initGoogleAnalytics() {
    HostBridge::call(JavaClasses::kGoogleAnalytics, "initGoogleAnalytics", "()V");
}
void KALOFirebase::initRemoteConfig() {
    tell("initRemoteConfig");
}
std::string KALOFirebase::getRemoteConfigValue(const std::string& key) {
    return TagManager::getRemoteConfigValue(key);
}

void KALOFirebase::sendAnalyticsEvent(const std::string& name, const std::string& p1, const std::string& p2,
                                      int value) {
    HostBridge::call(JavaClasses::kFirebaseManager, "logAnalyticEvent", kEventDescriptor,
                     {name, p1, p2, value});
}

void KALOFirebase::sendGoogleAnalyticsEvent(const std::string& name, const std::string& p1,
                                            const std::string& p2, int value) {
    HostBridge::call(JavaClasses::kGoogleAnalytics, "sendGoogleAnalyticsEvent", kEventDescriptor,
                     {name, p1, p2, value});
}

void KALOFirebase::sendAudienceNetworkEvent(const std::string& name, const std::string& p1,
                                            const std::string& p2, int value) {
    HostBridge::call(JavaClasses::kFbAudienceNetworkManager, "sendAnalyticsEvent", kEventDescriptor,
                     {name, p1, p2, value});
}

void KALOFirebase::setCurrentScreen(const std::string& screenName, const std::string& screenClass) {
    HostBridge::call(JavaClasses::kFirebaseManager, "setCurrentScreen",
                     "(Ljava/lang/String;Ljava/lang/String;)V", {screenName, screenClass});
}

void KALOFirebase::initAdmob() {
    tell("initAdmob");
}
void KALOFirebase::loadRewardedVideoAd(const std::string& unitId) {
    tell("loadRewardedVideoAd", unitId);
}
void KALOFirebase::showRewardedAd() {
    tell("showRewardedAd");
}
bool KALOFirebase::isAdsAvailable() {
    return ask("isAdsAvailable");
}

void KALOFirebase::initInterstitialAd() {
    tell("initInterstitialAd");
}
void KALOFirebase::loadInterstitialAd(const std::string& unitId) {
    tell("loadInterstitialAd", unitId);
}
void KALOFirebase::showInterstitialAd() {
    tell("showInterstitialAd");
}
bool KALOFirebase::isInterstitialAdsAvailable() {
    return ask("isInterstitialAdsAvailable");
}
void KALOFirebase::initInterstitialAd2() {
    tell("initInterstitialAd2");
}
void KALOFirebase::loadInterstitialAd2(const std::string& unitId) {
    tell("loadInterstitialAd2", unitId);
}
void KALOFirebase::initInterstitialAd3() {
    tell("initInterstitialAd3");
}
void KALOFirebase::loadInterstitialAd3(const std::string& unitId) {
    tell("loadInterstitialAd3", unitId);
}
