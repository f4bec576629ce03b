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

static std::string read(const std::string& file, const std::string& query) {
    const auto addRow = [](void* result, int count, char** values, char**) {
        auto& text = *static_cast<std::string*>(result);
        for (int i = 0; i < count; ++i)
            text += std::string(values[i] ? values[i] : "") + (i + 1 < count ? "," : ";");
        return 0;
    };
    std::string text;
    sqlite3* database = nullptr;
    sqlite3_open_v2(file.c_str(), &database, SQLITE_OPEN_READONLY, nullptr);
    sqlite3_busy_timeout(database, kPatienceMs);
    ASSERT(sqlite3_exec(database, query.c_str(), addRow, &text, nullptr) == SQLITE_OK,
           sqlite3_errmsg(database));
    sqlite3_close(database);
    return text.substr(0, text.size() - 1);
}

std::string saved(const std::string& query) {
    return read(Files::writableFolder() + "scores.sqlite", query);
}

std::string content(const std::string& query) {
    return read(TITLE_FOLDER "Replace/scores-A.sqlite", query);
}

long long unlockPrice(int itemId) {
    return std::stoll(
        content("SELECT unlock_price FROM idle_item WHERE idle_item_id=" + std::to_string(itemId)));
}

long long atLevelOne(const std::string& column, int itemId) {
    return std::stoll(content("SELECT " + column +
                              " FROM idle_item_level_up WHERE idle_item_id=" + std::to_string(itemId)));
}

int creaturePrice(int productId) {
    return amountOf(3,
                    content("SELECT price FROM product_info WHERE productid=" + std::to_string(productId)));
}

std::string creatureName(int productId) {
    return content("SELECT name FROM product_info WHERE productid=" + std::to_string(productId));
}

int amountOf(int resource, const std::string& rewards) {
    std::istringstream entries(rewards);
    int sum = 0, id = 0, amount = 0;
    for (char separator; entries >> id >> separator >> amount; entries >> separator)
        sum += id == resource ? amount : 0;
    return sum;
}
