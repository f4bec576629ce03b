/*
 * Follows the player's creatures from their creation to work, growth and battle. Each test runs on
 * a SmallGame, which has a small content database and a save of its own. Creatures are made
 * through ProductData, which writes a product row and a fighter row, and the tests then compare
 * three things that must agree: the lists in memory, the workers of the idle item, and the rows
 * read back with saved(). Many tests change the save behind the game's back and reload it, to show
 * what is repaired, skipped or kept.
 */
#include "data/FightAttributes.h"
#include "data/FighterAttributes.h"
#include "data/IdleItemData.h"
#include "data/News.h"
#include "data/ProductData.h"
#include "data/records/DBFighterEvolve.h"
#include "data/records/DBFighterInfo.h"
#include "data/records/DBIdleMyItem.h"
#include "data/records/DBMyFighter.h"
#include "data/records/DBMyProduct.h"
#include "data/records/DBProductInfo.h"
#include "data/records/DBSkillInfo.h"
#include "support/SmallGame.h"

#include <gtest/gtest.h>
#include <limits>

namespace {

constexpr int kMost = std::numeric_limits<int>::max();
// The moth's tiers have gaps, and the ghost is of a category that is not listed.
constexpr int kNewt = 11, kMoth = 12, kGhost = 13;
// Newt and Moth differ in nearly every column, so that sorting and battle can tell them apart. The
// Moth's skills contain a word and a number without a skill, and the tier rows hold capacities
// that are 0 or out of order, so the game has to settle them on reading.
constexpr char kContent[] = R"sql(
    INSERT INTO product_info (productid, categoryid, level, element, rarity, star, price, second_price) VALUES
        (11,2,5,1,1,1,'1,500;3,40','1,9'), (12,2,2,2,2,3,'3,21','3,0'), (13,1,1,1,1,1,'0','0');
    INSERT INTO fighter_info (productid, name, power, attack, defence, health, speed, skills) VALUES
        (11,'Newt',1,37,20,50,5,'1,2,3'), (12,'Moth',1,40,0,0,0,'1,a,99,'), (13,'Ghost',0,0,0,0,0,'0');
    INSERT INTO skills (skillid) VALUES (1), (2), (3), (8001);
    INSERT INTO fighter_update (tier, rarity, power, attack, defence, health, speed) VALUES
        (0,1,1,2,3,4,5), (1,1,0,10,0,0,0), (2,1,0,2000000000,0,0,0), (1,2,0,1,0,0,0), (2,2,0,1000,0,0,0), (4,2,0,10,0,0,0);
    INSERT INTO fighter_evolve (tier, rarity, price, level_capacity, power, attack, defence, health, speed) VALUES
        (0,1,'1,1',10,0,100,0,0,0), (1,1,'1,1',99,0,1000,0,0,0), (2,1,'1,1',40,0,0,0,0,0),
        (1,2,'1,1',0,0,0,0,0,0), (2,2,'1,1',20,0,0,0,0,0), (3,2,'1,1',27,0,0,0,0,0), (4,2,'1,1',30,0,0,0,0,0);
    INSERT INTO element_factor (elementid1, elementid2, factor) VALUES (1,2,1.25), (2,1,1.5);
    INSERT INTO idle_item (idle_item_id, idle_game_id, item_type, disable) VALUES (3001,1,103,0);)sql";

constexpr char kRowCounts[] = "SELECT (SELECT count(*) FROM my_product), (SELECT count(*) FROM my_fighter)";
// The first worker has a column of its own, and c2 lists the others, with 0 for nobody.
constexpr char kWorkers[] = "SELECT my_product_id, c2 FROM idle_my_item";

// The keys are joined without a separator, so the result is clear only up to key 9.
std::string keysOf(const ProductData::List& creatures) {
    std::string keys;
    for (const auto& creature : creatures)
        keys += std::to_string(creature->myProduct->myProductId);
    return keys;
}

class MineRecorder : public Tracked, public MineItemListener {
public:
    std::string heard;
    void creatureCameToWork(IdleItemData::Pointer item) override {
        // SQLite is in autocommit mode when no transaction is open. Listeners must hear of a
        // worker after the commit, or they could act on rows that are still rolled back.
        const bool isCommitted = sqlite3_get_autocommit(DBIdleMyItem::home()->connection());
        heard += keysOf(item->products) + " in " + saved(kWorkers) + (isCommitted ? "; " : " too early; ");
    }
};

