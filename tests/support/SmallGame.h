#pragma once

#include "data/SaveSchema.h"
#include "data/records/DBScreenInfo.h"
#include "data/records/DBUserInfo.h"
#include "support/TestGame.h"
#include "support/TitleTables.h"

// A new player's game on the title's own tables. The content has only the rows that the test inserts; the
// save has a player and his wallets. For tests of the data's rules, which need no nodes.
//
//     SmallGame game("INSERT INTO map_info (map_id, campaign) VALUES (1, 1)");
//     MapData::create(1);
//     EXPECT_EQ(saved("SELECT map_id, is_unlock FROM my_map"), "1,1");
class SmallGame : public TestGame {
public:
    explicit SmallGame(const std::string& contentRows, const std::string& saveRows = "")
        : TestGame(titleTables("save.sql") + kWallet + saveRows, titleTables("content.sql") + contentRows) {
        executeUpdateSql();
        DBScreenInfo::reloadScreens();
        DBUserInfo::loadUserInfo();
    }

    // Records that the game has already read don't notice the change.
    void changeSave(const std::string& sql) const {
        ASSERT(saveDatabase->attempt(sql), sqlite3_errmsg(saveDatabase->connection()));
    }

private:
    static constexpr char kWallet[] =
        "INSERT INTO resources (resid, amount) VALUES (1, 1800), (2, 0), (3, 24), (4, 0);";
};
