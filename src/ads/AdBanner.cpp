#include "ads/AdBanner.h"

#include "core/Config.h"
#include "core/JavaClasses.h"
#include "core/TagManager.h"
#include "engine/system/HostMethod.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int kPosition = 1; // the host app knows where that is
constexpr float kHeight = 100;

struct Banner {
    int type;
    std::string Config::*unit;
    void (*load)(const std::string& unit);
    bool (*isLoaded)();
    void (*show)();
    void (*remove)();
};

// The Java classes of both networks have the same methods.
template <HostMethod::Name javaClass> constexpr Banner bannerIn(int type, std::string Config::*unit) {
    return {type,
            unit,
            [](const std::string& unit) {
                HostMethod::call<javaClass, "initBannerAd">(unit);
                HostMethod::call<javaClass, "loadBannerAd">();
            },
            [] { return HostMethod::call<javaClass, "isBannerAdsAvailable", bool>(); },
            [] { HostMethod::call<javaClass, "showBannerAd">(kPosition); },
            [] { HostMethod::call<javaClass, "removeBannerAd">(); }};
}

constexpr Banner kBanners[] = {
    bannerIn<JavaClasses::kIronSourceManager>(2, &Config::ironSourceAppKey),
    bannerIn<JavaClasses::kApplovinMaxAdsManager>(3, &Config::maxBannerUnit),
};

const Banner* chosen() {
    const auto* const row = std::ranges::find(kBanners, TagManager::getBannerAdType(), &Banner::type);
    return row == std::end(kBanners) ? nullptr : row;
}

const Banner* shown = nullptr;

} // namespace

void AdBanner::show() {
    if (const Banner* banner = chosen(); banner && banner->isLoaded())
        (shown = banner)->show();
}

void AdBanner::remove() {
    if (const Banner* banner = std::exchange(shown, nullptr))
        banner->remove();
}

float AdBanner::height() {
    return chosen() ? kHeight : 0;
}

void AdBanner::load() {
    if (const Banner* banner = chosen())
        banner->load(Config::sharedManager()->*banner->unit);
}
