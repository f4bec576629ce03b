#pragma once

#include "core/GameApplication.h"
#include "data/Database.h"
#include "engine/Files.h"
#include "engine/HostBridge.h"

#include <gtest/gtest.h>
#include <map>
#include <sqlite3.h>

// The application object of a test, without a launch. Its databases are made from SQL text, and its host
// answers remote settings and a few questions about the device from `remote` and `device`.
class TestGame : public GameApplication {
public:
    explicit TestGame(const std::string& saveSql = "", const std::string& contentSql = "") {
        levelFromBattleProgress = true;
        saveDatabase = make("scores.sqlite", saveSql);
        contentDatabase = make("content.sqlite", contentSql);
        HostBridge::setHandler([this](const std::string&, const std::string& method, const std::string&,
                                      const HostBridge::Arguments& arguments) -> HostBridge::Argument {
            if (method == "getRemoteConfigValue")
                return remote[std::get<std::string>(arguments.at(0))];
            return device[method];
        });
    }
    ~TestGame() override { HostBridge::setHandler(nullptr); }

    // A new file in the writable folder, opened for writing.
    static std::shared_ptr<Database> make(const std::string& name, const std::string& sql) {
        const std::string path = Files::writableFolder() + name;
        for (const char* part : {"", "-wal", "-shm"})
            std::remove((path + part).c_str());
        sqlite3* file = nullptr;
        char* error = nullptr;
        sqlite3_open(path.c_str(), &file);
        sqlite3_exec(file, ("PRAGMA user_version=1;" + sql).c_str(), nullptr, nullptr, &error);
        EXPECT_EQ(error, nullptr) << error;
        sqlite3_close(file);
        return Database::open(path, Database::Access::ReadWrite);
    }

    std::map<std::string, std::string> remote;
    std::map<std::string, std::string> device;

    bool launched() override { return true; }
};
