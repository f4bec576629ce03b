/*
 * Checks which buttons, panels and texts the game screen offers as the mine grows. The tests start
 * a whole game from a save or a new one, change shafts, wallets or settings directly, and compare
 * the screen with what is expected. buttons() keeps the order in which the buttons came, so the
 * name lists check order as well as presence. Remote values decide whether a feature not yet
 * reached is shown locked or named on a shaft. The score bar has tests of its own at the end.
 */
#include "mine/hud/GameHud.h"

#include "data/IdleResources.h"
#include "data/Resources.h"
#include "engine/nodes/Menu.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "mine/ControlNode.h"
#include "mine/hud/IdleScoreBar.h"
#include "mine/shaft/ProductionCell.h"
#include "support/MainScreen.h"
#include "support/PreparedSaves.h"
#include "ui/SoundPanel.h"

namespace {

using namespace MainScreen;
using Names = std::vector<std::string>;

const std::string kRich = wallets("1000000000", 500);

// The buttons that stand on the HUD itself, in the order in which they came.
std::vector<MenuItem*> buttons(const WholeGame& game) {
    std::vector<MenuItem*> items = game.all<MenuItem>();
    // A button hangs in a menu and the menu on the HUD, hence two parents up. This leaves out the
    // buttons of open panels.
    std::erase_if(items, [&](const MenuItem* item) { return item->parent()->parent() != game.app.hud; });
    return items;
}

Names buttonNames(const WholeGame& game) {
    Names names;
    for (const MenuItem* item : buttons(game))
        names.push_back(item->name());
    return names;
}

ProductionCell& shaft(int number) {
    // Numbers count from 1 here, but the cells from 0.
    return *ControlNode::sharedManager()->cells[number - 1];
}

TEST(GameHud, ButtonsComeAtTheirGatesAndOnlyOnce) {
    WholeGame game({.saveSql = openShafts(1) + kRich});
    EXPECT_EQ(buttonNames(game), Names{"btnSettings"});

    shaft(2).unlockFinish(ProductionCell::WithCash);
    EXPECT_EQ(buttonNames(game), (Names{"btnSettings", "btnBattle", "btnWar"}));

    shaft(3).unlockFinish(ProductionCell::WithCash);
    shaft(3).levelUpCell(1);
    EXPECT_EQ(buttons(game).size(), 8u);
    // Two more levels bring just the ninth button, btnJigsaw; the eight before must not be added a
    // second time.
    shaft(3).levelUpCell(1);
    shaft(3).levelUpCell(1);
    EXPECT_EQ(buttonNames(game), (Names{"btnSettings", "btnBattle", "btnWar", "btnFreeRewards", "btnMiniGame",
                                        "btnTriHop", "btnDailyTask", "btnAssistant", "btnJigsaw"}));
}

TEST(GameHud, ButtonsStayInsideTheWindowAndClearOfEachOther) {
    const GameSetup windows[] = {
        {.window = {640, 960}},
        {.window = {1080, 2340}, .safeArea = Rect{0, 60, 1080, 2180}},
        {.window = {1536, 2048}},
    };
    for (GameSetup setup : windows) {
        setup.saveSql = preparedSave("running") + openShafts(5, 5);
        setup.remote = {{"IdleButtonInGameNode", "2"}, {"isFreeGemsBtnOff", "0"}};
        setup.hasOpenGoals = true;
        WholeGame game(setup);
        game.run(0.5f);
        // The two boost buttons do not stand on the HUD itself, so buttons() does not find them.
        // With its twelve they make the fourteen counted below.
        std::vector<Node*> items{named(game, "btnBoost").at(0), named(game, "btnBoost100").at(0)};
        std::ranges::copy(buttons(game), std::back_inserter(items));
        std::vector<Rect> taken;
        for (const Node* item : items) {
            SCOPED_TRACE(item->name() + " at " + std::to_string(setup.window.width));
            const float edge = 2; // where the pictures are almost empty
            const Size size = item->contentSize();
            // A picture 100 wide is checked from 2 to 98, so that touching rims are no overlap.
            const Rect box = item->windowTransform().apply(
                Rect{edge, edge, size.width - 2 * edge, size.height - 2 * edge});
            // The top must stay within the safe area, which ends at 60 + 2180 = 2240 in the second
            // window of 2340; the other sides may use the whole window.
            EXPECT_TRUE(box.x >= 0 && box.y >= 0 && box.right() <= setup.window.width &&
                        box.top() <= Screen::safeArea().top());
            EXPECT_TRUE(
                std::ranges::none_of(taken, [&](const Rect& other) { return other.intersects(box); }));
            taken.push_back(box);
        }
        EXPECT_EQ(taken.size(), 14u);
    }
}

TEST(GameHud, LockedButtonsExplainThemselvesAndAnnounceTheirOpening) {
    WholeGame game({.saveSql = openShafts(1) + kRich,
                    .remote = {{"lockHudButtons", "1"}, {"PGBoardEnableLevel", "2001,5"}}});
    EXPECT_EQ(buttonNames(game), Names{"btnSettings"}) << "nothing before the mine earns";
    giveCreature(game, 1, 2808);
    // A creature and a level-up make the mine earn. Now buttons stand there though still locked,
    // and a tap explains what is missing.
    shaft(1).levelUpCell(1);
    EXPECT_EQ(buttonNames(game), (Names{"btnSettings", "btnFreeRewards", "btnBattle", "btnJigsaw"}));

    tapButton(game, "btnBattle");
    EXPECT_TRUE(game.label("Unlock mine 2 and Level up to avail Battle."));
    game.tap("OK");
    tapButton(game, "btnFreeRewards");
    EXPECT_TRUE(game.label("Keep upgrading to avail Free Rewards."));
    game.tap("OK");

    shaft(2).unlockFinish(ProductionCell::WithCash);
    shaft(2).levelUpCell(1);
    game.run(2);
    EXPECT_EQ(std::ranges::count(game.texts(), "You have unlocked Battle."), 1);
    game.tap("Go to");
    game.step();
    EXPECT_FALSE(game.label("Locked!"));
}

TEST(GameHud, ShaftsTellOfTheirFeaturesWhichAreAnnouncedOnce) {
    WholeGame game(
        {.saveSql = openShafts(1) + kRich,
         .remote = {{"lockHudButtons", "2"}, {"jigsawEnableLevel", "3003"}, {"BoostEnableLevel", "3999,1"}}});
    EXPECT_TRUE(game.label("Unlock mine 2 to avail BATTLE"));

    shaft(2).unlockFinish(ProductionCell::WithCash);
    // Asks for the announcement again, yet it must be found just once. Jigsaw waits for item 3003,
    // the third shaft, which stays closed.
    GameHud::sharedManager()->showUnlockAlert();
    game.run(2);
    EXPECT_EQ(std::ranges::count(game.texts(), "You have unlocked Battle."), 1);
    EXPECT_FALSE(game.label("You have unlocked Jigsaw."));
}

TEST(GameHud, PanelsOpenByNumberAndTheCallerHearsWhenNoneDoes) {
    WholeGame game;
    const std::size_t children = game.app.hud->children().size();
    // No panel opens for number 14: the caller gets false and nothing may be added to the HUD.
    EXPECT_FALSE(GameHud::loadStorePanel(14));
    EXPECT_EQ(game.app.hud->children().size(), children);

    tapButton(game, "btnSettings");
    EXPECT_TRUE(GameHud::loadStorePanel(PanelId::kSettings));
    // One from the button and one from the call, which opens its panel without closing the first.
    EXPECT_EQ(game.all<SoundPanel>().size(), 2u);
}

TEST(GameHud, TheSwipeHintGoesAtTheFirstTouchAndNeverReturns) {
    const TemporaryFolder folder;
    {
        WholeGame game({.folder = folder.path});
        EXPECT_TRUE(game.label("SWIPE TO MOVE"));
        game.tap(Vec2{320, 200});
        EXPECT_FALSE(game.label("SWIPE TO MOVE"));
    }
    const WholeGame again({.folder = folder.path});
    EXPECT_FALSE(again.label("SWIPE TO MOVE"));
}

TEST(GameHud, ScoreBarAndSettingsWorkWithoutAMine) {
    // The trigger drops every new row of this table, so the start cannot put item 2001 back and no
    // ControlNode comes to be.
    WholeGame game({.saveSql =
                        "DELETE FROM idle_my_item WHERE idle_item_id=2001;"
                        "CREATE TRIGGER keep BEFORE INSERT ON idle_my_item BEGIN SELECT RAISE(IGNORE); END;",
                    .remote = {{"lockHudButtons", "2"}}});
    ASSERT_FALSE(ControlNode::sharedManager());
    EXPECT_TRUE(game.label("20010"));
    tapButton(game, "btnSettings");
    EXPECT_EQ(game.all<SoundPanel>().size(), 1u);
}

TEST(IdleScoreBar, FollowsWalletsAndShaftsAtWork) {
    WholeGame game({.saveSql = openShafts(3) + wallets("123456789", 24)});
    // Digits are cut and not rounded: 123456789 would otherwise show as 123.46M.
    EXPECT_TRUE(game.label("123.45M") && game.label("24") && game.label("0/s"));
    EXPECT_TRUE(named(game, "btnInstantCash").empty());

    giveCreature(game, 1, 2808);
    giveCreature(game, 2, 2317);
    // The values are for ten seconds and are added before dividing: 15 and 15 give 3 a second, but
    // only 1 + 1 if divided one by one.
    const long long tenSeconds = atLevelOne("extraction", 3001) + atLevelOne("extraction", 3002);
    EXPECT_TRUE(game.label(std::to_string(tenSeconds / 10) + "/s"));
    IdleResources::sharedManager()->subResource(IdleResources::kCash, "123450000", true);
    Resources::sharedManager()->addResource(Resources::kGems, 7, true);
    EXPECT_TRUE(game.label("6789") && game.label("31"));
    EXPECT_EQ(named(game, "btnInstantCash").size(), 1u);
}

TEST(IdleScoreBar, DoublesTheIncomeUntilTheBoostIsSeenToBeOver) {
    WholeGame game({.saveSql = openShafts(1)});
    giveCreature(game, 1, 2808);
    const long long income = atLevelOne("extraction", 3001) / 10;
    IdleScoreBar& bar = *IdleScoreBar::sharedManager();
    Settings::setInt("BoostStartTime", GameApplication::getTime() - 99);
    Settings::setInt("BoostTotalTime", 100);
    bar.checkBoostOn();
    game.run(1);
    // The 100 s are over by now, but the doubling lasts until checkBoostOn() looks again.
    EXPECT_TRUE(game.label(std::to_string(2 * income) + "/s") && game.label("x2"));
    bar.checkBoostOn();
    EXPECT_TRUE(game.label(std::to_string(income) + "/s"));
    EXPECT_FALSE(game.label("x2"));
}

} // namespace
