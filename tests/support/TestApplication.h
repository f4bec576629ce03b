#pragma once

#include "core/GameApplication.h"
#include "engine/HostBridge.h"

#include <map>

// The application object of a test, without a launch. The host's part is played by two maps: `remote` answers
// the remote settings, `device` every other question by its method's name.
class TestApplication : public GameApplication {
public:
    TestApplication() {
        levelFromBattleProgress = true;
        HostBridge::setHandler([this](const std::string&, const std::string& method, const std::string&,
                                      const HostBridge::Arguments& arguments) -> HostBridge::Argument {
            if (method == "getRemoteConfigValue")
                return remote[std::get<std::string>(arguments.at(0))];
            return device[method];
        });
    }
    ~TestApplication() override { HostBridge::setHandler(nullptr); }

    std::map<std::string, std::string> remote;
    std::map<std::string, HostBridge::Argument> device;

    bool launched() override { return true; }
};
