#include "data/News.h"
#include "data/Resources.h"
#include "data/RewardData.h"
#include "data/SaveSchema.h"
#include "data/records/DBScreenInfo.h"
#include "data/records/DBUserInfo.h"
#include "engine/tree/Clock.h"
#include "support/TestGame.h"
#include "support/TitleTables.h"

#include <gtest/gtest.h>
#include <limits>

namespace {

constexpr char kSave[] = R"sql(
    CREATE TABLE users (uid INTEGER PRIMARY KEY, UDID TEXT, coins INTEGER, bucks INTEGER, experience INTEGER,
                        active_screenid INTEGER, level INTEGER, last_visited INTEGER);
    CREATE TABLE screens (screenid INTEGER PRIMARY KEY, name TEXT, decorid INTEGER, last_fed INTEGER,
                          last_cleaned INTEGER, last_tapped INTEGER, last_loved INTEGER);
    CREATE TABLE resources (resid INTEGER PRIMARY KEY, res_name TEXT, display_name TEXT, amount INTEGER,
                            capacity INTEGER, bucks_value INTEGER, c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT);
    INSERT INTO resources VALUES (1,'coins','Coins',200,0,25,'0','0','0','0','0'),
                                 (2,'food','Food',10,0,0,'0','0','0','0','0'),
                                 (3,'gems','Gems',50,0,0,'0','0','0','0','0'),
                                 (4,'evolution','Evolution',0,0,0,'0','0','0','0','0');)sql";

constexpr char kLevels[] =
    "CREATE TABLE levels (levelid INTEGER, experience INTEGER, coins INTEGER, bucks INTEGER);"
    "INSERT INTO levels VALUES (1,0,0,0),(2,100,10,1),(3,250,20,2),(4,450,30,3);";

// Writes down everything that the wallet tells its listeners.
class Recorder : public Tracked, public WalletListener, public GemListener {
public:
    std::string heard;

    void amountsChanged() override { heard += "changed "; }
    void cannotPay() override { heard += "short "; }
    void addGeneralBuckEvent(const std::string& category, const std::string& event, const std::string& detail,
                             int amount) override {
        heard += category + event + detail + ":" + std::to_string(amount) + " ";
    }
    void addEvent(const std::string& event, const std::string& source, const std::string& detail,
                  int amount) override {
        heard += event + "/" + source + "/" + detail + ":" + std::to_string(amount) + " ";
    }
};

class Wallet : public testing::Test {
protected:
    void SetUp() override {
        News<WalletListener>::listen(recorder);
        News<GemListener>::listen(recorder);
        DBUserInfo::loadUserInfo();
    }
    std::string take() { return std::exchange(recorder->heard, ""); }
    int stored(int id) { return DBResourceInfo::create(id)->amount; }

    TestGame game{kSave, kLevels};
    std::shared_ptr<Recorder> recorder = std::make_shared<Recorder>();
    Resources wallet;
};

} // namespace

TEST_F(Wallet, WritesAndTellsEachChange) {
    wallet.addResource("1,100;2,50,7;;0;a,b;-1,30");
    EXPECT_EQ(take(), "changed changed ");
    EXPECT_EQ(stored(1), 300);
    EXPECT_EQ(stored(2), 60);
    EXPECT_EQ(DBUserInfo::create(1)->experience, 30);

    wallet.addResource(3, -20, true);
    EXPECT_EQ(take(), "changed BucksTotalSpend0:-20 ");
    wallet.addResource(3, 20, false);
    EXPECT_EQ(take(), "");
    wallet.addResource(3, 0, true);
    EXPECT_EQ(take(), "changed ");
    EXPECT_EQ(stored(3), 50);

    wallet.addResourceDouble("3,1;-1,5");
    wallet.addResourceForBuy("1,300;-1,-9");
    EXPECT_EQ(wallet.amountOfResource(3), 52);
    EXPECT_EQ(wallet.amountOfResource(1), 0);
    EXPECT_EQ(game.userInfo->experience, 40);
    take();

    wallet.addResource(9, 5, true); // no such resource
    EXPECT_EQ(wallet.amountOfResource(9), 0);
    EXPECT_EQ(take(), "");
    wallet.addResource(1, std::numeric_limits<int>::max(), false);
    wallet.addResource(1, 1, false);
    EXPECT_EQ(stored(1), std::numeric_limits<int>::max());
    Resources::addResourceEvent("initialbuck", "0", "1,5;3,24");
    EXPECT_EQ(take(), "gaeBuckEarn/initialbuck/0:24 ");
}

