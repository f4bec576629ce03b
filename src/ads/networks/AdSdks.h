#pragma once

#include "core/Config.h"
#include "engine/system/HostMethod.h"

#include <string>

// The start of the networks' SDKs. Videos and interstitials reach an SDK through different Java classes, but
// it may be started only once in a process, by whichever side is first. Main thread.
namespace AdSdks {

enum class Sdk { IronSource, Max, Unity };

// Forgets which SDKs have been started, as at the start of the process.
void init();
// True for the first caller, who must then start the SDK.
[[nodiscard]] bool claimStart(Sdk sdk);

template <Sdk sdk, HostMethod::Name javaClass> void startOnce() {
    if (!claimStart(sdk))
        return;
    if constexpr (sdk == Sdk::IronSource)
        HostMethod::call<javaClass, "initIronSourceAds">(Config::sharedManager()->ironSourceAppKey);
    else if constexpr (sdk == Sdk::Max)
        HostMethod::call<javaClass, "initApplovinMax">();
    else
        HostMethod::call<javaClass, "initUnityAds">(Config::sharedManager()->unityGameId);
}

// Tells an interstitial class all units that it will be asked for, joined by ",".
template <HostMethod::Name javaClass> void setInstanceIds(const std::string& units) {
    HostMethod::call<javaClass, "setInstanceIds">(units);
}

// Makes the Audience Network serve test ads, but only in test mode.
void setTestSettings();

} // namespace AdSdks
