#include "data/Goal.h"
#include "engine/nodes/Label.h"
#include "mine/ControlNode.h"
#include "mine/shaft/ProductionCell.h"
#include "support/BoostsPlayer.h"
#include "support/GuidedWindows.h"
#include "ui/HudLayers.h"
#include "upgrades/IdleAllLevelUp.h"
#include "upgrades/IdleBuyProduct.h"
#include "upgrades/IdleLevelUp.h"
#include "upgrades/IdleUnlockMine.h"
#include "upgrades/rewards/InstantCashPanel.h"

namespace {

using namespace BoostsPlayer;
using namespace GuidedWindows;
using namespace MainScreen;

std::string levels(const std::string& itemIds) {
    return WholeGame::saved("SELECT group_concat(item_my_level) FROM (SELECT item_my_level FROM idle_my_item "
                            "WHERE idle_item_id IN (" +
                            itemIds + ") ORDER BY idle_item_id)");
}

std::string restOfPrice(int shaft) {
    return ClickerCalculation::getAbbreviationForValue(ControlNode::cellAt(shaft)->getCurrentUnlockPrice());
}

TEST(IdleUnlockMine, VideosLowerThePriceAndTheLastOneOpensTheShaft) {
    WholeGame game({.saveSql = earningMine(2) + wallets("0", 0),
                    .remote = {{"isUnlockPanelOpen", "0"}},
                    .adsReady = true});
    for (const int other : {-1, 1, 3, 20}) {
        IdleUnlockMine::open(other);
        EXPECT_FALSE(IdleUnlockMine::sharedManager()) << other;
    }
    ControlNode::cellAt(2)->setProductionCellSelected();
    game.tap("Buy");
    EXPECT_EQ(game.all<InstantCashPanel>().size(), 1u);
    tapOutside(game);

    for (const char* count : {"0/3", "1/3", "2/3"}) {
        EXPECT_TRUE(game.label(restOfPrice(2)));
        game.tap(count);
        game.watchAd();
    }
    EXPECT_FALSE(IdleUnlockMine::sharedManager());
    EXPECT_EQ(levels("3003, 3004"), "1,0");
}

TEST(UnlockWindows, APressThatCannotBePaidLeavesThePlayerHisChosenGoal) {
    WholeGame game({.saveSql = earningMine(2) + wallets("0", 0)});
    guide(Goal::ShaftUnlocked, 3003);
    Goal& goals = *Goal::sharedManager();
    goals.currentGoal = goals.guidedGoals;
    IdleUnlockMine::open(2);
    game.step();
    game.tap("Buy");
    EXPECT_EQ(game.all<InstantCashPanel>().size(), 1u);
    EXPECT_EQ(goals.currentGoal, goals.guidedGoals);
}

TEST(IdleAllLevelUp, BuysOneOfEverything) {
    WholeGame game({.saveSql = earningMine(2), .remote = {{"IdleButtonInGameNode", "2"}}, .adsReady = true});
    tapButton(game, "btnAllLevelUp");
    for (const char* button : {"btnStorage", "btnWarehouse", "btnLevelUp"})
        tapButton(game, button);
    EXPECT_EQ(levels("1001, 2001, 3001"), "2,2,2");
    EXPECT_EQ(std::ranges::count(game.texts(), "Lv.2"), 3);

    tapButton(game, "btnUnlockAds");
    game.watchAd();
    const std::string shown = restOfPrice(2);
    EXPECT_EQ(std::ranges::count(game.texts(), shown), 2) << "in the row, and on the shaft behind it";
    const long long before = cashNow();
    tapButton(game, "btnUnlock");
    EXPECT_EQ(ClickerCalculation::getAbbreviationForValue(std::to_string(before - cashNow())), shown);
    EXPECT_EQ(levels("3003, 3004"), "1,0");
    EXPECT_EQ(named(game, "btnUnlock").size(), 1u) << "the next row has lost its lock";
    while (game.label("Love the game?"))
        tapOutside(game);

    tapButton(game, "btnBuy", 1);
    EXPECT_FALSE(IdleAllLevelUp::sharedManager());
    tapButton(game, "btnBuy");
    EXPECT_EQ(ControlNode::cellAt(1)->miners.size(), 1u);
}

TEST(UpgradeWindows, TheGuidesArrowStandsLeftOfTheButtonThatItMeans) {
    WholeGame game({.saveSql = earningMine(2), .remote = {{"IdleButtonInGameNode", "2"}}});
    game.run(0.2f);
    const auto openUnlock = [&]() -> Node* {
        return IdleUnlockMine::open(2), IdleUnlockMine::sharedManager();
    };
    const auto openAll = [&]() -> Node* {
        return tapButton(game, "btnAllLevelUp"), IdleAllLevelUp::sharedManager();
    };
    const auto openUpgrades = [&]() -> Node* {
        return game.app.hud->add(IdleLevelUp::create(), HudLayers::kPanel), IdleLevelUp::sharedManager();
    };
    const struct {
        std::function<Node*()> open;
        int type, itemId;
        const char* button; // null: the one with "Buy"
        int target;
    } goals[] = {
        {openUnlock, Goal::ShaftUnlocked, 3003, nullptr, 2010},
        {openAll, Goal::ShaftUnlocked, 3003, "btnUnlock", 2013},
        {openAll, Goal::CreatureBought, 3001, "btnBuy", 2014},
        {openAll, Goal::ShaftLevelUp, 3001, "btnLevelUp", 2015},
        {openAll, Goal::SurfaceLevelUp, 2001, "btnStorage", 2010},
        {openAll, Goal::SurfaceLevelUp, 1001, "btnWarehouse", 2010},
        {openUpgrades, Goal::ShaftUnlocked, 3003, "btnUnlockIcon", 2013},
        {openUpgrades, Goal::CreatureBought, 3001, "btnBuyProduct", 2014},
        {openUpgrades, Goal::ShaftLevelUp, 3001, "btnLevelUp", 2015},
        {openUpgrades, Goal::SurfaceLevelUp, 2001, "btnStorage", 2010},
        {openUpgrades, Goal::SurfaceLevelUp, 1001, "btnWarehouse", 2010},
    };
    for (const auto& goal : goals) {
        SCOPED_TRACE(testing::Message() << "row " << &goal - goals);
        guide(goal.type, goal.itemId);
        Node* const window = goal.open();
        game.step();
        EXPECT_EQ(Goal::sharedManager()->guideTarget(), goal.target);
        const std::vector<Node*> arrows = arrowsIn(game, window);
        ASSERT_EQ(arrows.size(), 1u);
        const Node& button = goal.button ? *named(game, goal.button).at(0) : *game.label("Buy")->parent();
        const Vec2 way = button.parent()->toWindow(button.position()) - Bench::middle(*arrows[0]);
        EXPECT_TRUE(way.x > 0 && way.x < 160 && std::abs(way.y) < 20) << way.x << " " << way.y;
        window->removeFromParent();
        EXPECT_EQ(Goal::sharedManager()->guideTarget(), 0);
    }
}

} // namespace
