-- The template of the player's save: a new save is a copy of it. The game reads the rigs of creatures and
-- effects from the template, not from the save. The table active_products must never appear here: it marks a save
-- of the old kind.

-- The player, the world screen and the general wallet.

CREATE TABLE users (
    uid INTEGER PRIMARY KEY, UDID TEXT, coins INTEGER, bucks INTEGER, experience INTEGER,
    active_screenid INTEGER, level INTEGER, last_visited INTEGER
);

CREATE TABLE screens (
    screenid INTEGER PRIMARY KEY, name TEXT, decorid INTEGER, last_fed INTEGER, last_cleaned INTEGER,
    last_tapped INTEGER, last_loved INTEGER
);

CREATE TABLE resources (
    resid INTEGER PRIMARY KEY, res_name TEXT, display_name TEXT, amount INTEGER, capacity INTEGER,
    bucks_value INTEGER, c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT
);

-- Creatures, battles, placed decor.

CREATE TABLE my_product (
    my_productid INTEGER PRIMARY KEY, productid INTEGER, screenid INTEGER, my_name TEXT,
    time_stamp INTEGER, my_level INTEGER, my_tier INTEGER, my_pieces INTEGER, cost TEXT, c1 TEXT,
    c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT
);

CREATE TABLE my_fighter (
    my_fighterid INTEGER PRIMARY KEY, my_productid INTEGER, productid INTEGER, battleid INTEGER,
    fighter_name TEXT, fighter_level INTEGER, power INTEGER, attack INTEGER, defence INTEGER,
    health INTEGER, speed INTEGER, skills TEXT, energy INTEGER, ownership INTEGER, team_info TEXT,
    winloose_count INTEGER, equipment TEXT, locked INTEGER, c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT,
    c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT
);

CREATE TABLE my_map (
    my_mapid INTEGER PRIMARY KEY, map_id INTEGER, is_unlock INTEGER, is_claim INTEGER,
    number_of_play INTEGER, c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT,
    c9 TEXT
);

CREATE TABLE my_battle (
    my_battleid INTEGER PRIMARY KEY, battleid INTEGER, is_unlock INTEGER, is_claim INTEGER,
    last_time_collect INTEGER, number_of_play INTEGER, number_of_win INTEGER, c1 TEXT, c2 TEXT, c3 TEXT,
    c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT
);

CREATE TABLE active_decor (
    active_decorid INTEGER PRIMARY KEY, decorid INTEGER, screenid INTEGER, positionx INTEGER,
    positiony INTEGER, zindex INTEGER, tilex INTEGER, tiley INTEGER, roadID INTEGER, c2 INTEGER,
    c3 INTEGER, c4 INTEGER, c5 INTEGER, c6 INTEGER
);

-- The game also creates these tables when they are missing, but the first start needs idle_my_game before that.

CREATE TABLE my_products_land (
    my_product_landid INTEGER, product_landid INTEGER, my_productid TEXT, screenid INTEGER,
    timestamp INTEGER, tilex INTEGER, tiley INTEGER, land_level INTEGER,
    last_time_coin_collection INTEGER, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT,
    PRIMARY KEY(my_product_landid)
);

CREATE TABLE my_goal (
    my_goal_id INTEGER, goal_id INTEGER, goal_current_step INTEGER, goal_status INTEGER, c1 TEXT,
    c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT, PRIMARY KEY(my_goal_id)
);

CREATE TABLE my_farm (
    my_farmid INTEGER, farm_id INTEGER, screenid INTEGER, my_level INTEGER, tilex INTEGER,
    tiley INTEGER, time_stamp INTEGER, food_id INTEGER, my_humanId TEXT, c1 TEXT, c2 TEXT, c3 TEXT,
    c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT, PRIMARY KEY(my_farmid)
);

