#pragma once

#include "core/GameApplication.h"
#include "engine/system/HostBridge.h"

#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// The application object of a test, without a launch. The host's part is played by two maps: `remote` answers
// the remote settings, `device` every other question by its method's name.
class TestApplication : public GameApplication {
public:
    struct HostCall {
        std::string method;
        HostBridge::Arguments arguments;
        std::thread::id thread;
    };

    TestApplication() {
        levelFromBattleProgress = true;
        HostBridge::setHandler([this](const std::string&, const std::string& method, const std::string&,
                                      const HostBridge::Arguments& arguments) -> HostBridge::Argument {
            std::lock_guard guard(lock);
            if (method == "getRemoteConfigValue")
                return remote[std::get<std::string>(arguments.at(0))];
            calls.push_back({method, arguments, std::this_thread::get_id()});
            return device[method];
        });
    }
    ~TestApplication() override { HostBridge::setHandler(nullptr); }

    std::map<std::string, std::string> remote;
    std::map<std::string, HostBridge::Argument> device;

    // What the game asked of the host so far, reads of remote settings left out.
    std::vector<HostCall> hostCalls() const {
        std::lock_guard guard(lock);
        return calls;
    }

    bool launched() override { return true; }

private:
    mutable std::mutex lock;
    std::vector<HostCall> calls;
};