class Creatures : public testing::Test {
protected:
    // The members are ready by now, so the game with its databases exists before the scores are
    // read.
    Creatures() {
        loadScoresFromDB();
        News<MineItemListener>::listen(mine);
    }

    // True means that the creature was accepted; its rows can still be waiting to be written.
    static bool give(int productId, int level = 1, bool show = false) {
        return ProductData::createProductInDatabase(productId, false, level, "", show);
    }
    IdleItemData& shaft() { return *game.idleItemList.front(); }

    SmallGame game{kContent};
    const std::shared_ptr<MineRecorder> mine = std::make_shared<MineRecorder>();
};

} // namespace

TEST_F(Creatures, AreOfferedForGemsAndHaveSettledTiers) {
    EXPECT_EQ(DBProductInfo::getProductInfo(kNewt)->price, "3,20;3,40");
    // The content says '1,9', but coin prices are turned into gems when the row is read.
    EXPECT_EQ(DBProductInfo::create(kNewt)->secondPrice, "3,1");
    // The list of kinds leaves the ghost out and answers with a blank row, while create() reads
    // the row itself.
    EXPECT_EQ(DBProductInfo::getProductInfo(kGhost)->productId, 0);
    EXPECT_EQ(DBProductInfo::create(kGhost)->productId, kGhost);
    EXPECT_EQ(DBProductInfo::getLevelALLProducts(0).front()->productId, kMoth);
    EXPECT_EQ(DBProductInfo::todaysOfferProductWithLebel(9), kMoth);
    EXPECT_EQ(DBProductInfo::todaysOfferProductWithLebel(1), -1);
    // The content gives this tier 99, more than the 40 of the next one, so the capacity is
    // replaced by one that lies between its neighbours 10 and 40.
    EXPECT_EQ(DBFighterEvolve::create(1, 1)->levelCapacity, 25);
    EXPECT_EQ(DBFighterEvolve::create(3)->price, "4,80"); // by its key
}

TEST_F(Creatures, ComeWithBothRowsAndTheFirstSixJoinTheTeams) {
    for (int i = 0; i < 7; ++i)
        ASSERT_TRUE(give(kNewt, 2));
    EXPECT_EQ(saved("SELECT productid, screenid, my_name, my_level, c1 FROM my_product LIMIT 1"),
              "11,1,Newt,2,0");
    // Level 2 adds one step of tier 0, so attack is 37 + 2 and speed 5 + 5. The first skill starts
    // at level 1 and the others at 0.
    EXPECT_EQ(saved("SELECT fighter_level, power, attack, defence, health, speed, skills, ownership"
                    " FROM my_fighter LIMIT 1"),
              "2,2,39,23,74,10,1-1,2-0,3-0,1");
    // The sixth creature has an entry for each of the two teams. The last semicolon parts the
    // rows, so the 0 is the seventh creature's, which is in no team.
    EXPECT_EQ(saved("SELECT team_info FROM my_fighter WHERE my_productid>5"), "1,1,6;2,1,6;0");

    ProductData::getProductData(3)->myFighter->removeFighterFromTeam(1);
    // The teams are read from the save again, which proves that the removal was written. The
    // seventh creature doesn't move up into the gap.
    ProductData::reloadProductData();
    EXPECT_EQ(keysOf(ProductData::getFighterList(1)), "12456");
    EXPECT_EQ(keysOf(ProductData::getFighterList(2)), "123456");

    // With false the number is an index and with true a key. Index 7 is past the end and key 0
    // doesn't exist, so just index 1 removes something, the creature with key 2.
    ProductData::removeProductData(7, false);
    ProductData::removeProductData(0, true);
    ProductData::removeProductData(1, false);
    EXPECT_EQ(keysOf(game.activeProductList), "134567");
    EXPECT_EQ(saved(kRowCounts), "6,6");
}

// The requested level 0 becomes 1, but the fighter's own level stays 0 and it joins no team.
// Though an item is selected and showing is asked for, it isn't sent to work.
TEST_F(Creatures, ThatHatchOnlyJoinTheList) {
    game.placementItemIndex = 0;
    ASSERT_TRUE(ProductData::createProductInDatabase(kNewt, true, 0, "12,2", true));
    EXPECT_EQ(saved("SELECT my_level, time_stamp>0, my_product.c1, fighter_level, team_info FROM my_product, "
                    "my_fighter"),
              "1,1,12,2,0,0");
    EXPECT_EQ(keysOf(game.activeProductList), "1");
    EXPECT_EQ(saved(kWorkers), "0,0");
}

