#include "engine/system/HostCallback.h"

#include "engine/system/Log.h"
#include "engine/system/Value.h"
#include "engine/tree/Screen.h"

#include <algorithm>
#include <unordered_map>

namespace {

struct Callback {
    std::size_t count;
    std::function<void(const HostBridge::Arguments&)> call;
};

// By class and method with "_" between them. Filled while the program is loaded, only read afterwards.
std::unordered_map<std::string, Callback>& callbacks() {
    static auto& shared = *new std::unordered_map<std::string, Callback>;
    return shared;
}

Value toValue(const HostBridge::Argument& argument) {
    return std::visit([](const auto& value) { return Value(value); }, argument);
}

} // namespace

namespace HostCallback {

bool call(const std::string& classPath, const std::string& method, const HostBridge::Arguments& arguments) {
    constexpr std::string_view root = "appbridge/";
    std::string name =
        (classPath.starts_with(root) ? classPath.substr(root.size()) : classPath) + "_" + method;
    std::replace(name.begin(), name.end(), '/', '_');
    auto callback = callbacks().find(name);
    if (callback == callbacks().end() || callback->second.count != arguments.size()) {
        Log::line("The game has no callback " + classPath + "." + method + " with " +
                  std::to_string(arguments.size()) + " arguments");
        return false;
    }
    callback->second.call(arguments);
    return true;
}

void read(const HostBridge::Argument& argument, std::string& value) {
    value = toValue(argument).asText();
}

void read(const HostBridge::Argument& argument, std::int32_t& value) {
    value = toValue(argument).asInt();
}

void read(const HostBridge::Argument& argument, bool& value) {
    value = toValue(argument).asBool();
}

void read(const HostBridge::Argument& argument, double& value) {
    value = toValue(argument).asDouble();
}

void deliver(bool onMainThread, std::function<void()> call) {
    if (onMainThread)
        MainThread::post(std::move(call));
    else
        call();
}

void Registration::add(const char* name, std::size_t count,
                       std::function<void(const HostBridge::Arguments&)> call) {
    bool isNew = callbacks().emplace(name, Callback{count, std::move(call)}).second;
    ASSERT(isNew, name);
}

} // namespace HostCallback
