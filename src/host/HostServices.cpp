#include "host/HostServices.h"

#include "engine/system/Files.h"
#include "engine/system/Log.h"
#include "engine/tree/Clock.h"
#include "host/HostTable.h"

#include <algorithm>
#include <ctime>
#include <mutex>
#include <sstream>

using HostBridge::Argument;
using HostBridge::Arguments;

namespace {

constexpr double kFetchSeconds = 0.5;

// Methods that do nothing here; `HostTable` still records and traces their calls.
constexpr struct {
    const char *type, *method, *descriptor;
} kQuietRows[] = {
    {"ApplicationManager", "showPopUpRate", "()V"},
    {"ApplicationManager", "inAppReview", "()V"},
    {"FirebaseManager", "initFireAnalytics", "()V"},
    {"FirebaseManager", "logAnalyticEvent", "(SSSI)V"},
    {"FirebaseManager", "setCurrentScreen", "(SS)V"},
    {"KALOGoogleAnalytics", "initGoogleAnalytics", "()V"},
    {"KALOGoogleAnalytics", "sendGoogleAnalyticsEvent", "(SSSI)V"},
    {"FBAudienceNetworkManager", "sendAnalyticsEvent", "(SSSI)V"},
    {"TenjinManager", "initTenjin", "(S)V"},
};

// A text that sorts in the order of time.
std::string timeText(std::time_t seconds) {
    std::tm parts{};
    char text[32];
    return {text, std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S UTC", gmtime_r(&seconds, &parts))};
}

std::string idField(int id) {
    return " | " + std::to_string(id) + " | ";
}

// Puts `entry`, which may be empty, in place of the id's line. Lines whose time has passed are dropped.
void schedule(int id, const std::string& entry) {
    static std::mutex lock;
    const std::lock_guard guard(lock);
    const std::string path = Files::writableFolder() + "notifications.txt";
    const std::string now = timeText(Clock::now());
    std::vector<std::string> lines;
    std::istringstream old(Files::exists(path) ? Files::readText(path) : "");
    for (std::string line; std::getline(old, line);)
        if (line > now && line.find(idField(id)) != now.size())
            lines.push_back(line);
    if (!entry.empty())
        lines.push_back(entry);
    std::ranges::sort(lines);
    std::string text;
    for (const std::string& line : lines)
        text += line + "\n";
    if (!Files::write(path, text))
        Log::line("Can't write " + path);
}

Argument showNotification(const Arguments& arguments) {
    const auto text = [&](int place) { return std::get<std::string>(arguments[place]); };
    const int delay = std::get<int>(arguments[2]), id = std::get<int>(arguments[3]);
    std::string entry = timeText(std::time_t{Clock::now()} + delay) + idField(id) + text(0) + " | " +
                        text(1) + " | " + text(4) + (std::get<bool>(arguments[6]) ? " | repeats" : "");
    std::ranges::replace(entry, '\n', ' ');
    Log::line("Notification: " + entry);
    schedule(id, entry);
    return {};
}

} // namespace

void HostServices::install() {
    for (const auto& [type, method, descriptor] : kQuietRows)
        HostTable::add(type, method, descriptor);
    HostTable::add("FirebaseManager", "initRemoteConfig", "()V", [](const Arguments&) {
        HostTable::callGame(kFetchSeconds, "FirebaseManager", "onRemoteFetchComplete", {true});
        return Argument();
    });
    HostTable::add("GameActivity", "showLocalNotification", "(SSIISSZ)V", showNotification);
    HostTable::add("GameActivity", "cancelLocalNotification", "(I)V", [](const Arguments& arguments) {
        schedule(std::get<int>(arguments[0]), "");
        return Argument();
    });
}