TEST_F(Creatures, GoToWorkInTheSelectedItem) {
    game.placementItemIndex = 1; // no such item
    give(kNewt, 1, true);
    game.placementItemIndex = 0;
    // Creature 1 found no item, so creature 2 is the first worker. Creature 3 isn't shown and
    // starts work without a message, but the message about creature 4 lists it too.
    give(kNewt, 1, true);
    give(kMoth, 1, false);
    give(kMoth, 1, true);
    EXPECT_EQ(mine->heard, "2 in 2,0; 234 in 2,3,4; ");

    // The first place becomes free and nobody moves up into it; the next creature that is added
    // takes it.
    shaft().removeProductData(2);
    EXPECT_EQ(saved(kWorkers), "0,3,4");
    shaft().removeProductData(3);
    shaft().addProductData(1, false);
    EXPECT_EQ(saved(kWorkers), "1,4");
    shaft().removeProductData(4);
    EXPECT_EQ(saved(kWorkers), "1,0");

    // Key 77 belongs to no creature, and the zeros, gaps and words in c2 are skipped. The
    // remaining keys keep their order.
    game.changeSave("UPDATE idle_my_item SET my_product_id=77, c2='0,,4,a,2,'");
    IdleItemData::reloadIdleItemData();
    EXPECT_EQ(keysOf(shaft().products), "42");
}

TEST_F(Creatures, AreTheSameAtWorkAndInTheList) {
    game.placementItemIndex = 0;
    give(kNewt);
    // Reloading makes the list anew, and the item must point to the same creatures afterwards. If
    // it kept old ones, the list's creature would still be at level 1, and writing its whole row
    // below would undo the three levels.
    ProductData::reloadProductData();
    ASSERT_TRUE(shaft().products.front()->addLevels(3));
    EXPECT_EQ(saved("SELECT fighter_level FROM my_fighter"), "4");
    ProductData::getProductDataForProductId(kNewt)->myFighter->addFighterInTeam(1, 2); // writes the whole row
    EXPECT_EQ(saved("SELECT my_level, fighter_level, power, attack, defence, health, speed FROM my_product, "
                    "my_fighter"),
              "4,4,4,43,29,82,20");
    EXPECT_EQ(game.activeProductList.front()->updatePrice, "2,35;1,140");
}

TEST_F(Creatures, ComeWholeOrNotAtAll) {
    game.placementItemIndex = 0;
    // Makes the last part of the work fail, the entry in the item, after the creature's own rows.
    game.changeSave(
        "CREATE TRIGGER full BEFORE UPDATE ON idle_my_item BEGIN SELECT raise(ABORT, 'full'); END");
    // The failed write leaves no half of the creature in the save. It isn't lost either: once the
    // trigger is gone, writeBack() brings both rows.
    EXPECT_TRUE(give(kNewt, 1, true));
    EXPECT_EQ(saved(kRowCounts), "0,0");
    game.changeSave("DROP TRIGGER full");
    game.saveDatabase->writeBack();
    EXPECT_EQ(saved(kRowCounts), "1,1");

    EXPECT_FALSE(give(kGhost)) << "the ghost would never be listed";
    EXPECT_EQ(saved(kRowCounts), "1,1");
    // Creatures are refused on this screen, just like the ghost.
    game.currentScreenIndex = 1;
    EXPECT_FALSE(give(kNewt));
}

// Each creature but the first is damaged in its own way: 2 is of an unlisted kind, 3 has no
// fighter row, 4 is at level 0 and 5 is on another screen. Number 4 goes to the inventory and the
// others are passed over, but reloading deletes nothing, so the row counts stay.
TEST_F(Creatures, ThatCannotBeListedKeepTheirRows) {
    for (int i = 0; i < 5; ++i)
        give(kNewt);
    for (const std::string table : {"my_product", "my_fighter"})
        game.changeSave("UPDATE " + table + " SET productid=" + std::to_string(kGhost) +
                        " WHERE my_productid=2");
    game.changeSave("DELETE FROM my_fighter WHERE my_productid=3;"
                    "UPDATE my_product SET my_level=0 WHERE my_productid=4;"
                    "UPDATE my_product SET screenid=2 WHERE my_productid=5");
    ProductData::reloadProductData();
    EXPECT_EQ(keysOf(game.activeProductList), "1");
    EXPECT_EQ(keysOf(game.inventoryProductList), "4");
    EXPECT_EQ(DBMyProduct::totalProductNumber(kNewt), 2);
    EXPECT_EQ(saved(kRowCounts), "5,4");
}

