#include "services/KALONetworking.h"

#include "core/Config.h"
#include "core/GameApplication.h"
#include "core/KALOApplicationWrapper.h"
#include "core/LocalizationManager.h"
#include "core/Numbers.h"
#include "core/SettingsKeys.h"
#include "core/TagManager.h"
#include "engine/system/Http.h"
#include "engine/system/Settings.h"
#include "services/KALOAppInfo.h"
#include "services/ReportValues.h"

#include <cstdio>

using ReportQuery::Blanks;

namespace {

constexpr int kStatusOk = 200;
constexpr char kNoDeviceId[] = "0";

std::string reportAddress(const std::string& path, const std::string& query) {
    return Config::sharedManager()->serverAddress() + "/" + Config::kTitlePath + "/" + path + "?" + query;
}

// Replies of the server go to standard output as they are.
void echo(const std::string& reply) {
    std::fwrite(reply.data(), 1, reply.size(), stdout);
    std::fflush(stdout);
}

// The time of the install's first progression event.
int playStartDate() {
    if (Settings::getInt(SettingsKeys::kPlayStartTime) == 0)
        Settings::setInt(SettingsKeys::kPlayStartTime, GameApplication::getTime());
    return Settings::getInt(SettingsKeys::kPlayStartTime);
}

} // namespace

KALONetworking::KALONetworking() : countryCode(KALOApplicationWrapper::getUserCountryCode()) {}

KALONetworking* KALONetworking::getInstance() {
    static auto* shared = new KALONetworking;
    return shared;
}

bool KALONetworking::init() {
    *this = {};
    return true;
}

void KALONetworking::getRequest(const std::string& url, Completion completion) {
    Http::get(url, [completion = std::move(completion)](const Http::Answer& answer) {
        if (!completion)
            return;
        if (answer.answered && answer.status == kStatusOk)
            completion(true, answer.body);
        else
            completion(false, "");
    });
}

void KALONetworking::send(const std::string& path, const std::string& query, Completion completion) {
    const std::string& deviceId = GameApplication::sharedApplication()->deviceUuid;
    const Completion answered = [completion = std::move(completion)](bool success, const std::string& reply) {
        if (completion)
            completion(success, reply);
        echo(reply);
    };
    if (deviceId == kNoDeviceId)
        answered(false, "");
    else
        getRequest(reportAddress(path, ReportQuery::fragment({{"udid", deviceId}}) + "&" + query), answered);
}

void KALONetworking::sendData(const std::string& path, const ReportQuery::Pairs& pairs) {
    send(path, ReportQuery::fragment(pairs), {});
}

void KALONetworking::sendList(const std::string& path, const ReportQuery::Pair& number,
                              const ReportQuery::Pairs& list, Completion completion) {
    send(path, ReportQuery::fragment({number}) + "&data=" + ReportQuery::pairList(list),
         std::move(completion));
}

void KALONetworking::sendCustomEvent(const std::string& name) {
    if (Settings::getBool(name) || ReportValues::sessionCount() > TagManager::getRDSEventSessionNumber())
        return;
    // The event counts as sent from here on, whatever becomes of the request.
    Settings::setBool(name, true);
    const int eventId = Numbers::sum(Settings::getInt(SettingsKeys::kEventId), 1);
    Settings::setInt(SettingsKeys::kEventId, eventId);

    const ReportQuery::Pairs pairs = {
        {"udid", GameApplication::sharedApplication()->deviceUuid},
        {"Event_Id", eventId},
        {"Session_Id", ReportValues::sessionCount()},
        {"Os_Version", KALOApplicationWrapper::getDeviceOSVersion()},
        {"Country", countryCode},
        {"Language", LocalizationManager::sharedManager()->language()},
        {"Current_App_Version", ReportValues::appVersion()},
        {"Session_Time", ReportValues::sessionSeconds()},
        {"Play_Time", GameApplication::getTotalSessionTime()},
        {"Play_Start_Date", playStartDate()},
        {"Domain_Id", GameApplication::getUserDomain()},
        {"Event_Name", name},
    };
    getRequest(reportAddress("send_unpaid_user_playerprogression_status",
                             ReportQuery::fragment(pairs, Blanks::Kept)),
               {});
}

void KALONetworking::sendBuckSpendEventsOfPreviousSession(int completedCount,
                                                          const std::map<std::string, std::string>& events,
                                                          const std::string& path, Completion completion) {
    ReportQuery::Pairs list;
    for (const auto& [key, value] : events)
        list.emplace_back(key, value);
    sendList(path, {"totalLeagueCompleted", completedCount}, list, std::move(completion));
}

void KALONetworking::setAppDetailsOf(const std::string& appId) {
    const std::string url = Config::sharedManager()->serverAddress() + "/appinfo/gplayinfo?" +
                            ReportQuery::fragment({{"appid", appId}}, Blanks::Kept);
    getRequest(url, [appId](bool, const std::string& reply) {
        echo(reply);
        // An answer without a title counts as none, and the next run of the game asks again.
        if (KALOAppInfo info = KALOAppInfo::parseAppInfo(reply); !info.title.empty()) {
            info.appId = appId;
            info.setMemberDataToUserDefaults();
        }
    });
}
