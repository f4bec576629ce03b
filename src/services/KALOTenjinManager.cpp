/*
 * Adds a shrinking amount to a stored score for each ad and reports the whole part once it exceeds
 * the last number sent. The score, that number and the start time lie in the settings, so counting
 * goes on after a restart. The first attempt to report only starts the clock; later ones go out
 * while the lifetime lasts.
 */
#include "services/KALOTenjinManager.h"

#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "core/TagManager.h"
#include "engine/system/Settings.h"
#include "services/KALOTenjin.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr char kValueKey[] = "ConversionValue";
constexpr char kInstallTrackedKey[] = "IsInstallTracked";
constexpr char kInstallTimeKey[] = "InstallDateTime";
constexpr char kLastSentKey[] = "LastSentConversionValue";

constexpr float kHighestValue = 63;
constexpr int kLastBand = 9;
constexpr int kSecondsPerHour = 3600;

// 1 below the threshold, half as much in each further band, nothing beyond the last.
float worthOfImpression(float value) {
    // With a threshold of 10 and a step of 5, a value of 9 earns 1, 12 earns 0.5, and 55 or more
    // earns 0.
    const std::int64_t threshold = TagManager::getInitialCVThresholdForImpression();
    const std::int64_t width = TagManager::getCVStepForImpression();
    for (int band = 0; band <= kLastBand; ++band)
        if (value < static_cast<float>(threshold + band * width))
            return std::ldexp(1.0f, -band);
    return 0;
}

bool isWithinLifetime() {
    const auto installed = Numbers::readInt(Settings::getText(kInstallTimeKey));
    if (!installed)
        return false;
    const std::int64_t elapsed = std::int64_t{GameApplication::getTime()} - *installed;
    // A clock set back before the stored time counts as outside. With a lifetime of 24 hours,
    // second 86400 still counts.
    return elapsed >= 0 &&
           elapsed <= std::int64_t{TagManager::getConversionValueLifetime()} * kSecondsPerHour;
}

} // namespace

KALOTenjinManager* KALOTenjinManager::sharedManager() {
    static auto* shared = new KALOTenjinManager;
    return shared;
}

bool KALOTenjinManager::init() {
    conversionValue = Settings::getFloat(kValueKey);
    return true;
}

void KALOTenjinManager::incrementConversionValueForImpression() {
    conversionValue = std::min(kHighestValue, conversionValue + worthOfImpression(conversionValue));
    Settings::setFloat(kValueKey, conversionValue);
    // An attempt that sends nothing leaves the last sent number behind, so the next ad tries
    // again: if 1 only started the clock, an ad that lifts the value to 2 sends 2.
    if (static_cast<float>(Settings::getInt(kLastSentKey)) < std::floor(conversionValue))
        checkAndUpdateConversionTracking();
}

void KALOTenjinManager::checkAndUpdateConversionTracking() {
    const int tracked = Settings::getInt(kInstallTrackedKey);
    if (tracked == 0) {
        Settings::setInt(kInstallTrackedKey, 1);
        Settings::setText(kInstallTimeKey, std::to_string(GameApplication::getTime()));
    } else if (tracked == 1 && isWithinLifetime()) {
        const int whole = static_cast<int>(conversionValue);
        KALOTenjin::updateConversionValue(whole);
        Settings::setInt(kLastSentKey, whole);
    }
}