// A process for each case, since content is read once.
class LostTable : public testing::TestWithParam<std::string> {};
INSTANTIATE_TEST_SUITE_P(Creatures, LostTable, testing::Values("skills", "fighter_info", "product_info"));

// Two skills are fewer than three and would normally be replaced. Without these tables the right
// skills can't be known, and replacing them would cost the player the levels 7 and 3.
TEST_P(LostTable, LeavesTheSkillsAlone) {
    const SmallGame game(kContent + ("DROP TABLE " + GetParam()), R"sql(
        INSERT INTO my_product (my_productid, productid, screenid, my_level) VALUES (1,11,1,1);
        INSERT INTO my_fighter (my_productid, productid, skills) VALUES (1,11,'1-7,2-3');)sql");
    ProductData::reloadProductData();
    EXPECT_EQ(saved("SELECT skills FROM my_fighter"), "1-7,2-3");
}

// Creature 1 has three skills and keeps its levels, while creature 2 lacks one and starts over.
// For the Moth just skill 1 of its list exists, and 8001 is added to it.
TEST_F(Creatures, GetTheirSkillsAnewUnlessTheyHaveThree) {
    for (int kind : {kNewt, kNewt, kMoth})
        give(kind);
    game.changeSave("UPDATE my_fighter SET skills='1-3,2-1,3-0' WHERE my_productid=1;"
                    "UPDATE my_fighter SET skills='1-3,2-1' WHERE my_productid=2");
    ProductData::reloadProductData();
    EXPECT_EQ(saved("SELECT skills FROM my_fighter"), "1-3,2-1,3-0;1-1,2-0,3-0;1-1,8001-0");
    // For a fighter's skills this field holds the level reached in the save, here the 3 of "1-3".
    EXPECT_EQ(DBSkillInfo::unlockedSkillsOfFighter(1).front()->unlockLevel, 3);
    EXPECT_EQ(DBSkillInfo::skillLevelOfProduct(1, 2), 1);
}

// Creatures with equal levels or stars keep the order of the list, so 1 stays before 3. Without a
// known order the newest comes first.
TEST_F(Creatures, AreSortedAndFound) {
    for (const auto& [kind, level] : {std::pair{kNewt, 3}, {kMoth, 5}, {kMoth, 3}, {kNewt, 8}})
        give(kind, level);
    const auto byLevel = ProductData::sortAllProductData(ProductData::kByLevel);
    EXPECT_EQ(keysOf(byLevel), "4213");
    EXPECT_EQ(keysOf(ProductData::sortAllProductData(ProductData::kByStars)), "2314");
    EXPECT_EQ(keysOf(ProductData::sortAllProductData(0)), "4321");
    EXPECT_EQ(keysOf(ProductData::allActiveProductData(2, 3)), "23");
    EXPECT_EQ(ProductData::getProductDataIndex(0, byLevel), 3);
    EXPECT_EQ(ProductData::getProductDataIndex(4, byLevel), 0);
    EXPECT_EQ(ProductData::getProductDataIndex(kMoth, 3), 2);
    // The second number is a key, not a level: creature 1 is a Newt at level 3, yet the creature
    // with key 3 is a Moth.
    EXPECT_EQ(ProductData::getProductDataIndex(kNewt, 3), -1);
    // (3 + 5 + 3 + 8) / 4 is 4.75, and the fraction is dropped.
    EXPECT_EQ(ProductData::getAvarageProductLevel(), 4);
    EXPECT_EQ(ProductData::getHighestProductLevel(), 8);
}

// The level 2 is multiplied by the setting and kept between 1 and the largest int. An empty
// setting leaves it at 2, 0 and -2 end at 1, and 4000000000 is cut.
TEST_F(Creatures, OpposeAtALevelThatTheRemoteSettingCannotBreak) {
    give(kNewt);
    for (const char* multiplier : {"", "3", "0", "-2", "2000000000"}) {
        game.remote["BattleLevelMultiplier"] = multiplier;
        ProductData::createOpponentFighterInDatabase(kNewt, 2, 7, 3);
    }
    EXPECT_EQ(ProductData::createOpponentFighterInDatabase(99, 2, 7, 3), nullptr);
    EXPECT_EQ(saved("SELECT fighter_level FROM my_fighter WHERE ownership=2 AND battleid=7 AND c1='3'"),
              "2;6;1;1;2147483647");
    EXPECT_EQ(ProductData::getOpponentFighterList().size(), 5u);
    // Removes the rows of the opponents and leaves the player's creature.
    DBMyFighter::deleteOpponentDatabase();
    EXPECT_EQ(saved(kRowCounts), "1,1");
}

