/*
 * Steers the builder by touches and checks what his circles, his coins and the creatures and
 * carriers around him do. stopOn() ends with the finger lifted on a circle, which sets it off,
 * while walkTo() arrives with the finger still down, so that a test can choose how he stops. Coins
 * pass from a shaft's box through his hand to the cash, and their saved sum must hold on the way.
 * Other tests bring in a second finger, a window or a button and check which of them answers.
 */
#include "mine/builder/Human.h"

#include "data/IdleResources.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Settings.h"
#include "mine/builder/BuilderCircle.h"
#include "mine/builder/VirtualJoystick.h"
#include "mine/shaft/Elevator.h"
#include "mine/shaft/IdleProduct.h"
#include "mine/shaft/ProductionCell.h"
#include "mine/surface/Cart.h"
#include "mine/surface/TopCell.h"
#include "support/MainScreen.h"
#include "support/Steering.h"
#include "support/WholeGame.h"
#include "ui/HudLayers.h"
#include "upgrades/IdleBuyProduct.h"
#include "upgrades/IdleLevelUp.h"

#include <gtest/gtest.h>

namespace {

using MainScreen::cash;
using Steering::builder;
using Steering::stopOn;

// Two open shafts with coins in their boxes. Nothing moves by itself.
constexpr char kTwoBoxes[] =
    "UPDATE idle_resources SET amount='0', amount_exp='0' WHERE resid=1001;"
    "UPDATE idle_my_item SET item_my_level=1, box_cash='700', box_cash_exp='0' WHERE idle_item_id=3001;"
    "UPDATE idle_my_item SET item_my_level=1, box_cash='50', box_cash_exp='0' WHERE idle_item_id=3002;"
    "UPDATE idle_my_item SET item_my_level=0 WHERE idle_item_id=3003;";

// Counts from 0: shaft(0) is the one with item 3001, whose box holds 700 coins in kTwoBoxes.
ProductionCell& shaft(int number) {
    return *ControlNode::sharedManager()->cells[number];
}

// All coins that the next start would find if the process were killed now.
long savedCoins() {
    // Reads the settings afresh, so that a value held only in memory does not count as saved.
    Settings::reload();
    return std::stol(cash()) + std::stol(Settings::getText("builder_coin", "0")) +
           std::stol(WholeGame::saved("SELECT sum(box_cash) FROM idle_my_item"));
}

void buyCreature(WholeGame& game) {
    stopOn(game, *shaft(0).buyCircle);
    game.step();
    MainScreen::tapButton(game, "btnBuy");
    game.run(3);
    ASSERT_EQ(shaft(0).miners.size(), 1u);
}

Vec2 onCreature() {
    // Worked out at each call, since the creature's place in the window can change between two
    // taps.
    return shaft(0).miners[0]->minerNode->toWindow({0, 40});
}

TEST(BuilderLoad, ShowsABarForEachUnitThatItExceeds) {
    // A load of 200 exceeds one unit of 100, as it only equals the second, and 250 exceeds two.
    // Even a load of 1 shows a bar, and 14 is the most, also for a unit of 0.
    const struct {
        const char *load, *unit;
        int bars;
    } cases[] = {{"0", "100", 0},   {"1", "100", 1},     {"100", "100", 1}, {"200", "100", 1},
                 {"250", "100", 2}, {"1e40", "100", 14}, {"5", "0", 14},    {"0", "0", 0}};
    for (const auto& [load, unit, bars] : cases)
        EXPECT_EQ(BuilderLoad::barsFor(load, unit), bars) << load << " by " << unit;
}

TEST(Human, EverySpotAnswersAPlayerWithoutCashAndGems) {
    using namespace MainScreen;
    WholeGame game({.saveSql = openShafts(2) + wallets("0", 0), .ads = {{"consent", ""}}});
    giveCreature(game, 1, 2808);
    const TopCell& surface = *TopCell::sharedManager();
    const auto stopAndWait = [&](const Node& spot, float seconds) {
        stopOn(game, spot);
        game.run(seconds);
    };
    for (const Node* spot : {surface.upgradeCircle.get(), shaft(0).mainCircle.get()}) {
        stopAndWait(*spot, 0.6f);
        ASSERT_TRUE(IdleLevelUp::sharedManager());
        IdleLevelUp::sharedManager()->removeFromParent();
    }
    stopAndWait(*surface.deliverCircle, 0.1f);
    EXPECT_EQ(game.all<ResourceFlyAnimation>().size(), 1u);

    stopAndWait(*shaft(0).collectCircle, 0.05f);
    EXPECT_NE(shaft(0).collectCircle->rotation(), 0);

    stopAndWait(*shaft(1).buyCircle, 0.1f);
    ASSERT_EQ(game.all<IdleBuyProduct>().size(), 1u);
    game.all<IdleBuyProduct>()[0]->removeFromParent();

    // Only two shafts are open, so this circle sells the third. Without cash it still turns, and
    // the video is offered.
    stopAndWait(*shaft(2).mainCircle, 0.35f);
    EXPECT_NE(shaft(2).mainCircle->rotation(), 0);
    game.tap("Unlock Now");
    EXPECT_TRUE(game.app.ownAdVideoPlaying);
    EXPECT_EQ(cash(), "0");
}

TEST(Human, NoMomentOfCollectingAndDeliveringLosesACoin) {
    WholeGame game({.saveSql = kTwoBoxes});
    const auto watch = [&](float seconds) {
        // Checked after each of the 60 frames in a second: 700 + 50 coins must be found in saved
        // boxes, hand and cash, even in mid-flight.
        for (int frame = 0; frame < seconds * 60; ++frame) {
            game.step();
            ASSERT_EQ(savedCoins(), 750);
        }
    };
    stopOn(game, *shaft(0).collectCircle);
    watch(1);
    EXPECT_TRUE(game.label("700"));

    stopOn(game, *TopCell::sharedManager()->deliverCircle);
    // Starts a second collection while the first coins are being delivered, so that the two
    // flights overlap.
    builder().startCollectCoin(1); // a creature calls this when it fills a box beside the builder
    watch(1);
    game.tap(Steering::home());
    watch(1);
    EXPECT_EQ(cash(), "0");
    // Within this half second the 700 land; the 50 collected meanwhile reach the cash after them.
    watch(0.5f);
    EXPECT_EQ(cash(), "700");
    watch(1);
    EXPECT_EQ(cash(), "750");
}

TEST(Human, CoinsThatWereInTheAirAreInHisHandAtTheNextStart) {
    const TemporaryFolder folder;
    {
        WholeGame game({.saveSql = kTwoBoxes, .folder = folder.path});
        stopOn(game, *shaft(0).collectCircle);
        stopOn(game, *TopCell::sharedManager()->deliverCircle);
        builder().startCollectCoin(1);
        // The game ends while both flights are under way. At the next start the 700 that were
        // leaving his hand and the 50 that were coming to it must all be in it.
        game.run(1);
    }
    WholeGame game({.folder = folder.path});
    EXPECT_TRUE(game.label("750"));
    stopOn(game, *TopCell::sharedManager()->deliverCircle);
    game.run(2.5f);
    EXPECT_EQ(cash(), "750");
    EXPECT_EQ(savedCoins(), 750);
}

TEST(Human, ANewCreatureDigsAtTheFirstTapAndNoWindowOpens) {
    WholeGame game({.saveSql = kTwoBoxes});
    buyCreature(game);
    // He still stands on the buy circle, where a tap elsewhere opens the buy window; the creature
    // must take this tap instead.
    game.tap(onCreature());
    game.run(1);
    EXPECT_TRUE(shaft(0).miners[0]->isWorking());
    EXPECT_TRUE(game.all<IdleBuyProduct>().empty());

    game.tap(Steering::home() + Vec2{250, 0}); // away from the creature
    EXPECT_EQ(game.all<IdleBuyProduct>().size(), 1u);
}

TEST(Human, ATapOnACarrierNeitherEndsAPaymentNorBeginsOne) {
    WholeGame game({.window = {640, 1600}, .saveSql = MainScreen::wallets("1000", 0)});
    stopOn(game, *shaft(0).mainCircle);
    game.run(1);
    // The tap falls in the middle of the payment, which must go on until the 1000 are spent.
    game.tap(*Elevator::sharedManager());
    game.run(3);
    EXPECT_EQ(cash(), "0");

    IdleResources::sharedManager()->addResource(IdleResources::kCash, "500", true);
    game.tap(*Elevator::sharedManager());
    game.run(1);
    EXPECT_EQ(cash(), "500");
}

TEST(Human, TheVideoButtonRunsNoCircle) {
    WholeGame game({.window = {640, 1600}, .saveSql = kTwoBoxes});
    Steering::walkTo(game, *shaft(1).buyCircle);
    // The stick is let go before the finger lifts, so that he stands on the circle without having
    // set it off.
    ControlNode::sharedManager()->joystick->letGo();
    game.release();
    game.tap("Unlock Now");
    EXPECT_TRUE(game.app.ownAdVideoPlaying);
    EXPECT_TRUE(game.all<IdleBuyProduct>().empty());
}

TEST(Human, HisCirclesOpenNothingAboveAFullScreen) {
    // With the finger lifted, the circle has been set off before the screen covers the mine; with
    // the finger still down, he stops only afterwards. Neither may open the upgrade window.
    for (const bool isStillSteering : {false, true}) {
        WholeGame game(
            {.window = {640, 1600}, .saveSql = MainScreen::openShafts(3) + MainScreen::wallets("0", 500)});
        MainScreen::giveCreature(game, 1, 2808);
        Steering::walkTo(game, *shaft(0).mainCircle);
        if (!isStillSteering)
            game.release();
        game.press(*MainScreen::named(game, "btnMiniGame").at(0), 1);
        game.release(1);
        game.step();
        game.release();
        game.run(2);
        EXPECT_TRUE(ControlNode::sharedManager()->isCovered());
        EXPECT_FALSE(IdleLevelUp::sharedManager()) << isStillSteering;
    }
}

TEST(Human, TheCameraKeepsHimStillInEveryFrame) {
    WholeGame game;
    const float height = builder().toWindow({}).y;
    game.press(Steering::home());
    for (const float way : {-80, 0, 30, -10}) {
        game.move(Steering::home() + Vec2{0, way});
        game.step();
        EXPECT_NEAR(builder().toWindow({}).y, height, 0.01f) << way;
    }
}

TEST(Human, ASecondFingerSetsTheCarriersOffAndLeavesHisPathAlone) {
    WholeGame game({.saveSql = std::string(kTwoBoxes) +
                               "UPDATE idle_my_item SET box_cash='900' WHERE idle_item_id=2001"});
    buyCreature(game);
    Steering::walkTo(game, *TopCell::sharedManager()->upgradeCircle); // all three targets are in view there
    game.move(Steering::home() + Vec2{100, 0});
    Elevator& elevator = *Elevator::sharedManager();
    Cart& cart = *TopCell::sharedManager()->cart;
    // Functions and not points, because the targets move between the taps.
    const std::function<Vec2()> targets[] = {onCreature, [&] { return Bench::middle(*elevator.cabin); },
                                             [&] { return Bench::middle(cart); }};
    for (const auto& target : targets) {
        const Vec2 before = builder().position();
        game.press(target(), 1);
        game.run(0.25f);
        game.release(1);
        game.run(0.25f);
        // Two quarters of a second are 30 frames at 1.5 each: he must cover 45 in each round, as
        // if there were no second finger.
        EXPECT_NEAR(builder().position().x - before.x, 30 * 1.5f, 0.01f);
        EXPECT_EQ(builder().position().y, before.y);
    }
    EXPECT_TRUE(shaft(0).miners[0]->isWorking());
    EXPECT_NE(elevator.state(), Elevator::State::Idle);
    EXPECT_NE(cart.state(), Cart::State::Idle);
    game.run(0.5f);
    EXPECT_FALSE(IdleLevelUp::sharedManager());
}

TEST(Human, TheUpgradeWindowTakesTheStickFromAFingerThatSteersAgain) {
    WholeGame game;
    stopOn(game, *TopCell::sharedManager()->upgradeCircle);
    // Steers again before the window comes, which then opens under the moving finger and must end
    // the walk.
    game.press(Steering::home());
    game.move(Steering::home() + Vec2{20, 0});
    game.run(0.6f);
    const Vec2 stopped = builder().position();
    game.move(Steering::home() + Vec2{60, 0});
    game.run(0.2f);
    game.release();
    game.run(1);
    EXPECT_EQ(builder().position(), stopped);
    EXPECT_EQ(game.all<IdleLevelUp>().size(), 1u);
}

TEST(Human, ObeysAThumbThatHasJustClosedAWindowThere) {
    WholeGame game;
    const Vec2 thumb{Screen::size().width - 60, Steering::home().y};
    game.app.hud->add(IdleLevelUp::create(), HudLayers::kPanel);
    game.step();
    game.tap(thumb); // beside the window
    ASSERT_FALSE(IdleLevelUp::sharedManager());
    game.run(0.2f);
    const float before = builder().position().x;
    game.press(thumb);
    for (int i = 1; i <= 20; ++i) {
        game.move(thumb - Vec2{3.0f * static_cast<float>(i), 0});
        game.step();
    }
    EXPECT_LT(builder().position().x, before - 5);
    // The stick comes up where the thumb presses, not at its usual place.
    EXPECT_EQ(ControlNode::sharedManager()->joystick->parent()->toWindow({}), thumb);
}

TEST(Human, TheRewardCoinPaysOnceAndComesBack) {
    WholeGame game({.saveSql = kTwoBoxes});
    const auto tapFeet = [&] { game.tap(builder().toWindow({0, 5})); };
    tapFeet();
    EXPECT_EQ(cash(), "0");
    builder().showRewardCoin();
    tapFeet();
    // The second tap finds no coin any more, and 19 s later there is still none. After 50 s it is
    // back and pays another 13.
    tapFeet();
    game.run(19);
    tapFeet();
    EXPECT_EQ(cash(), "13");
    game.run(31);
    tapFeet();
    EXPECT_EQ(cash(), "26");
}

} // namespace
