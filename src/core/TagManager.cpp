#include "core/TagManager.h"

#include "core/GameApplication.h"
#include "core/JavaClasses.h"
#include "core/KALOApplicationWrapper.h"
#include "core/Numbers.h"
#include "engine/system/HostMethod.h"
#include "engine/system/Log.h"

namespace {

std::optional<int> readAnswer(const std::string& key, const std::string& answer) {
    const auto value = Numbers::readInt(answer);
    if (!value)
        Log::once("Remote setting " + key + " holds no number: \"" + answer + "\"");
    return value;
}

std::vector<int> codes(const std::string& key, const std::string& list) {
    std::vector<int> result;
    for (const auto& piece : GameApplication::componentsSeparatedByString(list, ","))
        if (const auto code = readAnswer(key, piece))
            result.push_back(*code);
    return result;
}

} // namespace

std::string TagManager::getRemoteConfigValue(const std::string& key) {
    return HostMethod::call<JavaClasses::kFirebaseManager, "getRemoteConfigValue", std::string>(key);
}

int RemoteInt::operator()() const {
    const std::string answer = TagManager::getRemoteConfigValue(key);
    const int value = answer.empty() ? fallback : readAnswer(key, answer).value_or(fallback);
    if (value >= least)
        return value;
    Log::once("Remote setting " + std::string(key) + " is too small: " + answer);
    return fallback;
}

std::string RemoteText::operator()() const {
    const std::string answer = TagManager::getRemoteConfigValue(key);
    return answer.empty() ? fallback : answer;
}

bool RemoteSwitch::operator()() const {
    return RemoteInt{key, 0}() == 1;
}

std::vector<int> RemoteOrder::operator()() const {
    const auto order = codes(key, TagManager::getRemoteConfigValue(key));
    const std::string system = KALOApplicationWrapper::getDeviceOSVersion();
    const bool isBuiltIn = order.empty() || GameApplication::isTestMode() || system.empty() ||
                           TagManager::getOSVersionForAds().find(system) != std::string::npos;
    return isBuiltIn ? codes(key, fallback) : order;
}

int RemoteIntUnlessTesting::operator()() const {
    return GameApplication::isTestMode() ? fallback : RemoteInt{key, fallback}();
}
