-- The content databases scores-A.sqlite and scores-B.sqlite. The game reads these columns by their place, so a
-- column never moves; x and a number names one that nothing reads. A column that a table's file leaves out holds 0.

-- The idle game, its items, and their values at level 1.

CREATE TABLE idle_game_info (
    idle_game_id INTEGER PRIMARY KEY, x1 TEXT, x2 INTEGER, x3 INTEGER, x4 TEXT, x5 TEXT, x6 TEXT,
    x7 TEXT, x8 TEXT, x9 TEXT, x10 TEXT, x11 TEXT, x12 TEXT, x13 TEXT, x14 TEXT, x15 TEXT
);

CREATE TABLE idle_item (
    idle_item_id INTEGER PRIMARY KEY, idle_game_id INTEGER, item_type INTEGER, x3 TEXT,
    unlock_price TEXT, unlock_price_exp TEXT, disable INTEGER, mine_number INTEGER, barrier INTEGER,
    x9 INTEGER, c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT
);

CREATE TABLE idle_item_level_up (
    level_up_id INTEGER PRIMARY KEY, idle_item_id INTEGER, level INTEGER, price TEXT, price_exp TEXT,
    extraction TEXT, extraction_exp TEXT, x7 INTEGER, seconds INTEGER, speed TEXT, speed_exp TEXT,
    capacity TEXT, capacity_exp TEXT, disable INTEGER, c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT,
    c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT
);

CREATE TABLE idle_manager (
    manager_id INTEGER PRIMARY KEY, x1 TEXT, x2 INTEGER, x3 INTEGER, x4 INTEGER, x5 INTEGER, x6 TEXT,
    x7 TEXT, x8 TEXT, x9 TEXT, x10 TEXT, x11 TEXT, x12 TEXT, x13 TEXT, x14 TEXT, x15 TEXT, x16 TEXT
);

-- The player's levels.

CREATE TABLE levels (
    levelid INTEGER PRIMARY KEY, experience INTEGER, coins INTEGER, bucks INTEGER
);

-- Creatures: `level` sets the order in lists, `rarity` is the class, such as mage or warrior.

CREATE TABLE product_info (
    productid INTEGER PRIMARY KEY, categoryid INTEGER, name TEXT, level INTEGER, element INTEGER,
    rarity INTEGER, star INTEGER, tier_count INTEGER, x8 INTEGER, price TEXT, second_price TEXT,
    x11 TEXT, x12 INTEGER, x13 TEXT, breed_time TEXT, x15 TEXT, x16 TEXT, x17 TEXT, x18 TEXT, x19 TEXT,
    x20 TEXT, x21 TEXT, x22 TEXT
);

CREATE TABLE fighter_info (
    productid INTEGER PRIMARY KEY, name TEXT, power INTEGER, attack INTEGER, defence INTEGER,
    health INTEGER, speed INTEGER, skills TEXT, elemental INTEGER, x9 INTEGER, x10 INTEGER, x11 INTEGER,
    x12 INTEGER, x13 INTEGER, x14 INTEGER, x15 INTEGER, x16 INTEGER, x17 TEXT, x18 TEXT, x19 TEXT,
    x20 TEXT, x21 TEXT, x22 TEXT, x23 TEXT, x24 TEXT, x25 TEXT
);

CREATE TABLE fighter_update (
    fighter_update_id INTEGER PRIMARY KEY, tier INTEGER, rarity INTEGER, power INTEGER, attack INTEGER,
    defence INTEGER, health INTEGER, speed INTEGER, x8 TEXT, x9 TEXT, x10 TEXT, x11 TEXT, x12 TEXT,
    x13 TEXT, x14 TEXT, x15 TEXT, x16 TEXT
);

CREATE TABLE fighter_evolve (
    fighter_evolve_id INTEGER PRIMARY KEY, tier INTEGER, rarity INTEGER, price TEXT,
    level_capacity INTEGER, power INTEGER, attack INTEGER, defence INTEGER, health INTEGER,
    speed INTEGER, x10 TEXT, x11 TEXT, x12 TEXT, x13 TEXT, x14 TEXT, x15 TEXT, x16 TEXT, x17 TEXT,
    x18 TEXT
);

CREATE TABLE skills (
    skillid INTEGER PRIMARY KEY, skill_name TEXT, type INTEGER, unlock_level INTEGER, prices TEXT,
    attacks TEXT, c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT
);

