#pragma once

#include "data/records/Database.h"
#include "engine/system/Files.h"
#include "engine/system/Log.h"
#include "support/TestApplication.h"

#include <sqlite3.h>

// A test's application object over databases made from SQL text.
class TestGame : public TestApplication {
public:
    explicit TestGame(const std::string& saveSql = "", const std::string& contentSql = "") {
        saveDatabase = make("scores.sqlite", saveSql);
        contentDatabase = make("content.sqlite", contentSql);
    }

    // A new file in the writable folder, opened for writing.
    static std::shared_ptr<Database> make(const std::string& name, const std::string& sql) {
        const std::string path = Files::writableFolder() + name;
        for (const char* part : {"", "-wal", "-shm"})
            std::remove((path + part).c_str());
        sqlite3* file = nullptr;
        char* error = nullptr;
        sqlite3_open(path.c_str(), &file);
        sqlite3_exec(file, ("PRAGMA synchronous=OFF; PRAGMA user_version=1;" + sql).c_str(), nullptr, nullptr,
                     &error);
        ASSERT(!error, error);
        sqlite3_close(file);
        return Database::open(path, Database::Access::ReadWrite);
    }
};
