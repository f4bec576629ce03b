#include "ads/GDPRConsentManager.h"

#include "ads/InterStitialAdsManager.h"
#include "ads/VideoAdsManager.h"
#include "core/JavaClasses.h"
#include "engine/system/HostBridge.h"

void GDPRConsentManager::getConsent() {
    HostBridge::call(JavaClasses::kConsentManager, "getConsentNative", "()V");
}

void GDPRConsentManager::onConsentResult(bool /*consented*/) {
    VideoAdsManager::sharedManager();
    InterStitialAdsManager::sharedManager()->lazyInitializeAds();
}
