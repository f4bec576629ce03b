#pragma once

#include "core/Config.h"
#include "engine/system/HostMethod.h"

#include <string>

// The start of the networks' SDKs. Videos and interstitials reach an SDK through different Java classes, but
// it may be started only once in a process: whichever side comes first does it. Main thread.
namespace AdSdks {

enum class Sdk { IronSource, Max, Unity };

// As at the start of the process: none has been started.
void init();
// True for the first caller, who then has to start it.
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

// For the developers' profile only, the Audience Network serves test ads.
void setTestSettings();

} // namespace AdSdks