// A creature at level n has had n - 1 level-ups, each worth the growth of the tier it falls into,
// and entering a tier adds that tier's bonus once. The Newt's tier 0 ends after 10 level-ups, so
// the bonus of 100 comes with the eleventh, at level 12. Levels below 1 count as 1, and those past
// the last tier add nothing.
TEST_F(Creatures, GrowTierByTier) {
    const struct {
        int kind, level, attack;
    } cases[] = {
        {kNewt, -5, 37},
        {kNewt, 11, 37 + 10 * 2}, // on the tier's end, without its bonus
        {kNewt, 12, 37 + 10 * 2 + 100 + 10},
        {kNewt, 26, 37 + 10 * 2 + 100 + 15 * 10},
        {kNewt, 30, kMost},
        // Tier 1 takes 25 level-ups, tier 2 none, tier 3 two that give nothing, and tier 4 three.
        {kMoth, 29, 40 + 25 + 10},
        {kMoth, kMost, 40 + 25 + 3 * 10},
    };
    for (const auto& [kind, level, attack] : cases)
        EXPECT_EQ(FighterAttributes::create(DBProductInfo::create(kind).get(),
                                            DBFighterInfo::create(kind).get(), level)
                      ->attack,
                  attack)
            << kind << " at " << level;
}

// Damage is attack * 3 * element factor, with 2 in place of 3 in battles 1 and 5, rounded at the
// end. The Newt does 37 * 2 * 1.25 = 92.5, so 93, and the Moth 40 * 3 * 1.5 = 180.
TEST_F(Creatures, HitByAttackElementAndBattle) {
    give(kNewt);
    const auto newt = FighterAttributes::create(game.activeProductList.front());
    const auto mothRows = ProductData::createOpponentFighterInDatabase(kMoth, 1, 0, 0);
    const auto fight = FightAttributes::create(newt, FighterAttributes::create(mothRows));
    EXPECT_EQ(newt->hitPoints, 20 + 20 + 50);

    const struct { int battleId, side, damage; } hits[] = {{1, 1, 93}, {5, 2, 120}, {6, 2, 180}, {0, 1, 139}};
    for (const auto& [battleId, side, damage] : hits) {
        game.battleId = battleId;
        EXPECT_EQ(fight->hpMinusForFight(side, 0), damage) << battleId;
    }
    // With true the factor 0.75 is ignored; with false it makes 138.75 into 104. The loop has left
    // battleId at 0, so 3 applies from here on.
    EXPECT_EQ(fight->hpMinusForFight(1, 0, true, 0.75f), 139);
    EXPECT_EQ(fight->hpMinusForFight(1, 0, false, 0.75f), 104);
    // Two creatures of one element have no row in the content and fight without a factor.
    EXPECT_EQ(FightAttributes::create(newt, newt)->hpMinusForFight(1, 0), 3 * 37);
    EXPECT_EQ(FightAttributes::create(newt, FighterAttributes::create(nullptr))->hpMinusForFight(2, 0),
              3 * 100);

    // The fight reads the row at each blow, so the change counts at once. 1 * 3 * 1.5 would be
    // 4.5, but a blow takes at least 10.
    mothRows->myFighter->attack = 1;
    EXPECT_EQ(fight->hpMinusForFight(2, 0), 10);
    mothRows->myFighter->attack = kMost;
    EXPECT_EQ(fight->hpMinusForFight(2, 0, false, 1.5f), kMost);
}

// Both databases now have a table of this name. The key proves which one was used: the empty table
// in the save gives 1, while the content already has a skill 1.
TEST_F(Creatures, ASkillIsWrittenIntoTheSaveNeverIntoTheContent) {
    game.changeSave(
        "CREATE TABLE skills (skillid INTEGER PRIMARY KEY, skill_name, type, unlock_level, prices,"
        " attacks, c1, c2, c3, c4, c5, c6, c7, c8, c9)");
    const auto skill = DBSkillInfo::create();
    skill->skillName = "Roar";
    const int key = skill->insertIntoDatabase();
    skill->type = 4;
    EXPECT_TRUE(skill->updateDatabase(key));
    EXPECT_EQ(saved("SELECT skillid, skill_name, type FROM skills"), "1,Roar,4");
}
