#include "host/HostTable.h"

#include "core/Config.h"
#include "engine/system/Files.h"
#include "engine/system/HostCallback.h"
#include "engine/system/Log.h"
#include "engine/system/Settings.h"
#include "engine/system/Value.h"
#include "host/HostServices.h"
#include "host/ads/HostAds.h"

#include <algorithm>
#include <filesystem>
#include <mutex>
#include <set>
#include <sstream>
#include <unordered_map>

namespace {

struct Row {
    std::string descriptor;
    HostTable::Function function;
};

struct Pending {
    double seconds;
    std::string type, method;
    HostBridge::Arguments arguments;
};

struct State {
    std::mutex lock;
    std::unordered_map<std::string, std::vector<Row>> rows; // by "type.method", one for each descriptor
    std::unordered_map<std::string, std::vector<std::string>> answers; // in reverse order
    std::unordered_map<std::string, std::string> remote;
    std::vector<Pending> pending;
    std::vector<HostTable::Call> calls;
    bool recording = false;
    bool tracing = false;
};

State& state() {
    static auto& shared = *new State;
    return shared;
}

std::string longDescriptor(const std::string& brief) {
    std::string text;
    for (char c : brief)
        text += c == 'S' ? "Ljava/lang/String;" : std::string(1, c);
    return text;
}

HostBridge::Argument asResult(const std::string& answer, char result) {
    switch (result) {
    case 'Z':
        return Value(answer).asBool();
    case 'I':
        return Value(answer).asInt();
    default:
        return answer;
    }
}

// A text such as: FirebaseManager.logAnalyticEvent("gaeRateApp_Show", "0", "0", 1)
std::string callText(const std::string& name, const HostBridge::Arguments& arguments) {
    std::string list;
    for (const auto& argument : arguments) {
        const std::string text =
            std::visit([](const auto& value) { return Value(value).asText(); }, argument);
        list += list.empty() ? "" : ", ";
        list += std::holds_alternative<std::string>(argument) ? '"' + text + '"' : text;
    }
    return name + "(" + list + ")";
}

// Leaves out what is asked in every frame or second, and shows no keys or ad units, which are secrets.
void traceCall(const std::string& name, const std::string& method, const HostBridge::Arguments& arguments) {
    const bool isAboutAd = method.find("Ad") != std::string::npos;
    if (method == "getRemoteConfigValue" || (isAboutAd && method.starts_with("is")))
        return;
    const bool isSecret = !arguments.empty() && (isAboutAd || method.starts_with("init") ||
                                                 method == "setInstanceIds" || method == "setUserIdentifier");
    Log::line("Host: " + (isSecret ? name + "(...)" : callText(name, arguments)));
}

HostBridge::Argument answer(const std::string& classPath, const std::string& method,
                            const std::string& descriptor, const HostBridge::Arguments& arguments) {
    std::string name = classPath.substr(std::string_view("appbridge/").size()) + "." + method;
    HostTable::Function function;
    {
        std::lock_guard guard(state().lock);
        if (state().recording)
            state().calls.push_back({name, arguments, std::this_thread::get_id()});
        if (state().tracing)
            traceCall(name, method, arguments);
        auto rows = state().rows.find(name);
        auto isMeant = [&](const Row& row) { return row.descriptor == descriptor; };
        if (rows == state().rows.end() || std::ranges::none_of(rows->second, isMeant)) {
            Log::once("The host table has no method " + name + descriptor);
            return {};
        }
        if (auto scripted = state().answers.find(name); scripted != state().answers.end()) {
            std::string text = scripted->second.back();
            if (scripted->second.size() > 1)
                scripted->second.pop_back();
            return asResult(text, descriptor.back());
        }
        function = std::ranges::find_if(rows->second, isMeant)->function;
    }
    return function ? function(arguments) : asResult({}, descriptor.back());
}

HostBridge::Argument remoteValue(const HostBridge::Arguments& arguments) {
    std::lock_guard guard(state().lock);
    auto value = state().remote.find(std::get<std::string>(arguments[0]));
    return value == state().remote.end() ? std::string() : value->second;
}

std::string trimmed(const std::string& text) {
    auto first = text.find_first_not_of(" \t\r"), last = text.find_last_not_of(" \t\r");
    return first == std::string::npos ? "" : text.substr(first, last - first + 1);
}

// What a host file says, together with the files that it includes.
struct HostFile {
    std::unordered_map<std::string, std::string> remote;
    std::unordered_map<std::string, std::vector<std::string>> answers;
    std::unordered_map<std::string, std::vector<AdLines::Line>> ads;
    std::set<std::filesystem::path> seen;

    void read(const std::filesystem::path& path) {
        const auto file = std::filesystem::absolute(path).lexically_normal();
        if (!seen.insert(file).second)
            return;
        // `Files::exists` refuses /dev/null.
        if (std::error_code ignored; !std::filesystem::exists(file, ignored))
            return Log::line("Missing host file: " + path.string());
        std::istringstream text(Files::readText(file));
        std::string line;
        for (int number = 1; std::getline(text, line); ++number) {
            line = trimmed(line);
            if (!line.empty() && line.front() != '#' && !take(line, path.parent_path()))
                Log::line(path.string() + ":" + std::to_string(number) + ": not understood: " + line);
        }
    }

