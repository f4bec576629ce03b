#include "ads/networks/AdSdks.h"

#include "core/GameApplication.h"
#include "core/JavaClasses.h"

#include <set>

namespace {

std::set<AdSdks::Sdk> started;

} // namespace

void AdSdks::init() {
    started.clear();
}

bool AdSdks::claimStart(Sdk sdk) {
    return started.insert(sdk).second;
}

void AdSdks::setTestSettings() {
    if (GameApplication::isTestMode())
        HostMethod::call<JavaClasses::kFbAudienceNetworkManager, "setTestSettings">();
}
