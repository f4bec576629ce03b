#include "ads/AdBanner.h"

#include "ads/networks/AdSlot.h"
#include "core/Config.h"
#include "core/JavaClasses.h"
#include "core/TagManager.h"
#include "engine/system/HostBridge.h"

#include <algorithm>

namespace {

constexpr int kPosition = 1; // the host app knows where that is
constexpr float kHeight = 100;

constexpr AdSlot slotIn(const char* javaClass) {
    return {javaClass, "initBannerAd", "loadBannerAd", "isBannerAdsAvailable", "showBannerAd"};
}

constexpr struct Banner {
    int type;
    AdSlot slot;
    std::string Config::*unit;
} kBanners[] = {
    {2, slotIn(JavaClasses::kIronSourceManager), &Config::ironSourceAppKey},
    {3, slotIn(JavaClasses::kApplovinMaxAdsManager), &Config::maxBannerUnit},
};

const Banner* chosen() {
    const auto* const row = std::ranges::find(kBanners, TagManager::getBannerAdType(), &Banner::type);
    return row == std::end(kBanners) ? nullptr : row;
}

} // namespace

void AdBanner::show() {
    if (const Banner* banner = chosen(); banner && banner->slot.isLoaded())
        HostBridge::call(banner->slot.javaClass, banner->slot.showMethod, "(I)V", {kPosition});
}

void AdBanner::remove() {
    if (const Banner* banner = chosen(); banner && banner->slot.isLoaded())
        HostBridge::call(banner->slot.javaClass, "removeBannerAd", "()V");
}

float AdBanner::height() {
    return chosen() ? kHeight : 0;
}

void AdBanner::load() {
    if (const Banner* banner = chosen())
        banner->slot.load(Config::sharedManager()->*banner->unit);
}
