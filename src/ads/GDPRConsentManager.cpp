#include "ads/GDPRConsentManager.h"

#include "ads/InterStitialAdsManager.h"
#include "ads/VideoAdsManager.h"
#include "core/JavaClasses.h"
#include "engine/system/HostMethod.h"

void GDPRConsentManager::getConsent() {
    HostMethod::call<JavaClasses::kConsentManager, "getConsentNative">();
}

void GDPRConsentManager::onConsentResult(bool /*consented*/) {
    VideoAdsManager::sharedManager()->start();
    InterStitialAdsManager::sharedManager()->lazyInitializeAds();
}
