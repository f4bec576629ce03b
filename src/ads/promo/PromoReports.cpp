#include "ads/promo/PromoReports.h"

#include "ads/Ads.h"
#include "core/KALOApplicationWrapper.h"
#include "core/SettingsKeys.h"
#include "services/Analytics.h"
#include "services/KALONetworking.h"

#include <string_view>

namespace {

constexpr std::size_t kLongestEventName = 39;

std::string without(std::string text, std::string_view part) {
    for (std::size_t at = 0; (at = text.find(part, at)) != std::string::npos;)
        text.erase(at, part.size());
    return text;
}

} // namespace

void PromoReports::open(const Context& context) {
    Ads::count(SettingsKeys::kCrossPromoAdCounter);
    KALONetworking& server = *KALONetworking::getInstance();
    server.crossPromoSource = context.source;
    server.crossPromoPanel = context.panel;
    server.crossPromoAppId = context.packageId;
    server.crossPromoAdType = context.adType;
    sendStage(Stage::Start);
}

void PromoReports::sendStage(Stage stage) {
    using enum Stage;
    constexpr int kClosed = 0; // closing is never reported
    KALONetworking& server = *KALONetworking::getInstance();
    server.sendUserCrossPromoAdStatus(stage == Start, kClosed, stage == ShowComplete,
                                      stage == StoreOpen || stage == GameOpen, stage == StoreOpen,
                                      stage == GameOpen, server.crossPromoSource);
}

void PromoReports::sendWithLevel(const std::string& name) {
    Ads::sendEventWithLevel(name, 0);
}

void PromoReports::sendForGame(const std::string& stem, const std::string& placement,
                               const std::string& packageId) {
    const std::string name = stem + placement + "_" + without(without(packageId, "com."), ".");
    sendPlainEvent(name.substr(0, kLongestEventName));
}

bool PromoReports::isOnline() {
    return KALOApplicationWrapper::isConnectedToInternet();
}
