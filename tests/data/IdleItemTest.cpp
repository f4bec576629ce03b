/*
 * Checks the mine's items and its wallet against a small game. reloadIdleItemData joins the items
 * of the content with the player's rows in idle_my_item and adds rows that are absent. Prices,
 * output and speeds are worked out from an item's first values and its current level. The wallet
 * test stands apart and follows the stored amount through the news of each change.
 */
#include "data/IdleItemData.h"
#include "data/IdleManagerData.h"
#include "data/IdleResources.h"
#include "data/News.h"
#include "data/records/DBIdleItem.h"
#include "data/records/DBIdleItemLevelUp.h"
#include "data/records/DBIdleManager.h"
#include "data/records/DBIdleMyItem.h"
#include "support/SmallGame.h"

#include <gtest/gtest.h>
#include <limits>

namespace {

// Shaft 3003 is disabled, 3004's values have exponents, the builder has no values, 7001 is of another game.
constexpr char kMine[] = R"sql(
    INSERT INTO idle_item (idle_item_id, idle_game_id, item_type, disable) VALUES
        (1001,1,101,0), (2001,1,102,0), (3001,1,103,0), (3002,1,103,0), (3003,1,103,1), (3004,1,103,0),
        (5001,1,105,0), (7001,2,103,0);
    INSERT INTO idle_item_level_up (idle_item_id, level, price, price_exp, extraction, extraction_exp, seconds,
                                    speed, speed_exp, capacity, capacity_exp, disable) VALUES
        (1001,1,'100','0','200','0',2,'300','0','400','0',0), (2001,1,'100','0','200','0',2,'300','0','400','0',0),
        (3001,1,'100','0','200','0',2,'300','0','400','0',0), (3001,10,'7','0','7','0',7,'7','0','7','0',0),
        (3002,1,'9','0','9','0',9,'9','0','9','0',1),         (3002,1,'100','0','200','0',2,'300','0','400','0',0),
        (3004,1,'1','2','2','2',2,'3','2','4','2',0);
    INSERT INTO idle_manager (manager_id) VALUES (8);)sql";

// Level 1 and up means unlocked, 0 is the next shaft in turn, and -1 is a shaft that has to wait.
constexpr char kSavedItems[] = "SELECT idle_item_id, item_my_level FROM idle_my_item";

class MineItems : public testing::Test {
protected:
    MineItems() { IdleItemData::reloadIdleItemData(); }

    // Sets the level in memory on each call, to 1 when none is given. The id must be a listed one,
    // because the lookup gives null for others.
    static IdleItemData& item(int id, int level = 1) {
        IdleItemData& data = *IdleItemData::getIdleItemForItem(id);
        data.myItem->itemMyLevel = level;
        return data;
    }

    SmallGame game{kMine};
};

class CashRecorder : public Tracked, public WalletListener {
public:
    std::string heard;
    void amountsChanged() override {
        heard += saved("SELECT amount FROM idle_resources WHERE resid=1001") + " ";
    }
};

} // namespace

TEST_F(MineItems, GetTheirRowsOnce) {
    const std::string fresh = "1001,1;2001,1;3001,0;3002,-1;3004,-1;5001,1;7001,0";
    EXPECT_EQ(saved(kSavedItems), fresh);
    IdleItemData::reloadIdleItemData();
    EXPECT_EQ(saved(kSavedItems), fresh);
    // Shaft 7001 has a row but belongs to another game, so it is not listed. Type 0 below covers
    // all types: 1001, 2001 and 5001 are unlocked.
    EXPECT_EQ(game.idleItemList.size(), 6u);
    EXPECT_EQ(IdleItemData::getAllIdleItemForType(DBIdleItem::kShaft).size(), 3u);
    EXPECT_EQ(IdleItemData::getTotalUnlockedIdleItemForType(0).size(), 3u);

    // A shaft that is new to this save waits for its turn. One that the content no longer offers keeps its
    // row, but isn't listed.
    game.changeSave("UPDATE idle_my_item SET idle_item_id=3003, item_my_level=9 WHERE idle_item_id=3004");
    IdleItemData::reloadIdleItemData();
    EXPECT_EQ(saved(kSavedItems), "1001,1;2001,1;3001,0;3002,-1;3003,9;5001,1;7001,0;3004,-1");
    EXPECT_EQ(IdleItemData::getIdleItemForItem(3003), nullptr);
}

TEST_F(MineItems, CostTheExactAmountAtEveryLevel) {
    // A price is the first one times a fixed rate per further level, cut to a whole number: 100 *
    // 1.33^9 gives 1302 for the first shaft. The other shafts use 1.16, and 1001 and 2001 use 1.2.
    // The level 10 row of 3001 plays no part, and 3004 gets its 100 from 1 with exponent 2.
    const struct {
        int level;
        const char *firstShaft, *otherShaft, *surface;
    } prices[] = {
        {-1, "100", "100", "100"},
        {1, "100", "100", "100"},
        {10, "1302", "380", "515"},
        {50, "117146793", "144026", "758369"},
        {250, "690332946485265228366446436089988", "1122120037357728067", "5201519918032963925162"},
    };
    for (const auto& [level, firstShaft, otherShaft, surface] : prices)
        for (const auto& [id, price] : {std::pair{3001, firstShaft},
                                        {3002, otherShaft},
                                        {3004, otherShaft},
                                        {1001, surface},
                                        {2001, surface}})
            EXPECT_EQ(item(id).getLevelUpPriceForLevel(level).digits, price) << id << " at " << level;
    // The growth stops at some level; otherwise the number would have hundreds of millions of
    // digits.
    EXPECT_EQ(item(3001).getLevelUpPriceForLevel(std::numeric_limits<int>::max()).digits.size(), 1241u);
}

