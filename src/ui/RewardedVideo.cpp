#include "ui/RewardedVideo.h"

#include "core/SettingsKeys.h"
#include "engine/system/Settings.h"

namespace {

Weak<RewardedVideo> installed;

} // namespace

void RewardedVideo::install(Weak<RewardedVideo> source) {
    installed = source;
}

bool RewardedVideo::isReady() {
    return installed && installed->isVideoAdsAvailable();
}

bool RewardedVideo::isBusy() {
    return installed && installed->isAdUnderWay();
}

void RewardedVideo::show(Weak<VideoAdsDelegate> delegate) {
    if (isReady())
        installed->showVideoAds(delegate);
}

bool RewardedVideo::takeReward() {
    if (!Settings::getBool(SettingsKeys::kIsAdWatchCompleted))
        return false;
    Settings::setBool(SettingsKeys::kIsAdWatchCompleted, false);
    return true;
}