    bool take(const std::string& line, const std::filesystem::path& folder) {
        const auto blank = line.find(' '), equals = line.find('=');
        const std::string kind = line.substr(0, blank);
        if (kind == "include" && blank != std::string::npos) {
            read(folder / trimmed(line.substr(blank)));
            return true;
        }
        if (equals == std::string::npos || blank > equals)
            return false;
        const std::string key = trimmed(line.substr(blank, equals - blank)),
                          value = trimmed(line.substr(equals + 1));
        if (kind == "remote")
            remote[key] = value;
        else if (kind == "device")
            Settings::setText(key, value);
        else if (kind == "answer")
            answers[key].push_back(value);
        else if (const auto reports = AdLines::read(key, value); kind == "ad" && reports)
            ads[key].push_back(*reports);
        else
            return false;
        return true;
    }
};

} // namespace

namespace HostTable {

void install() {
    for (const char* method : {"getDeviceUDID", "getDeviceOSVersion", "getDeviceName", "getUserCountryCode"})
        add("ApplicationManager", method, "()S");
    for (const char* method : {"setUserIdentifier", "setUserEmail", "setUserName"})
        add("ApplicationManager", method, "(S)V");
    for (const char* method : {"setString", "log"})
        add("ApplicationManager", method, "(SS)V");
    add("ApplicationManager", "getApplicationPackageName", "()S", [](auto&) { return Config::kPackageId; });
    add("ApplicationManager", "isConnectedToInternet", "()Z", [](auto&) { return true; });
    add("ApplicationManager", "getDeviceOSVersion", "()S", [](auto&) { return "13"; });
    add("ApplicationManager", "getUserCountryCode", "()S", [](auto&) { return "US"; });

    add("FirebaseManager", "getRemoteConfigValue", "(S)S", remoteValue);
    HostServices::install();
    HostAds::install();
    HostBridge::setHandler(answer);
}

void reset() {
    HostAds::reset();
    std::lock_guard guard(state().lock);
    state().answers.clear();
    state().remote.clear();
    state().pending.clear();
}

void add(const std::string& type, const std::string& method, const std::string& descriptor,
         Function function) {
    Row row{longDescriptor(descriptor), std::move(function)};
    std::lock_guard guard(state().lock);
    auto& rows = state().rows[type + "." + method];
    std::erase_if(rows, [&](const Row& old) { return old.descriptor == row.descriptor; });
    rows.push_back(std::move(row));
}

void readFile(const std::string& path) {
    HostFile file;
    file.read(path);
    for (auto& [name, values] : file.answers) {
        auto dot = name.rfind('.');
        setAnswers(name.substr(0, dot), dot == std::string::npos ? "" : name.substr(dot + 1),
                   std::move(values));
    }
    for (auto& [key, lines] : file.ads)
        HostAds::setLines(key, std::move(lines));
    std::lock_guard guard(state().lock);
    state().remote = std::move(file.remote);
}

void setRemote(const std::string& key, const std::string& value) {
    std::lock_guard guard(state().lock);
    state().remote[key] = value;
}

void setAnswers(const std::string& type, const std::string& method, std::vector<std::string> answers) {
    std::reverse(answers.begin(), answers.end());
    std::lock_guard guard(state().lock);
    if (answers.empty())
        state().answers.erase(type + "." + method);
    else
        state().answers[type + "." + method] = std::move(answers);
}

void setAd(const std::string& key, const std::vector<std::string>& lines) {
    std::vector<AdLines::Line> turns;
    for (const std::string& text : lines) {
        const auto line = AdLines::read(key, text);
        ASSERT(line, ("ad " + key + " = " + text).c_str());
        turns.push_back(*line);
    }
    HostAds::setLines(key, std::move(turns));
}

void callGame(double seconds, const std::string& type, const std::string& method,
              const HostBridge::Arguments& arguments) {
    std::lock_guard guard(state().lock);
    state().pending.push_back({seconds, type, method, arguments});
}

void advance(double seconds) {
    HostAds::advance(seconds);
    std::vector<Pending> due;
    {
        std::lock_guard guard(state().lock);
        auto& pending = state().pending;
        for (Pending& call : pending)
            call.seconds -= seconds;
        auto rest = std::stable_partition(pending.begin(), pending.end(),
                                          [](const Pending& call) { return call.seconds <= 1e-6; });
        std::move(pending.begin(), rest, std::back_inserter(due));
        pending.erase(pending.begin(), rest);
    }
    if (due.empty())
        return;
    std::ranges::stable_sort(due, {}, &Pending::seconds);
    // The thread is waited for, so that scripted runs go the same way each time.
    std::thread([&] {
        for (const Pending& call : due)
            HostCallback::call(call.type, call.method, call.arguments);
    }).join();
}

void record(bool on) {
    std::lock_guard guard(state().lock);
    state().recording = on;
    state().calls.clear();
}

void trace(bool on) {
    std::lock_guard guard(state().lock);
    state().tracing = on;
}

std::vector<Call> recorded() {
    std::lock_guard guard(state().lock);
    return state().calls;
}

} // namespace HostTable