TEST_F(MineItems, GrowEachValueAtItsOwnRate) {
    const auto atLevelTwo = [](int id) {
        const IdleItemData& data = item(id, 2);
        return data.getLevelUpPrice(1).digits + " " + data.getTotalExtraction(1).digits + " " +
               data.getMiningSpeed(1).digits + " " + data.getWorkerCapacity(1).digits;
    };
    // From 200, 300 and 400, the values after the price grow by 1.3, 1.33 and 1.33 here, and by
    // 1.15, 1.1 and 1.1 for shafts.
    EXPECT_EQ(atLevelTwo(2001), "120 260 399 532");
    EXPECT_EQ(atLevelTwo(3001), "133 230 330 440");
    EXPECT_EQ(atLevelTwo(3002), "116 230 330 440");
    EXPECT_EQ(atLevelTwo(5001), "0 0 0 0");

    // Each price is cut before the sum, which gives 1281; cutting the exact sum would give 1282.
    EXPECT_EQ(item(3001, 5).getLevelUpPrice(3).digits, std::to_string(312 + 416 + 553));
    EXPECT_EQ(item(3001, 5).getLevelUpPrice(0), BigNumber());
}

TEST_F(MineItems, GetFasterWithEveryTenthLevel) {
    // Every full ten levels take 0.16 off the 2 seconds, so level 29 has 2 - 2 * 0.16 = 1.68.
    // Level 110 would come to 0.24 but is held at 0.4.
    for (const auto& [level, seconds] :
         {std::pair{9, 2.f}, {10, 1.84f}, {29, 1.68f}, {100, 0.40000012f}, {110, 0.4f}})
        EXPECT_FLOAT_EQ(item(3001, level).getWalkingSpeed(), seconds) << level;
    EXPECT_EQ(item(5001).getWalkingSpeed(), 0.4f);

    EXPECT_EQ(item(3001, 30).getLevelUpData()->level, 1);
    EXPECT_EQ(item(3001, 0).getLevelUpData()->level, 10);
    EXPECT_EQ(item(5001).getLevelUpData(), nullptr);
}

TEST_F(MineItems, OpenGates) {
    item(3001, 5);
    // A gate is closed when a listed item is below its level; 3002 at -1 fails even 0. Unknown
    // items and malformed texts leave it open.
    for (const char* closed : {"3001,6", "3002,1", "3002,0"})
        EXPECT_FALSE(IdleItemData::checkEnableLevel(closed)) << closed;
    for (const char* open : {"3001,5", "3999,1", "3002", "3002,", "3002,a", "3002,1,1", ""})
        EXPECT_TRUE(IdleItemData::checkEnableLevel(open)) << open;
    // A shaft is named by its id less 3000, not by its place in the list, where 3004 is third.
    EXPECT_EQ(IdleItemData::getEnableLevel("3004,1"), (std::vector{4, 1}));
    EXPECT_EQ(IdleItemData::getEnableLevel("1001,2"), (std::vector{1001, 2}));
    EXPECT_TRUE(IdleItemData::getEnableLevel("a,b").empty());
}

TEST_F(MineItems, FindTheirManagerAgain) {
    IdleManagerData::createIdleManagerInDatabase(8);
    // The 1 is the player's own manager row, not the manager id 8.
    item(3002).addManagerData(1);
    loadScoresFromDB();
    ASSERT_TRUE(item(3002).manager);
    EXPECT_EQ(item(3002).manager->managerInfo->managerId, 8);
    item(3002).removeManagerData();
    EXPECT_FALSE(item(3002).manager);
    EXPECT_EQ(saved("SELECT sum(my_manager_id) FROM idle_my_item"), "0");
}

TEST(MineWallet, WritesEachChangeAndRefusesInSilence) {
    constexpr int kCash = IdleResources::kCash;
    const SmallGame game("");
    const auto recorder = std::make_shared<CashRecorder>();
    News<WalletListener>::listen(recorder);
    IdleResources wallet;

    wallet.addResource(kCash, "1", "20", true);
    wallet.subResource(kCash, "100000000000000020011", true); // 1 more than the wallet holds
    wallet.subResource(kCash, "1e20", false);
    wallet.addResource(kCash, "990", "", true);
    wallet.addResourcePercentage(kCash, "10");
    wallet.addResourceMultiply(kCash, 3);
    wallet.subResourcePercentage(kCash, "101");
    wallet.subResourcePercentage(kCash, "50");
    wallet.addResource(77, "5", true);
    wallet.subResource(kCash, "34650", true);
    // Six of the ten calls are heard. Taking more than is held, taking over 100 percent and adding
    // to an unknown resource are refused, while the call with false works without news: it leaves
    // 20010, and 990 more make 21000. Taking the exact remainder is allowed.
    EXPECT_EQ(recorder->heard, "100000000000000020010 21000 23100 69300 34650 0 ");
    EXPECT_EQ(wallet.amountOfIdleResource(77), BigNumber());
    EXPECT_EQ(saved("SELECT count(*) FROM idle_resources"), "3");
}
