#include "support/TitleTables.h"

#include "engine/system/Files.h"
#include "engine/system/Log.h"

#include <fstream>
#include <sqlite3.h>
#include <sstream>

constexpr int kPatienceMs = 5000; // the game may be writing at this moment

std::string titleTables(const std::string& file) {
    std::ostringstream text;
    text << std::ifstream(TITLE_TABLES + file).rdbuf();
    return text.str();
}

std::string saved(const std::string& query) {
    const auto addRow = [](void* result, int count, char** values, char**) {
        auto& text = *static_cast<std::string*>(result);
        for (int i = 0; i < count; ++i)
            text += std::string(values[i] ? values[i] : "") + (i + 1 < count ? "," : ";");
        return 0;
    };
    std::string text;
    sqlite3* save = nullptr;
    sqlite3_open_v2((Files::writableFolder() + "scores.sqlite").c_str(), &save, SQLITE_OPEN_READONLY,
                    nullptr);
    sqlite3_busy_timeout(save, kPatienceMs);
    ASSERT(sqlite3_exec(save, query.c_str(), addRow, &text, nullptr) == SQLITE_OK, sqlite3_errmsg(save));
    sqlite3_close(save);
    return text.substr(0, text.size() - 1);
}
