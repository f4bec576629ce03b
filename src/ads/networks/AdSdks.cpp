#include "ads/networks/AdSdks.h"

#include "core/Config.h"
#include "core/GameApplication.h"
#include "core/JavaClasses.h"
#include "engine/system/HostBridge.h"

#include <set>

namespace {

constexpr char kTakesText[] = "(Ljava/lang/String;)V";

std::set<AdSdks::Sdk> started;

} // namespace

void AdSdks::init() {
    started.clear();
}

void AdSdks::startOnce(Sdk sdk, const char* javaClass) {
    if (!started.insert(sdk).second)
        return;
    const Config& config = *Config::sharedManager();
    switch (sdk) {
    case Sdk::IronSource:
        return HostBridge::call(javaClass, "initIronSourceAds", kTakesText, {config.ironSourceAppKey});
    case Sdk::Max:
        return HostBridge::call(javaClass, "initApplovinMax", "()V");
    case Sdk::Unity:
        return HostBridge::call(javaClass, "initUnityAds", kTakesText, {config.unityGameId});
    }
}

void AdSdks::setInstanceIds(const char* javaClass, const std::string& units) {
    HostBridge::call(javaClass, "setInstanceIds", kTakesText, {units});
}

void AdSdks::setTestSettings() {
    if (GameApplication::isTestMode())
        HostBridge::call(JavaClasses::kFbAudienceNetworkManager, "setTestSettings", "()V");
}
