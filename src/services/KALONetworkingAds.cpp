// The funnel reports of rewarded videos, interstitials and the game's own promotions.
#include "services/KALONetworking.h"

#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "core/SettingsKeys.h"
#include "data/Resources.h"
#include "engine/system/Settings.h"
#include "services/ReportValues.h"

#include <algorithm>
#include <span>

using ReportQuery::Pairs;

namespace {

constexpr char kAdPath[] = "rewarded_ad_status";
constexpr char kPromoPath[] = "cross_promo_ad_status";
// Videos and interstitials are reported on the same path; this keeps their ids apart.
constexpr int kInterstitialIdOffset = 100'000;

// For stages without a source key of their own: the server reads their source under this key.
constexpr char kNoKey[] = "0";

// The key of a stage's flag, and the keys of time and source in a report of this stage.
struct Stage {
    const char* flagKey;
    const char* timeKey;
    const char* sourceKey = kNoKey;
};

constexpr Stage kAdStages[] = {
    {"request_sent", "request_sent_timestamp", "adrequest_source"},
    {"adload_complete", "adload_complete_timestamp"},
    {"adload_failed", "adload_complete_timestamp"}, // has no time key of its own
    {"ad_show", "ad_show_timestamp", "adshow_source"},
    {"ad_cross", "ad_cross_timestamp"},
    {"ad_click", "ad_click_timestamp"},
    {"adshow_complete", "adshow_complete_timestamp"},
};

constexpr Stage kPromoStages[] = {
    {"ad_start", "ad_start_timestamp", "ad_start_source"},
    {"ad_closed", "ad_closed_timestamp"},
    {"adshow_complete", "adshow_complete_timestamp", "adshow_complete_source"},
    {"install_clicked", "install_clicked_timestamp"},
    {"store_open", "ad_start_timestamp"},
    {"game_open", "ad_start_timestamp"},
};

struct Funnel {
    int adId;
    int shown;
    std::span<const Stage> stages;
    std::vector<int> flags; // one for each stage
    Pairs place;            // sent before the source
    std::string source;
    Pairs kind; // sent after the time
};

// The first flag that is exactly 1 names the stage.
Stage reportedStage(const Funnel& funnel) {
    const auto flag = std::ranges::find(funnel.flags, 1);
    return flag == funnel.flags.end() ? Stage{"", funnel.stages.front().timeKey}
                                      : funnel.stages[flag - funnel.flags.begin()];
}

Pairs pairsOf(const Funnel& funnel) {
    Pairs pairs = {
        {"adid", funnel.adId},
        {"total_session", ReportValues::sessionCount()},
        {"total_ad_show", funnel.shown},
    };
    const auto add = [&](const Pairs& more) { pairs.insert(pairs.end(), more.begin(), more.end()); };
    for (std::size_t i = 0; i < funnel.stages.size(); ++i)
        pairs.emplace_back(funnel.stages[i].flagKey, funnel.flags[i]);
    add(funnel.place);
    const Stage stage = reportedStage(funnel);
    add({
        {stage.sourceKey, funnel.source},
        {"os_version", ReportValues::appVersion()}, // the server expects the app's version here
        {"appversion", ReportValues::appVersion()},
        {"user_bucks", ReportValues::held(Resources::kGems)},
        {"user_coins", ReportValues::held(Resources::kCoins)},
        {"user_foods", ReportValues::held(Resources::kFood)},
        {"user_level", ReportValues::playerLevel()},
        {stage.timeKey, ReportValues::sessionSeconds()},
    });
    add(funnel.kind);
    add({{"c4", GameApplication::sharedApplication()->deviceUuidFv}, {"c5", ReportValues::domainNumber()}});
    return pairs;
}

} // namespace

void KALONetworking::sendUserAdStatus(int requestSent, int loadComplete, int loadFailed, int show, int cross,
                                      int click, int showComplete, const std::string& source) {
    const Funnel funnel = {
        .adId = Settings::getInt(SettingsKeys::kAdCounter),
        .shown = rewardedAdShowCount,
        .stages = kAdStages,
        .flags = {requestSent, loadComplete, loadFailed, show, cross, click, showComplete},
        .place = {{"country", countryCode}},
        .source = source,
        .kind = {{"c3", "rw"}},
    };
    sendData(kAdPath, pairsOf(funnel));
}

void KALONetworking::sendUserIntAdStatus(int requestSent, int loadComplete, int loadFailed, int show,
                                         int cross, int click, int showComplete, const std::string& source) {
    const Funnel funnel = {
        .adId = Numbers::sum(Settings::getInt(SettingsKeys::kIntAdCounter), kInterstitialIdOffset),
        .shown = interstitialClosedCount,
        .stages = kAdStages,
        .flags = {requestSent, loadComplete, loadFailed, show, cross, click, showComplete},
        .place = {{"country", countryCode}},
        .source = source,
        .kind = {{"c3", "int"}},
    };
    sendData(kAdPath, pairsOf(funnel));
}

void KALONetworking::sendUserCrossPromoAdStatus(int start, int closed, int showComplete, int installClicked,
                                                int storeOpen, int gameOpen, const std::string& source) {
    const Funnel funnel = {
        .adId = Settings::getInt(SettingsKeys::kCrossPromoAdCounter),
        .shown = crossPromoAdShowCount,
        .stages = kPromoStages,
        .flags = {start, closed, showComplete, installClicked, storeOpen, gameOpen},
        .place = {{"country", countryCode}, {"language", "0"}},
        .source = source,
        .kind = {{"c1", crossPromoAppId}, {"c2", crossPromoPanel}, {"c3", crossPromoAdType}},
    };
    sendData(kPromoPath, pairsOf(funnel));
}