CREATE TABLE element_factor (
    eleid INTEGER PRIMARY KEY, elementid1 INTEGER, elementid2 INTEGER, factor REAL, c1 TEXT, c2 TEXT,
    c3 TEXT, c4 TEXT, c5 TEXT
);

-- Campaigns.

CREATE TABLE map_info (
    map_id INTEGER PRIMARY KEY, x1 TEXT, campaign INTEGER, x3 TEXT, x4 TEXT, x5 TEXT, x6 TEXT, x7 TEXT,
    x8 TEXT, x9 TEXT, x10 TEXT, x11 TEXT, x12 TEXT, x13 TEXT, x14 TEXT, x15 TEXT
);

CREATE TABLE battle_info (
    battle_id INTEGER PRIMARY KEY, map_id INTEGER, map_position TEXT, number_text TEXT, enemies TEXT,
    x5 TEXT, x6 TEXT, battle_reward TEXT, x8 TEXT, x9 TEXT, background TEXT, waves TEXT, x12 TEXT,
    x13 TEXT, x14 TEXT, x15 TEXT, x16 TEXT, x17 TEXT, x18 TEXT
);

-- The week of daily tasks, and goals.

CREATE TABLE daily_info (
    day_id INTEGER PRIMARY KEY, day_number INTEGER, x2 TEXT, day_duration INTEGER, day_reward TEXT,
    x5 TEXT, x6 TEXT, x7 TEXT, x8 TEXT, x9 TEXT, x10 TEXT, x11 TEXT, x12 TEXT, x13 TEXT
);

CREATE TABLE daily_task_info (
    task_id INTEGER PRIMARY KEY, task_text TEXT, day_id INTEGER, task_type INTEGER, task_target INTEGER,
    task_reward TEXT, x6 TEXT, x7 TEXT, x8 TEXT, x9 TEXT, x10 TEXT, x11 TEXT, x12 TEXT, x13 TEXT,
    x14 TEXT
);

CREATE TABLE goal_info (
    goal_id INTEGER PRIMARY KEY, goal_description TEXT, goal_speech TEXT, x3 TEXT, goal_type INTEGER,
    goal_target INTEGER, goal_key TEXT, goal_level INTEGER, x8 INTEGER, goal_group INTEGER,
    goal_guide INTEGER, goal_reward TEXT, x12 TEXT, goal_speech_args TEXT, x14 INTEGER, x15 INTEGER,
    c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT, c6 TEXT, c7 TEXT, c8 TEXT, c9 TEXT, goal_order INTEGER,
    disable INTEGER
);

-- Habitats, decor and farms, for goal texts and for taking over old saves.

CREATE TABLE products_land (
    products_landid INTEGER PRIMARY KEY, element INTEGER, name TEXT, x3 INTEGER, x4 INTEGER, x5 INTEGER,
    x6 INTEGER, x7 INTEGER, x8 INTEGER, x9 INTEGER, x10 INTEGER, x11 INTEGER, x12 INTEGER, x13 INTEGER,
    x14 TEXT, x15 TEXT, x16 TEXT, x17 TEXT, x18 TEXT, x19 TEXT, x20 TEXT, x21 TEXT, x22 TEXT,
    level_id INTEGER
);

CREATE TABLE decor (
    decorid INTEGER PRIMARY KEY, category TEXT, themeid INTEGER, name TEXT, buy_coins INTEGER,
    buy_bucks INTEGER, sell_coins INTEGER, special INTEGER, x8 INTEGER, size_x INTEGER, size_y INTEGER,
    x11 INTEGER, c2 INTEGER, c3 INTEGER, c4 INTEGER, c5 INTEGER, c6 INTEGER
);

CREATE TABLE farm_info (
    farm_id INTEGER PRIMARY KEY, name TEXT, farm_group INTEGER, x3 INTEGER, x4 INTEGER, x5 INTEGER,
    price TEXT, buy_time TEXT, food_value TEXT, experience INTEGER, x10 TEXT, factors TEXT, x12 TEXT,
    x13 TEXT, x14 TEXT, x15 TEXT, x16 TEXT, x17 TEXT, x18 TEXT, x19 TEXT, x20 TEXT, x21 TEXT
);
