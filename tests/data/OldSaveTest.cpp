#include "data/FarmData.h"
#include "data/OldSaveImport.h"
#include "data/records/DBDecorInfo.h"
#include "data/records/DBFarmInfo.h"
#include "data/records/DBProductsLandInfo.h"
#include "support/SmallGame.h"

#include <gtest/gtest.h>

namespace {

constexpr char kContent[] = R"sql(
    INSERT INTO products_land (products_landid, element, name) VALUES (4,-1,'Grove');
    INSERT INTO decor (decorid, themeid, name, size_x, size_y) VALUES (5,985,'Nest',3,4);
    INSERT INTO farm_info (farm_id, name, price, buy_time, food_value, experience, factors) VALUES
        (6,'Patch','1,300','1m','2,7',10,'50_150_200_50');
    INSERT INTO product_info (productid, categoryid) VALUES (11,2);
    INSERT INTO idle_item (idle_item_id, idle_game_id, item_type, disable) VALUES
        (1001,1,101,0), (2001,1,102,0), (3001,1,103,0), (3002,1,103,0), (3003,1,103,0);)sql";

// Rows are read by position, so these tables end with the last column that matters.
constexpr char kOldSave[] = R"sql(
    CREATE TABLE users AS SELECT 1 uid, '', 5000 coins, 3 bucks, 0, 0, 1 level;
    CREATE TABLE resources AS SELECT 2 resid, 'food', 40 amount;
    CREATE TABLE products AS SELECT 11 productid, 2 categoryid;
    CREATE TABLE active_decor AS SELECT 12 active_decorid, 5 decorid, 0, 0, 0, 0, 10 tilex, 20 tiley;
    CREATE TABLE active_products_land AS SELECT 1 active_product_landid, 4 product_landid, '3,9,4' residents;
    CREATE TABLE active_products (active_productid, productid, a, b, c, d, e, f, g, h, i, j, k, c1, c2, c3, c4);
    INSERT INTO active_products (active_productid, productid, c4) VALUES (1,6,0), (2,11,-6), (3,11,7), (4,11,7);)sql";

} // namespace

TEST(OldSave, KindsHaveNamesForTheGoals) {
    const SmallGame game(kContent);
    EXPECT_EQ(DBProductsLandInfo::create(4)->name, "Grove");
    EXPECT_EQ(DBDecorInfo::create(5)->name, "Nest");
    EXPECT_EQ(DBDecorInfo::create(9)->name, "NO Name");
    EXPECT_EQ(DBFarmInfo::create(6)->name, "Patch");
}

TEST(OldSave, IsCarriedOver) {
    const SmallGame game(kContent);
    TestGame::make("scores-old.sqlite", kOldSave);
    setOldUserUpdate();
    updateOldDataToNewDatabase();
    EXPECT_EQ(game.oldSaveDatabase, nullptr);

    game.changeSave("CREATE TABLE active_products (active_productid)");
    setOldUserUpdate();
    updateOldDataToNewDatabase();
    EXPECT_EQ(saved("SELECT amount FROM resources"), "5000;40;24;0");
    EXPECT_EQ(saved("SELECT decorid, zindex, roadID FROM active_decor"), "5,17,3");
    EXPECT_EQ(saved("SELECT my_level, c1 FROM my_product"), "1,12,0;3,0;3,0");
    EXPECT_EQ(saved("SELECT product_landid, my_productid, c2 FROM my_products_land"), "4,2,3,6");
    EXPECT_EQ(saved("SELECT item_my_level, my_product_id FROM idle_my_item WHERE idle_item_id>3000"),
              "5,2;3,3;0,0");
    EXPECT_EQ(game.nurseryList.size(), 1u);

    const FarmData& farm = *game.farmList.at(0);
    const DBFarmInfo& food = *farm.farmInfo;
    EXPECT_EQ((std::vector{farm.buyTimeForFoodInfo(food), farm.foodValueForFoodInfo(food),
                           farm.buyPriceForFoodInfo(food), farm.experienceForFoodInfo(food)}),
              (std::vector{30, 11, 600, 15}));
}
