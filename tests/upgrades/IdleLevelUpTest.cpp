#include "upgrades/IdleLevelUp.h"

#include "data/Goal.h"
#include "data/IdleItemData.h"
#include "data/IdleResources.h"
#include "engine/nodes/Label.h"
#include "mine/hud/IdleScoreBar.h"
#include "support/GuidedWindows.h"
#include "support/MainScreen.h"
#include "ui/HudLayers.h"
#include "upgrades/IdleBuyProduct.h"

namespace {

using namespace GuidedWindows;
using namespace MainScreen;

constexpr int kBuilderId = 5001, kCollectorId = 6001;

void openWindow(WholeGame& game) {
    game.app.hud->add(IdleLevelUp::create(), HudLayers::kPanel);
    game.step();
}

std::string levelOf(int itemId) {
    return WholeGame::saved("SELECT item_my_level FROM idle_my_item WHERE idle_item_id=" +
                            std::to_string(itemId));
}

// For example "Lv.1 500".
std::string writtenOn(const Node& button) {
    std::string text;
    for (const auto& child : button.children())
        if (const auto* label = dynamic_cast<const Label*>(child.get()))
            text += (text.empty() ? "" : " ") + label->text();
    return text;
}

std::string levelAndPrice(int itemId) {
    const BigNumber price = IdleItemData::getIdleItemForItem(itemId)->getLevelUpPrice(1);
    return "Lv." + levelOf(itemId) + " " + ClickerCalculation::getAbbreviationForValue(price);
}

TEST(IdleLevelUp, EachRowTakesItsShownPriceAndShowsTheNextOne) {
    WholeGame game({.saveSql = openShafts(1)});
    giveCreature(game, 1, 2808);
    openWindow(game);
    long long left = 20010;
    for (const auto& [button, itemId] :
         {std::pair{"btnStorage", 2001}, {"btnWarehouse", 1001}, {"btnLevelUp", 3001}}) {
        SCOPED_TRACE(button);
        const long long price = atLevelOne("price", itemId);
        EXPECT_EQ(writtenOn(*named(game, button).at(0)), "Lv.1 " + std::to_string(price));
        tapButton(game, button);
        EXPECT_EQ(cash(), std::to_string(left -= price));
        EXPECT_EQ(levelOf(itemId), "2");
        EXPECT_EQ(writtenOn(*named(game, button).at(0)), levelAndPrice(itemId));
    }
    EXPECT_FALSE(game.label(std::to_string(atLevelOne("extraction", 3001) / 10) + "/s"))
        << "the income has risen with the shaft";
}

TEST(IdleLevelUp, SpeedsCostCashOnceThenVideosAndCloseTheWindow) {
    WholeGame game({.remote = {{"ElevatorDerudiMaxLevel", "3"}}, .adsReady = true});
    for (const auto& [button, itemId] :
         {std::pair{"btnBuilder", kBuilderId}, {"btnCollector", kCollectorId}}) {
        SCOPED_TRACE(button);
        openWindow(game);
        tapButton(game, button);
        EXPECT_FALSE(IdleLevelUp::sharedManager());

        openWindow(game);
        EXPECT_EQ(writtenOn(*named(game, button).at(0)), "Lv.2 1");
        tapButton(game, button);
        game.run(1);
        EXPECT_EQ(levelOf(itemId), "3");
        EXPECT_FALSE(IdleLevelUp::sharedManager());
    }
    EXPECT_EQ(cash(),
              std::to_string(20010 - atLevelOne("price", kBuilderId) - atLevelOne("price", kCollectorId)));

    openWindow(game);
    EXPECT_EQ(writtenOn(*named(game, "btnCollector").at(0)), "Max Level");
}

TEST(IdleLevelUp, AButtonAtItsTopLevelWobblesAndTakesNothing) {
    WholeGame game({.saveSql = level(1001, 2) + level(2001, 2),
                    .remote = {{"ElevatorDerudiMaxLevel", "1"}, {"MaxLevelForWarhouseStorage", "2"}}});
    openWindow(game);
    for (const char* button : {"btnStorage", "btnWarehouse", "btnCollector"}) {
        SCOPED_TRACE(button);
        tapButton(game, button);
        game.run(0.05f);
        EXPECT_NE(named(game, button).at(0)->rotation(), 0);
        game.run(0.5f);
        EXPECT_NEAR(named(game, button).at(0)->rotation(), 0, 0.01);
    }
    EXPECT_EQ(cash(), "20010");
}

TEST(IdleLevelUp, LeavesTheScoreBarFreeOnAShortScreen) {
    WholeGame game;
    openWindow(game);
    const Label& title = *game.label("UPGRADE");
    EXPECT_LT(Bench::middle(title).y + title.fontSize() / 2, Screen::size().height - IdleScoreBar::height());
    const Node& backdrop = *IdleLevelUp::sharedManager()->children().front();
    EXPECT_TRUE(backdrop.covers({0.5f, 0.5f}) && backdrop.covers({639.5f, 959.5f}));
}

TEST(IdleLevelUp, TheListKeepsItsPlaceAtALevelUp) {
    WholeGame game({.saveSql = openShafts(9) + wallets("1000000000000000000", 0)});
    giveCreature(game, 8, 2808);
    openWindow(game);
    TableView& list = *game.all<TableView>().at(0);
    list.showCell(8);
    const Vec2 place = list.offset();
    tapButton(game, "btnLevelUp");
    tapButton(game, "btnLevelUp");
    EXPECT_EQ(levelOf(3008), "3");
    EXPECT_EQ(list.offset(), place);
}

TEST(IdleLevelUp, TheNextShaftCostsWhatIsLeftAndItsSlotsLeadToTheMarket) {
    const std::string paid = std::to_string(unlockPrice(3002) - 15000);
    WholeGame game({.saveSql = openShafts(1) + wallets("20000", 24) + "UPDATE idle_my_item SET c4='" + paid +
                               "', c5='0' WHERE idle_item_id=3002;"});
    openWindow(game);
    EXPECT_EQ(writtenOn(*named(game, "btnUnlockIcon").at(0)->parent()), "Buy Habitat 2");
    tapButton(game, "btnUnlockIcon");
    EXPECT_FALSE(IdleLevelUp::sharedManager());
    EXPECT_EQ(std::ranges::count(game.texts(), "15000"), 2) << "on the button, and on the shaft behind it";
    game.tap("Buy");
    game.step();
    EXPECT_EQ(cash(), "5000");
    EXPECT_EQ(levelOf(3002), "1");

    openWindow(game);
    tapButton(game, "btnBuyProduct", 2); // the first two are the first shaft's
    EXPECT_FALSE(IdleLevelUp::sharedManager());
    tapButton(game, "btnBuy");
    EXPECT_EQ(game.saved("SELECT idle_item_id FROM idle_my_item WHERE my_product_id<>0"), "3002");
}

TEST(IdleLevelUp, EveryButtonAnswersAPlayerWithoutCash) {
    WholeGame game(
        {.saveSql = openShafts(1) + wallets("0", 0), .remote = {{"notEnoughResourcePanelType", "1"}}});
    giveCreature(game, 1, 2808);
    openWindow(game);
    for (const char* button : {"btnStorage", "btnWarehouse", "btnBuilder", "btnCollector", "btnLevelUp"}) {
        SCOPED_TRACE(button);
        tapButton(game, button);
        EXPECT_TRUE(game.label("Not enough resources"));
        game.tap("OK");
        game.step();
    }
    EXPECT_EQ(game.saved("SELECT max(item_my_level) FROM idle_my_item"), "1");
}

TEST(IdleLevelUp, NoButtonSpendsWhatTheFirstShaftStillCosts) {
    const std::string paidInPart = "UPDATE idle_my_item SET c4='500', c5='0' WHERE idle_item_id=3001;";
    const long long rest = unlockPrice(3001) - 500;
    const long long cheapest = std::min({atLevelOne("price", 2001), atLevelOne("price", 1001),
                                         atLevelOne("price", kBuilderId), atLevelOne("price", kCollectorId)});
    WholeGame game({.saveSql = paidInPart + wallets(std::to_string(rest + cheapest - 1), 24)});
    openWindow(game);
    for (const char* button : {"btnStorage", "btnWarehouse", "btnBuilder", "btnCollector"}) {
        tapButton(game, button);
        ASSERT_TRUE(game.label("Not enough resources")) << button;
        game.tap("OK");
        game.step();
    }
    IdleResources::sharedManager()->addResource(
        IdleResources::kCash, std::to_string(atLevelOne("price", 2001) - cheapest + 1), true);
    tapButton(game, "btnStorage");
    EXPECT_EQ(cash(), std::to_string(rest));
    EXPECT_EQ(MineBooks::payInCash(MineBooks::kFirstShaftIndex), MineBooks::Paid::All);
}

TEST(IdleLevelUp, ClosesAfterAPressThatTheGoalDidNotAskFor) {
    WholeGame game({.saveSql = openShafts(1)});
    giveCreature(game, 1, 2808);
    for (const int type : {Goal::ShaftLevelUp, Goal::SurfaceLevelUp}) {
        const bool isShaft = type == Goal::ShaftLevelUp;
        guide(type, isShaft ? 3001 : 2001);
        openWindow(game);
        tapButton(game, isShaft ? "btnLevelUp" : "btnStorage");
        EXPECT_EQ(arrowsIn(game, IdleLevelUp::sharedManager()).size(), 1u);
        tapButton(game, isShaft ? "btnStorage" : "btnLevelUp");
        EXPECT_FALSE(IdleLevelUp::sharedManager());
        game.run(0.5f); // a tap that follows at once would reach nobody
    }
}

} // namespace
