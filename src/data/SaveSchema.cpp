#include "data/SaveSchema.h"

#include "core/GameApplication.h"
#include "data/IdleGameData.h"
#include "data/IdleItemData.h"
#include "data/IdleManagerData.h"
#include "data/ProductData.h"
#include "data/records/Database.h"
#include "engine/system/Log.h"

namespace {

constexpr char kTables[] = R"sql(
CREATE TABLE IF NOT EXISTS my_products_land (
    my_product_landid INTEGER, product_landid INTEGER, my_productid TEXT, screenid INTEGER,
    timestamp INTEGER, tilex INTEGER, tiley INTEGER, land_level INTEGER,
    last_time_coin_collection INTEGER, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT,
    PRIMARY KEY(my_product_landid)
);

CREATE TABLE IF NOT EXISTS my_goal (
    my_goal_id INTEGER, goal_id INTEGER, goal_current_step INTEGER, goal_status INTEGER, c1 TEXT,
    c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT, PRIMARY KEY(my_goal_id)
);

CREATE TABLE IF NOT EXISTS my_farm (
    my_farmid INTEGER, farm_id INTEGER, screenid INTEGER, my_level INTEGER, tilex INTEGER,
    tiley INTEGER, time_stamp INTEGER, food_id INTEGER, my_humanId TEXT, c1 TEXT, c2 TEXT, c3 TEXT,
    c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT, PRIMARY KEY(my_farmid)
);

CREATE TABLE IF NOT EXISTS my_image_table (
    my_image_id INTEGER, my_imageid INTEGER, pos_x INTEGER, pos_y INTEGER, c1 TEXT, c2 TEXT, c3 TEXT,
    c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT, PRIMARY KEY(my_image_id)
);

CREATE TABLE IF NOT EXISTS active_daily (
    active_id INTEGER, day_id INTEGER, time_stamp INTEGER, status INTEGER, claim_status INTEGER,
    c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT,
    PRIMARY KEY(active_id)
);

CREATE TABLE IF NOT EXISTS active_daily_task (
    active_id INTEGER, task_id INTEGER, task_complete INTEGER, status INTEGER, claim_status INTEGER,
    c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT,
    PRIMARY KEY(active_id)
);

CREATE TABLE IF NOT EXISTS my_mahjong (
    my_mahjong_id INTEGER NOT NULL, levelid INTEGER, star INTEGER, score INTEGER, best_time INTEGER,
    count_try INTEGER, count_completed INTEGER, ext1 TEXT, ext2 TEXT, ext3 TEXT, ext4 TEXT, ext5 TEXT,
    ext6 TEXT, ext7 TEXT, ext8 TEXT, ext9 TEXT, PRIMARY KEY(my_mahjong_id)
);

CREATE TABLE IF NOT EXISTS idle_my_game (
    idle_my_game_id INTEGER NOT NULL, idle_game_id INTEGER, game_enable INTEGER, time_stamp INTEGER,
    c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT,
    PRIMARY KEY(idle_my_game_id)
);

CREATE TABLE IF NOT EXISTS idle_my_item (
    idle_my_item_id INTEGER NOT NULL, idle_item_id INTEGER, item_my_level INTEGER, time_stamp INTEGER,
    my_manager_id INTEGER, box_cash TEXT, box_cash_exp TEXT, my_product_id INTEGER, c1 TEXT, c2 TEXT,
    c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT, PRIMARY KEY(idle_my_item_id)
);

CREATE TABLE IF NOT EXISTS idle_my_manager (
    my_manager_id INTEGER NOT NULL, manager_id INTEGER, manager_level INTEGER, disable INTEGER,
    time_stamp INTEGER, c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT,
    PRIMARY KEY(my_manager_id)
);

CREATE TABLE IF NOT EXISTS idle_resources (
    resid INTEGER, idle_game_id INTEGER, res_name TEXT, display_name TEXT, amount TEXT, amount_exp TEXT,
    capacity TEXT, bucks_value TEXT, c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT,
    c8 TEXT, c9 TEXT, PRIMARY KEY(resid)
);

INSERT OR IGNORE INTO idle_resources VALUES
    (1001, 101, 'cash', 'cash', '20010', '0', '0', '0', '0', '0', '0', '0', '0', '0', '0', '0', '0'),
    (1002, 0, 'super_cash', 'Super Cash', '0', '0', '0', '0', '0', '0', '0', '0', '0', '0', '0', '0', '0'),
    (1003, 101, 'idle_cash', 'Idle Cash', '0', '0', '0', '0', '0', '0', '0', '0', '0', '0', '0', '0', '0');
)sql";

// Tables that come only with the save's template.
constexpr const char* kTemplateTables[] = {"users",      "resources",  "screens", "active_decor",
                                           "my_product", "my_fighter", "my_map",  "my_battle"};

} // namespace

void executeUpdateSql() {
    const auto save = Database::of(&GameApplication::saveDatabase);
    if (!save)
        return;
    if (!save->change(kTables))
        Log::line("The save did not take the newer tables");
    for (const char* table : kTemplateTables)
        if (!save->hasTable(table))
            Log::line(std::string("The save has no table ") + table);
}

void loadScoresFromDB() {
    executeUpdateSql();
    ProductData::reloadProductData();
    IdleGameData::reloadIdleGameData();
    IdleManagerData::reloadIdleManagerData(); // before the items, which look for their managers
    IdleItemData::reloadIdleItemData();
}
