#include "ads/AdMobController.h"

#include "ads/InterStitialAdsManager.h"
#include "ads/VideoAdsManager.h"
#include "core/TagManager.h"
#include "data/News.h"

namespace {

constexpr int kAmountType = TagManager::getAdsRewardAmountType();
constexpr int kRewardAmount = kAmountType == 1 ? 6 : kAmountType == 2 ? 8 : 10;

} // namespace

AdMobController* AdMobController::sharedManager() {
    static const auto& shared = *new auto([] {
        auto hub = std::make_shared<AdMobController>();
        News<AdListener>::listen(hub);
        return hub;
    }());
    return shared.get();
}

void AdMobController::searchOrdersLoaded() {
    if (auto* const videos = VideoAdsManager::started())
        videos->searchOrderLoaded();
    if (auto* const interstitials = InterStitialAdsManager::started())
        interstitials->searchOrderLoaded();
}

void AdMobController::onRewardedVideoLoaded() {
    if (auto* const videos = VideoAdsManager::started())
        videos->adLoadComplete();
}

void AdMobController::onRewardedVideoFailedToLoad() {
    if (auto* const videos = VideoAdsManager::started())
        videos->adLoadFailed();
}

void AdMobController::onRewardedVideoFinished(double /*amount*/, const std::string& /*rewardType*/) {
    if (auto* const videos = VideoAdsManager::started())
        videos->reward(kRewardAmount);
}

void AdMobController::onRewardedVideoClosed() {
    if (auto* const videos = VideoAdsManager::started())
        videos->loadRewardAdsComplete();
}
