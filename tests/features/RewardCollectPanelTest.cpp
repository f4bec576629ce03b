#include "features/RewardCollectPanel.h"

#include "data/RewardQueue.h"
#include "engine/system/Settings.h"
#include "features/jigsaw/JigsawProgress.h"
#include "mine/ControlNode.h"
#include "mine/hud/GameHud.h"
#include "mine/shaft/ProductionCell.h"
#include "support/MainScreen.h"

namespace {

using namespace MainScreen;

std::string queue() {
    return Settings::getText(RewardQueue::kSettingsKey);
}

void waitForOk(WholeGame& game) {
    for (int i = 0; i < 60 && !game.label("OK"); ++i)
        game.step(0.25f);
}

// "3001:2808" for each shaft that is open, with its first creature.
std::string shafts() {
    return WholeGame::saved(
        "SELECT group_concat(idle_item_id || ':' || coalesce(productid, 0), ' ') FROM idle_my_item "
        "LEFT JOIN my_product ON my_productid = my_product_id "
        "WHERE idle_item_id BETWEEN 3001 AND 3099 AND item_my_level > 0");
}

TEST(RewardCollectPanel, TheNextStartRevealsTheQueueAndItsCreatureOpensAShaft) {
    const TemporaryFolder folder;
    {
        WholeGame game({.saveSql = openShafts(1), .folder = folder.path});
        giveCreature(game, 1, 2808);
        for (const auto& [type, amount] : {std::pair{1, 500}, {3, 20}, {2, 150}, {-2, 2866}})
            RewardQueue::addRewardInGacha(type, amount);
    }
    WholeGame game({.folder = folder.path});
    game.tap(Vec2{5, 5});
    waitForOk(game);
    for (const char* amount : {"500", "20", "150"})
        EXPECT_TRUE(game.label(amount)) << amount;
    RewardQueue::addRewardInGacha(3, 20);
    game.tap("OK");
    game.step();

    EXPECT_TRUE(game.all<RewardCollectPanel>().empty());
    EXPECT_EQ(queue(), "3,20") << "a reward that comes while the panel is open stays";
    EXPECT_EQ(shafts(), "3001:2808 3002:2866");
    EXPECT_EQ(ControlNode::sharedManager()->cells[1]->miners.size(), 1u);
    EXPECT_EQ(cash(), "20010") << "a queued resource is only shown, not paid again";
}

TEST(RewardCollectPanel, OnlyThePuzzlesOwnCreatureIsTheJigsawsAndJoinsNoShaft) {
    const struct {
        std::vector<int> queued; // the first puzzle gave 2348, and a message gave the other creature
        std::string shafts;
    } cases[] = {{{2348, 2808}, "3001:2808"}, {{2808, 2348}, "3001:2808"}, {{2348, 2348}, "3001:2348"}};
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        WholeGame game({.saveSql = openShafts(1), .settings = {{JigsawProgress::kPieceCountKey, "16"}}});
        game.app.placementItemIndex = MineBooks::kFirstShaftIndex;
        RewardQueue::setCollectProductFromJigsaw(true);
        for (const int creature : c.queued)
            RewardQueue::addRewardInGacha(RewardQueue::kCreature, creature);
        GameHud::loadStorePanel(PanelId::kQueuedRewards);
        waitForOk(game);
        game.tap("OK");

        Settings::reload();
        EXPECT_EQ(shafts(), c.shafts);
        EXPECT_EQ(std::to_string(Settings::getInt("Jigsaw_Claim_2348")),
                  game.saved("SELECT min(my_productid) FROM my_product WHERE productid=2348"));
        EXPECT_EQ(RewardQueue::getJigsawCollectedProductActiveId(2808), -1);
        EXPECT_FALSE(RewardQueue::isCollectProductFromJigsaw());
        EXPECT_EQ(queue(), "");
    }
}

TEST(RewardCollectPanel, DamagedEntriesAreNotShownAndLeaveTheQueue) {
    for (const auto& [stored, opens] : {std::pair{"gift;-2,1;;3", false}, {"-2,1;x,y;3,20", true}}) {
        SCOPED_TRACE(stored);
        WholeGame game({.settings = {{RewardQueue::kSettingsKey, stored}}});
        ASSERT_EQ(game.all<RewardCollectPanel>().size(), opens);
        if (opens) {
            waitForOk(game);
            EXPECT_TRUE(game.label("20"));
            game.tap("OK");
        }
        EXPECT_EQ(queue(), "");
        EXPECT_EQ(game.saved("SELECT count(*) FROM my_product"), "0");
    }
}

} // namespace