TEST_F(Wallet, ChecksPricesAsAWhole) {
    const struct {
        const char* price;
        bool isHeld;
        const char* news;
    } cases[] = {
        {"", true, ""},
        {"1,200;2,10", true, ""},
        {"1,100;2,999;1,999", false, "short "},
        {"3,500", false, ""},     // missing gems are not reported
        {"3,20;3,40", false, ""}, // asks for 60 gems, and 50 are held
        {"1,100;1,100;1,1", false, "short "},
        {"1,9999,7", true, ""},
        {"9,0", true, ""},
        {"9,1", false, "short "},
        {"-1,5", false, "short "},
    };
    for (const auto& [price, isHeld, news] : cases) {
        EXPECT_EQ(wallet.checkResourceAvailable(price, true), isHeld) << price;
        EXPECT_EQ(take(), news) << price;
        EXPECT_EQ(wallet.checkResourceAvailable(price, false), isHeld) << price;
        EXPECT_EQ(take(), "");
    }
    EXPECT_EQ(Resources::getAmountResource("1,5;2,6;1,7", 1), 7);
    EXPECT_EQ(wallet.bucksValueForResource(1), 0.25f);
    EXPECT_EQ(wallet.getResourceInfo(9)->resId, 0);
}

TEST_F(Wallet, LoadsOnceTheSaveIsOpen) {
    Resources early;
    const auto save = std::exchange(game.saveDatabase, nullptr);
    EXPECT_EQ(early.amountOfResource(1), 0);
    game.saveDatabase = save;
    EXPECT_EQ(early.amountOfResource(1), 200);
}

TEST_F(Wallet, NewsWaitForTheCommit) {
    {
        const Transaction together;
        wallet.addResource(1, 1, true);
        EXPECT_EQ(take(), "");
    }
    EXPECT_EQ(take(), "changed ");
    recorder.reset(); // a listener may be destroyed at any time
    wallet.addResource(1, 1, true);
}

TEST_F(Wallet, ReadsRewardsByKind) {
    const auto reward = RewardData::create("1,500;3,20;;-1,40;4,2;3,7");
    EXPECT_EQ(reward.other, 2);
    EXPECT_EQ(reward.food, 0);
    EXPECT_EQ(reward.gems, 7);
    EXPECT_EQ(reward.experience, 40);
}

TEST_F(Wallet, ARewardsListIsPaidWholeOrNotAtAll) {
    game.saveDatabase->change("CREATE TRIGGER full BEFORE UPDATE ON resources WHEN new.resid=2"
                              " BEGIN SELECT raise(ABORT, 'full'); END");
    RewardData::pay("3,20;2,5");
    EXPECT_EQ(saved("SELECT amount FROM resources WHERE resid=3"), "50");
}

TEST(Player, IsMadeOnceAndFoundAgain) {
    TestGame game(kSave, kLevels);
    Clock::fix(100000);
    DBScreenInfo::reloadScreens();
    EXPECT_FALSE(DBUserInfo::loadUserInfo());
    EXPECT_EQ(DBScreenInfo::create(1)->csvOfMyValues(), "1,Village 1,1,100000,100000,85600,85600");
    EXPECT_EQ(DBUserInfo::create(1)->csvOfMyValues(), "1,deviceUDID,1800,24,0,1,1,100000");
    EXPECT_EQ(DBUserInfo::missing()->csvOfMyValues(), "0,NoDeviceId,0,0,0,0,0,0");

    game.userInfo->activeScreenId = 7; // beyond the list
    game.userInfo->updateDatabase();
    Clock::fix(100060);
    DBScreenInfo::reloadScreens();
    EXPECT_TRUE(DBUserInfo::loadUserInfo());
    EXPECT_EQ(game.currentScreenIndex, 0);
    EXPECT_EQ(game.screenList.size(), 1u);
    EXPECT_EQ(DBUserInfo::create(1)->lastVisited, 100060);
    Clock::release();
}

TEST(Player, IsPaidForLevels) {
    TestGame game(kSave, kLevels);
    DBUserInfo::loadUserInfo();
    auto& player = *game.userInfo;
    player.experience = 300;
    player.updateDatabase();
    EXPECT_EQ(player.level, 1); // the level follows the campaign, not the experience
    player.updateLevel(5);      // pays for the highest known level
    player.updateLevel(5);
    EXPECT_EQ(DBUserInfo::create(1)->csvOfMyValues().substr(0, 24), "1,deviceUDID,1860,30,300");
    EXPECT_EQ(DBUserInfo::create(1)->level, 5);

    game.levelFromBattleProgress = false;
    player.level = 1;
    player.updateDatabase();
    EXPECT_EQ(DBUserInfo::create(1)->level, 3);
    EXPECT_EQ(player.coins, 1880);
    EXPECT_EQ(DBUserInfo::experienceNeededForNextLevel(2), 150);
    EXPECT_EQ(DBUserInfo::experienceNeededForNextLevel(4), 1);
}

TEST(SaveSchema, AddsWhatIsMissingAndKeepsTheRest) {
    TestGame game;
    executeUpdateSql();
    game.saveDatabase->attempt("UPDATE idle_resources SET amount='7' WHERE resid=1001");
    executeUpdateSql();
    Query cash(game.saveDatabase, "SELECT amount, count(*) OVER () FROM idle_resources ORDER BY resid");
    ASSERT_TRUE(cash.next());
    EXPECT_EQ(cash.textAt(0), "7");
    EXPECT_EQ(cash.intAt(1), 3);
    EXPECT_TRUE(game.saveDatabase->hasTable("my_mahjong"));
}