CREATE TABLE my_image_table (
    my_image_id INTEGER, my_imageid INTEGER, pos_x INTEGER, pos_y INTEGER, c1 TEXT, c2 TEXT, c3 TEXT,
    c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT, PRIMARY KEY(my_image_id)
);

CREATE TABLE active_daily (
    active_id INTEGER, day_id INTEGER, time_stamp INTEGER, status INTEGER, claim_status INTEGER,
    c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT,
    PRIMARY KEY(active_id)
);

CREATE TABLE active_daily_task (
    active_id INTEGER, task_id INTEGER, task_complete INTEGER, status INTEGER, claim_status INTEGER,
    c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT,
    PRIMARY KEY(active_id)
);

CREATE TABLE my_mahjong (
    my_mahjong_id INTEGER NOT NULL, levelid INTEGER, star INTEGER, score INTEGER, best_time INTEGER,
    count_try INTEGER, count_completed INTEGER, ext1 TEXT, ext2 TEXT, ext3 TEXT, ext4 TEXT, ext5 TEXT,
    ext6 TEXT, ext7 TEXT, ext8 TEXT, ext9 TEXT, PRIMARY KEY(my_mahjong_id)
);

CREATE TABLE idle_my_game (
    idle_my_game_id INTEGER NOT NULL, idle_game_id INTEGER, game_enable INTEGER, time_stamp INTEGER,
    c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT,
    PRIMARY KEY(idle_my_game_id)
);

CREATE TABLE idle_my_item (
    idle_my_item_id INTEGER NOT NULL, idle_item_id INTEGER, item_my_level INTEGER, time_stamp INTEGER,
    my_manager_id INTEGER, box_cash TEXT, box_cash_exp TEXT, my_product_id INTEGER, c1 TEXT, c2 TEXT,
    c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT, PRIMARY KEY(idle_my_item_id)
);

CREATE TABLE idle_my_manager (
    my_manager_id INTEGER NOT NULL, manager_id INTEGER, manager_level INTEGER, disable INTEGER,
    time_stamp INTEGER, c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT,
    PRIMARY KEY(my_manager_id)
);

CREATE TABLE idle_resources (
    resid INTEGER, idle_game_id INTEGER, res_name TEXT, display_name TEXT, amount TEXT, amount_exp TEXT,
    capacity TEXT, bucks_value TEXT, c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT,
    c8 TEXT, c9 TEXT, PRIMARY KEY(resid)
);

-- Rigs of creatures and effects, one row for each figure and age.

CREATE TABLE product_joint (
    productid INTEGER, age TEXT, parts TEXT, animations TEXT, frames TEXT, distance TEXT, scale TEXT,
    c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT,
    PRIMARY KEY (productid, age)
);

-- Definitions that a few decor queries look for in the save.

CREATE TABLE decor (
    decorid INTEGER PRIMARY KEY, category TEXT, themeid INTEGER, name TEXT, buy_coins INTEGER,
    buy_bucks INTEGER, sell_coins INTEGER, special INTEGER, x8 INTEGER, size_x INTEGER, size_y INTEGER,
    x11 INTEGER, c2 INTEGER, c3 INTEGER, c4 INTEGER, c5 INTEGER, c6 INTEGER
);

CREATE TABLE products (
    productid INTEGER PRIMARY KEY, categoryid INTEGER, name TEXT, adult_time INTEGER, level_id INTEGER,
    feed_time INTEGER, breed_time INTEGER, buy_coins INTEGER, buy_bucks INTEGER, sell_coins INTEGER,
    tilex INTEGER, tiley INTEGER, reqTimeToCollectCoins INTEGER, collectCoinsAmount INTEGER,
    no_owned INTEGER, animation_sequence INTEGER, cross_breedable INTEGER, breed_cost INTEGER,
    experience INTEGER, experience_coins INTEGER, sell_bucks INTEGER, sound INTEGER, c3 INTEGER,
    c4 INTEGER, c5 INTEGER, c6 INTEGER
);
