#include "core/GameApplication.h"

#include "core/Numbers.h"
#include "core/SettingsKeys.h"
#include "engine/system/Audio.h"
#include "engine/system/Device.h"
#include "engine/system/Settings.h"
#include "engine/tree/Clock.h"
#include "engine/tree/Screen.h"

#include <algorithm>

namespace {

GameApplication* shared = nullptr;
// Play time before this moment is already stored.
std::int32_t playTimeCountsFrom = 0;

// The first row whose two bounds the window reaches gives `deviceScale`.
struct ScaleStep {
    float height, width, scale;
};
constexpr ScaleStep kScaleSteps[] = {
    {2048, 1280, 2}, {1792, 1120, 1.75f}, {1536, 960, 1.5f}, {1280, 800, 1.25f}, {1152, 720, 1.125f},
    {960, 640, 1},   {840, 560, 0.875f},  {720, 480, 0.75f}, {480, 320, 0.5f},   {0, 0, 0.4f},
};

enum Kind { kDerudi, kWater, kAquarium, kBone, kSea };

struct Title {
    const char* packageId;
    Kind kind;
};
constexpr Title kTitles[] = {
    {"com.ludobrite.emberglen", kDerudi},
    {"com.ludobrite.emberkeep", kDerudi},
    {"com.ludobrite.emberhamlet", kDerudi},
    {"com.ozu.emberclash", kDerudi},
    {"com.ozu.emberglen", kDerudi},
    {"com.ozu.beastclash", kDerudi},
    {"com.kalo.embermagnate3d", kDerudi},
    {"com.ozu.tidemogul", kWater},
    {"com.ozu.lazyreefmogul", kAquarium},
    {"com.kibrot.lazytank", kAquarium},
    {"com.pemo.bonecub", kBone},
    {"com.ludobrite.bonehamlet", kBone},
    {"com.ozu.bonemagnate", kBone},
    {"com.ludobrite.bonepark", kBone},
    {"com.ozu.reefmogul", kSea},
    {"com.ludobrite.wobblefin", kSea},
};

} // namespace

GameApplication::GameApplication() {
    shared = this;
    playTimeCountsFrom = 0;
}

GameApplication::~GameApplication() {
    if (shared == this)
        shared = nullptr;
}

GameApplication* GameApplication::sharedApplication() {
    return shared;
}

void GameApplication::setDeviceScale() {
    appVersion = Numbers::toFloat(Device::appVersion());
    const Size window = Screen::size();
    deviceScale = std::ranges::find_if(kScaleSteps, [&](const ScaleStep& step) {
                      return window.height >= step.height && window.width >= step.width;
                  })->scale;
}

void GameApplication::setTitle(const std::string& id) {
    packageId = id;
    for (const Title& title : kTitles) {
        if (packageId != title.packageId)
            continue;
        isDerudiTitle = title.kind == kDerudi;
        isWaterTitle = title.kind == kWater || title.kind == kAquarium;
        isAquariumTitle = title.kind == kAquarium;
        isBoneTitle = title.kind == kBone;
        isSeaTitle = title.kind == kSea;
    }
    isThemedTitle = isDerudiTitle || isWaterTitle || isBoneTitle;
}

void GameApplication::setLowDeviceEnable() {
    const auto parts = componentsSeparatedByString(deviceOsVersion, ".");
    isLowDevice = parts.empty() || Numbers::toFloat(parts[0]) < 5;
}

std::int32_t GameApplication::getTime() {
    return Clock::now();
}

void GameApplication::setSpentTime() {
    Settings::setInt(SettingsKeys::kLastSeen, getTime());
    Settings::flush();
}

std::int32_t GameApplication::getTotalSessionTime() {
    const int start = Settings::getInt(SettingsKeys::kSessionStartTime);
    const int played = start > 0 ? std::max(getTime() - std::max(start, playTimeCountsFrom), 0) : 0;
    return Numbers::sum(Settings::getInt(SettingsKeys::kTotalSessionTime), played);
}

void GameApplication::saveTotalSessionTime() {
    if (!startupDone)
        return;
    Settings::setInt(SettingsKeys::kTotalSessionTime, getTotalSessionTime());
    playTimeCountsFrom = getTime();
}

void GameApplication::enteredBackground() {
    FrameLoop::stop();
    Audio::pauseMusic();
    Audio::pauseAllEffects();
    saveTotalSessionTime();
}

void GameApplication::enteredForeground() {
    FrameLoop::start();
    playTimeCountsFrom = getTime();
    if (!ownAdVideoPlaying) // the ad's tune has taken the music's place
        Audio::resumeMusic();
    Audio::resumeAllEffects();
}
