/*
 * Plays the whole mine from a prepared save, frame by frame, and compares what the nodes hold in
 * memory with what the database holds. Tests set up rows by SQL, act through taps, callbacks or
 * MineWords, let time pass, and then read the rows back. The main rule under test is that coins
 * are neither lost nor doubled on their way from a shaft's box over the storage to the cash,
 * whatever is bought, boosted or interrupted meanwhile. The auditor checks this after single
 * commits, so that a state which would be wrong only after a sudden end is noticed too.
 */
#include "app/GameNode.h"
#include "data/Goal.h"
#include "data/IdleItemData.h"
#include "engine/system/Settings.h"
#include "host/MineWords.h"
#include "mine/ControlNode.h"
#include "mine/MineBooks.h"
#include "mine/builder/BuilderCircle.h"
#include "mine/builder/Human.h"
#include "mine/hud/GameHud.h"
#include "mine/hud/IdleScoreBar.h"
#include "mine/shaft/Elevator.h"
#include "mine/shaft/IdleProduct.h"
#include "mine/shaft/ProductionCell.h"
#include "mine/surface/Cart.h"
#include "mine/surface/TopCell.h"
#include "support/PreparedSaves.h"
#include "support/Steering.h"
#include "support/TestWindows.h"
#include "support/WholeGame.h"
#include "ui/BouncingArrow.h"

#include <gtest/gtest.h>
#include <sqlite3.h>

#include <algorithm>
#include <set>

namespace {

using Coins = long long;
// Row ids in idle_my_item. atLevel() relies on the surface rows having smaller ids than the first
// shaft.
constexpr int kWarehouse = 1001, kStorage = 2001, kShaft1 = 3001;

Coins coins(const BigNumber& amount) {
    return std::stoll(ClickerCalculation::getStringValueForData(amount));
}

Coins savedNumber(const std::string& query) {
    return std::stoll(WholeGame::saved(query));
}

Coins cash() {
    return savedNumber("SELECT amount FROM idle_resources WHERE resid=1001");
}

Coins gems() {
    return savedNumber("SELECT amount FROM resources WHERE resid=3");
}

// The row still owns what a carrier has picked up but not delivered. While the elevator rides with
// a load from shaft 1, that load is counted in the row of shaft 1 and not in the storage.
Coins held(int itemId) {
    return savedNumber("SELECT box_cash FROM idle_my_item WHERE idle_item_id=" + std::to_string(itemId));
}

// A delivery that moves coins from one row to another within a commit leaves this sum unchanged.
// It rises when a creature drops its load and falls when something is paid.
Coins allCoins() {
    return savedNumber("SELECT sum(box_cash) + (SELECT amount FROM idle_resources WHERE resid=1001) "
                       "FROM idle_my_item");
}

// One level per shaft, joined by semicolons: -1 is not yet on offer, 0 is on offer but shut, and 1
// or more is open.
std::string shaftLevels() {
    return WholeGame::saved(
        "SELECT item_my_level FROM idle_my_item WHERE idle_item_id BETWEEN 3001 AND 3003");
}

std::string change(int itemId, const std::string& columns) {
    return "UPDATE idle_my_item SET " + columns + " WHERE idle_item_id=" + std::to_string(itemId) + ";";
}

std::string withCash(const std::string& amount) {
    return "UPDATE idle_resources SET amount='" + amount + "' WHERE resid=1001;";
}

// One creature in shaft 1, and nothing runs by itself.
std::string manualMine() {
    // From level 2 on, shafts and carriers start by themselves. Lowering those rows to 1 leaves
    // them waiting for a tap, so a test decides when each trip begins.
    return preparedSave("running") + "UPDATE idle_my_item SET item_my_level=1 WHERE item_my_level=2;";
}

// Each level adds a tenth in a shaft, a third on the surface.
Coins atLevel(int level, const std::string& column, int itemId) {
    // Multiplies first and divides once at the end, so only one rounding takes place. A value of 5
    // at level 3 in a shaft is 5 * 12100 / 10000 = 6, while rounding after each level would stay
    // at 5.
    Coins value = atLevelOne(column, itemId), parts = 1;
    for (; level > 1; --level) {
        value *= itemId < kShaft1 ? 133 : 110;
        parts *= 100;
    }
    return value / parts;
}

// Looked up anew on each call, because tests that loop over cases start a new game each time.
ProductionCell& shaft(int number) {
    return *ControlNode::sharedManager()->cells.at(number - 1);
}

Elevator& elevator() {
    return *Elevator::sharedManager();
}

TopCell& surface() {
    return *TopCell::sharedManager();
}

// The whole game, in a window that shows the surface and shaft 1 together.
class Mine : public WholeGame {
public:
    explicit Mine(const std::string& saveSql = "", std::map<std::string, std::string> remote = {})
        : WholeGame({.window = {640, 1600}, .saveSql = saveSql, .remote = std::move(remote)}) {}

    // The point is taken from the creature's own node at the moment of the tap, so it fits
    // wherever the creature has walked.
    void tapCreature(int place = 0) { tap(shaft(1).miners.at(place)->minerNode->toWindow({0, 50})); }

    template <class Condition> void runUntil(Condition isReached) {
        // The condition is checked before the first step, so nothing moves if it already holds. A
        // failed ASSERT_LT leaves only this function, and the calling test goes on.
        for (int frame = 0; !isReached(); ++frame) {
            ASSERT_LT(frame, 60 * 60) << "not within a minute";
            step();
        }
    }
};

// Reads the save after every commit, as the next start would find it after a kill.
class Auditor {
public:
    explicit Auditor(const Database& save) : connection(save.connection()) {
        // SQLite calls this hook after the commit is done and the write lock is released, so
        // look() may query the database. A connection has just one such hook, so two auditors on
        // the same save would replace each other. The object's address is registered, so it must
        // not move.
        sqlite3_wal_hook(
            connection,
            [](void* self, sqlite3*, const char*, int) {
                return static_cast<Auditor*>(self)->look(), SQLITE_OK;
            },
            this);
    }
    // Takes the hook away before the object is gone, since a later commit would otherwise call
    // into it. For this the auditor has to be declared after the game, which keeps the connection
    // open longer.
    ~Auditor() { sqlite3_wal_hook(connection, nullptr, nullptr); }

    // Sums of the net change per commit: a commit that adds 5 and takes 3 counts as 2 gained.
    Coins gained = 0, lost = 0;
    std::function<void()> check = [] {};

private:
    void look() {
        // exchange() stores the new sum and hands back the old one, so each commit is compared
        // with the one just before it.
        const Coins before = std::exchange(sum, allCoins());
        (sum > before ? gained : lost) += std::abs(sum - before);
        check();
    }

    sqlite3* connection;
    // Read before the constructor body sets the hook, so what the save already held counts neither
    // as gained nor as lost.
    Coins sum = allCoins();
};

} // namespace

TEST(Mine, AShaftIsOpenedInTwentyInstalmentsEachOfWhichIsWhole) {
    Mine game;
    const Coins price = unlockPrice(kShaft1);
    Auditor auditor(*game.app.saveDatabase);
    std::set<Coins> amounts;
    auditor.check = [&] {
        const Coins paid = savedNumber("SELECT c4 FROM idle_my_item WHERE idle_item_id=3001");
        amounts.insert(cash());
        // The new game starts with 20010. An instalment must leave the cash and enter c4 in the
        // same commit, or the two would not add up here.
        EXPECT_EQ(cash() + paid, 20010);
        // The last instalment, the opening, the offer of shaft 2 and the 10 gems belong to a
        // single commit. A save in which the price is paid but the shaft is still shut fails here.
        EXPECT_EQ(shaftLevels(), paid < price ? "0;-1;-1" : "1;0;-1");
        EXPECT_EQ(gems(), paid < price ? 24 : 34);
    };
    MineWords::open(1);
    game.app.selectedCellIndex = -1; // as when the upgrade window opens
    game.run(8);
    // Commits before the first instalment put the untouched cash into the set. Without it, each of
    // the twenty payments leaves one amount of its own.
    amounts.erase(20010);
    EXPECT_EQ(amounts.size(), 20u);
    EXPECT_EQ(cash(), 20010 - price);

    const int gemPrice = creaturePrice(2808);
    // Replaces the check above, which holds only as long as no gems are spent. Now the gems and
    // the new creature's row have to change together.
    auditor.check = [&] {
        EXPECT_EQ(gems() + gemPrice * savedNumber("SELECT count(*) FROM my_product"), 34);
    };
    MineWords::buy(1);
    EXPECT_EQ(gems(), 34 - gemPrice);
    EXPECT_EQ(shaft(1).miners.size(), 1u);
}

TEST(Mine, ThreeTapsBringOneLoadHome) {
    Mine game(manualMine());
    const Coins start = cash(), load = atLevelOne("capacity", kShaft1);
    game.run(3);
    game.tapCreature();
    game.run(1);
    game.tapCreature(); // at work already
    game.run(9);
    EXPECT_EQ(held(kShaft1), load);
    EXPECT_TRUE(game.label(std::to_string(load)));

    game.tap(elevator());
    game.run(4);
    EXPECT_EQ(coins(elevator().elevatorLoad), load);
    EXPECT_EQ(held(kShaft1), load);
    game.run(5);
    EXPECT_EQ(held(kStorage), load);

    game.tap(*surface().cart);
    game.run(15);
    EXPECT_EQ(cash(), start + load);
    // With the cash equal to everything there is, no box has kept a copy of the delivered load.
    EXPECT_EQ(allCoins(), cash());

    Steering::stopOn(game, *shaft(1).collectCircle);
    game.tapCreature();
    game.run(10);
    EXPECT_EQ(Settings::getText("builder_coin"), std::to_string(load))
        << "whoever stands on the collecting spot takes the load";
}

TEST(Mine, NoPurchaseDisturbsACarrierAndEveryCommitAddsUp) {
    // So much that none of the 158 purchases in this run can fail for lack of cash.
    constexpr Coins kStart = 100'000'000'000'000;
    Mine game(preparedSave("running") + withCash(std::to_string(kStart)));
    Auditor auditor(*game.app.saveDatabase);
    Coins dropped = 0, paid = 0;
    struct Watch {
        Coins load = 0;
        int lastDrop = 0, drops = 0;
    } watches[2];
    Vec2 cabin = elevator().position(), cart = surface().cart->position();
    std::set<Elevator::State> statesHit;

    // Purchases 227 frames apart meet the carriers at ever new points of their trips.
    for (int frame = 1; frame <= 600 * 60; ++frame) {
        if (frame == 30) // before the shaft shows its first creature
            MineWords::buy(1);
        if (frame % 227 == 0) {
            const Coins before = cash();
            // Every second purchase raises shaft 1, and those between alternate between warehouse
            // and storage: 227 is the shaft, 454 the warehouse, 681 the shaft, 908 the storage.
            const int kind = frame / 227 % 4;
            kind == 0   ? surface().btnCallbackStorage(nullptr)
            : kind == 2 ? surface().btnCallbackWarehouse(nullptr)
                        : MineWords::level(1);
            // Measured around the call itself, so the price has to be in the save when the
            // purchase returns and not some frames later.
            paid += before - cash();
            statesHit.insert(elevator().state());
        }
        game.step();

        for (std::size_t i = 0; i < shaft(1).miners.size(); ++i) {
            Watch& watch = watches[i];
            // A load only grows while a creature digs. When it is smaller than one frame ago, the
            // creature has put its whole previous load into the box.
            const Coins before = std::exchange(watch.load, coins(shaft(1).miners[i]->minerLoad));
            if (watch.load >= before)
                continue;
            dropped += before;
            // The first drop has no earlier one to be measured from. After it, two drops lie at
            // least 510 frames apart, so a purchase cannot cut a trip short.
            if (watch.drops++ > 0) {
                EXPECT_GE(frame - watch.lastDrop, 8.5 * 60);
            }
            watch.lastDrop = frame;
        }
        // Coins enter the save in the very frame in which a creature drops them. The carriers must
        // not add to this, as they only move coins between rows.
        ASSERT_EQ(auditor.gained, dropped) << frame;
        ASSERT_EQ(auditor.lost, paid) << frame;
        // A carrier that a purchase sent back to its starting point would jump much further than
        // these few units in one frame.
        ASSERT_NEAR(elevator().position().y, cabin.y, 4) << frame;
        ASSERT_NEAR(surface().cart->position().x, cart.x, 3) << frame;
        cabin = elevator().position();
        cart = surface().cart->position();
    }
    ASSERT_EQ(shaft(1).miners.size(), 2u);
    for (const Watch& watch : watches)
        EXPECT_GE(watch.drops, 68);
    // Shows that purchases really met the elevator in four different states, without which the
    // checks above would say less.
    EXPECT_EQ(statesHit.size(), 4u);
    // The save counts the elevator's load with the boxes it came from, while on screen box and
    // load are separate, so both have to be added here.
    EXPECT_EQ(allCoins(), cash() + held(kWarehouse) + coins(shaft(1).boxAmount()) +
                              coins(elevator().elevatorLoad) + coins(surface().storageAmount) +
                              coins(surface().cart->cartLoad));
    EXPECT_GT(cash() + paid - kStart, dropped / 2);
}

TEST(Mine, TheElevatorServesFloorsUntilItIsFullOrMeetsAnEmptyShaft) {
    const std::string threeShafts =
        manualMine() + change(kStorage, "item_my_level=2") + change(kShaft1, "box_cash='1000'") +
        change(3002, "item_my_level=1, box_cash='50000'") + change(3003, "item_my_level=1, box_cash='70'");
    // With a creature in shaft 2 the elevator takes 1000 from shaft 1 and fills up from the second
    // box. With the creature in shaft 3 it turns back at the unstaffed shaft 2 with its 1000,
    // although boxes further down hold coins.
    for (const auto& [staffed, load] : {std::pair{2, atLevel(2, "capacity", kStorage)}, {3, 1000}}) {
        Mine game(threeShafts);
        MineWords::buy(staffed);
        // The save gets the whole load when unloading begins, so the rows can be compared in the
        // first frame of that state.
        game.runUntil([] { return elevator().state() == Elevator::State::Unloading; });
        EXPECT_EQ(held(kStorage), load);
        EXPECT_EQ(held(kShaft1), 0);
        EXPECT_EQ(held(3002), 51000 - load);
        EXPECT_EQ(held(3003), 70);
    }
}

TEST(Mine, ABoxEmptiedByHandLeavesTheElevatorsPartInTheRow) {
    Mine game(manualMine() + change(kShaft1, "box_cash='2000'"));
    game.run(3);
    game.tap(elevator());
    const Coins step = atLevelOne("speed", kStorage);
    game.runUntil([=] { return coins(elevator().elevatorLoad) == step; });
    // boxAmount() no longer contains the step that the elevator has taken, but the row still does.
    // Emptying the row completely would lose this step if the game ended before the delivery.
    shaft(1).takeFromBox(shaft(1).boxAmount());
    EXPECT_EQ(held(kShaft1), step);
    game.run(10);
    EXPECT_EQ(held(kShaft1), 0);
    EXPECT_EQ(held(kStorage), step);
}

TEST(Mine, LevelTwoStartsExactlyTheCreaturesThatRest) {
    Mine game(manualMine());
    game.run(3);
    game.tapCreature();
    game.run(5);
    MineWords::buy(1);
    MineWords::level(1);
    // 6.5 seconds after its tap the first creature is back with a load of the old level. Had the
    // new level restarted it, the box would still be empty.
    game.run(1.5f);
    const Coins load = atLevelOne("capacity", kShaft1);
    EXPECT_EQ(held(kShaft1), load); // the first creature continued its way to the box
    game.run(5);
    EXPECT_EQ(held(kShaft1), load + atLevel(2, "capacity", kShaft1));
}

TEST(Mine, APaymentOpensOnlyTheShaftOnOfferAndOnlyOnce) {
    Mine game(change(kShaft1, "c4='1000000'") + withCash("0")); // paid in full, but shut
    // Shaft 2 is at -1, not yet on offer, so this must do nothing.
    shaft(2).unlockComplete();
    EXPECT_EQ(shaftLevels(), "0;-1;-1");
    MineWords::open(1);
    game.run(1);
    EXPECT_EQ(shaftLevels(), "1;0;-1");

    // Half the price is left after one video, so shaft 2 takes two of them. The next one opens it,
    // and the label "0/3" then belongs to shaft 3.
    shaft(2).provideContentForConditionalAd("");
    EXPECT_TRUE(
        game.label(ClickerCalculation::getAbbreviationForValue(std::to_string(unlockPrice(3002) / 2))));
    shaft(2).provideContentForConditionalAd("");
    EXPECT_TRUE(game.label("0/3"));
    // Shaft 1 is open already. None of the three ways to finish an opening may raise its level,
    // take gems or pay the reward again.
    shaft(1).provideContentForConditionalAd("");
    shaft(1).unlockFinish(ProductionCell::WithGems);
    shaft(1).unlockComplete();
    EXPECT_EQ(shaftLevels(), "1;1;0");
    // 24 from the start and 10 for each of the two openings.
    EXPECT_EQ(gems(), 44);

    shaft(3).unlockFinish(ProductionCell::WithGems);
    EXPECT_EQ(shaftLevels(), "1;1;1");
    EXPECT_EQ(gems(), 44 - 30 + 10);
}

TEST(Mine, WhatCannotBePaidChangesNothingAndIsAnswered) {
    // One coin less than the cheapest first level, so none of the purchases below can be paid. The
    // cast makes min() compare numbers: as text, "1000" would come before "20".
    const std::string tooLittle =
        content("SELECT min(CAST(price AS INTEGER)) - 1 FROM idle_item_level_up WHERE level=1");
    Mine game(manualMine() + withCash(tooLittle), {{"notEnoughResourcePanelType", "1"}});
    const std::function<void()> purchases[] = {
        [] { MineWords::level(1); },
        [] { shaft(2).unlockFinish(ProductionCell::WithCash); },
        [] { surface().btnCallbackStorage(nullptr); },
        [] { surface().btnCallbackWarehouse(nullptr); },
        [] { surface().elevatorDerudiLevelUpCallBack(nullptr); },
        [] { ControlNode::sharedManager()->humanLevelUpCallBack(nullptr); },
    };
    const std::string before = game.saved("SELECT * FROM idle_my_item");
    for (const auto& buy : purchases) {
        buy();
        game.run(0.5f);
        EXPECT_TRUE(game.label("Can't Buy"));
        // Closed before the next purchase, so an answer left open cannot pass for the next one.
        game.tap("OK");
        game.run(0.5f);
    }
    EXPECT_EQ(game.saved("SELECT * FROM idle_my_item"), before);
    EXPECT_EQ(cash(), std::stoll(tooLittle));
}

TEST(Mine, ACreatureIsSoldOnlyWhenItComesIntoBeing) {
    Mine game(manualMine());
    game.app.placementMode = GameNode::kPlaceAtOnce;
    const auto buy = [&](int itemIndex, int productId) {
        game.app.placementItemIndex = itemIndex;
        game.app.pendingProductIds = {productId};
        return game.app.gameNode->createTileSprite();
    };
    EXPECT_FALSE(buy(2, 1));
    // Of the indexes tried here only 2 takes a creature. A refused placement must leave both the
    // gems and my_product as they were.
    for (const int itemIndex : {-1, 0, 3, 99})
        EXPECT_FALSE(buy(itemIndex, 2317)) << itemIndex;
    game.app.currentScreenIndex = 99;
    EXPECT_FALSE(buy(2, 2317));
    EXPECT_EQ(game.saved("SELECT count(*) FROM my_product"), "1");

    game.app.currentScreenIndex = 0;
    // Makes the next placement free of charge, but only that one: the first purchase below leaves
    // 500 gems, the second pays its price.
    game.app.gameNode->createProductFromBreedLab();
    EXPECT_TRUE(buy(2, 2317));
    EXPECT_EQ(gems(), 500);
    EXPECT_TRUE(buy(2, 2338));
    EXPECT_EQ(gems(), 500 - creaturePrice(2338));
}

TEST(Mine, ADeliveryAlsoPaysWhatLayInTheCastleAndTwiceDuringTheBoost) {
    const struct {
        const char* claimMode;
        int boostSeconds, earned;
    } cases[] = {{"1", 0, 3000}, {"0", 0, 3000}, {"1", 600, 6000}, {"0", 600, 6000}};
    for (const auto& c : cases) {
        Mine game(manualMine() + withCash("0") + change(kWarehouse, "box_cash='2000'") +
                      change(kStorage, "box_cash='1000'"),
                  {{"IsResourceClaimEnabled", c.claimMode}});
        // A boost that starts now and lasts 0 seconds is already over, so the same lines serve the
        // cases with and without one. The score bar reads both settings in checkBoostOn().
        Settings::setInt("BoostStartTime", game.app.getTime());
        Settings::setInt("BoostTotalTime", c.boostSeconds);
        IdleScoreBar::sharedManager()->checkBoostOn();
        game.tap(*surface().warehouseNode);
        game.run(12);
        // 2000 from the castle and 1000 from the storage make 3000. The boost doubles the old 2000
        // as well, not just the part that the cart brings.
        EXPECT_EQ(cash(), c.earned) << c.claimMode;
        EXPECT_EQ(allCoins(), cash());
    }
}

TEST(Mine, SurfaceLevelsStartTheCarriersAndKeepBoughtSpeed) {
    Mine game(manualMine() + change(6001, "item_my_level=5"));
    game.run(3);
    surface().btnCallbackStorage(nullptr);
    surface().btnCallbackWarehouse(nullptr);
    EXPECT_EQ(cash(), 100'000'000 - atLevelOne("price", kStorage) - atLevelOne("price", kWarehouse));
    EXPECT_EQ(elevator().state(), Elevator::State::Descending);
    EXPECT_EQ(surface().cart->state(), Cart::State::ToStorage);
    EXPECT_EQ(coins(elevator().strength.capacity), atLevel(2, "capacity", kStorage));
    EXPECT_EQ(coins(surface().cart->strength.perStep), atLevel(2, "speed", kWarehouse));
    // Level 5 of row 6001 gives 2 - 4 * 0.05 = 1.8, which the purchase of a storage level must not
    // reset. The video adds a level and so takes off another 0.05.
    EXPECT_FLOAT_EQ(elevator().floorTime, 1.8f);
    surface().provideContentForConditionalAd("");
    EXPECT_FLOAT_EQ(elevator().floorTime, 1.75f);
}

TEST(Mine, ABoostSurvivesLevelUpsAndItsEndStopsNobody) {
    Mine game(preparedSave("running") + change(kShaft1, "box_cash='9000000'") +
              change(kStorage, "box_cash='9000000'"));
    // The boosts start at level 2 and the purchases follow, so each capacity has to become five
    // times that of level 3. Keeping the value from before would lose the purchase.
    shaft(1).boostAction();
    surface().storageBoostAction();
    surface().warehouseBoostAction();
    MineWords::level(1);
    surface().btnCallbackStorage(nullptr);
    surface().btnCallbackWarehouse(nullptr);
    const Coins ofShaft = atLevel(3, "capacity", kShaft1), ofElevator = atLevel(3, "capacity", kStorage),
                ofCart = atLevel(3, "capacity", kWarehouse);
    const auto capacities = [] {
        return std::vector{coins(shaft(1).strength.capacity), coins(elevator().strength.capacity),
                           coins(surface().cart->strength.capacity)};
    };
    const auto runCoarsely = [&](int seconds) {
        // Quarter seconds instead of single frames, which keeps these minutes short.
        for (int i = 0; i < seconds * 4; ++i)
            game.step(0.25f);
    };
    runCoarsely(179);
    EXPECT_EQ(capacities(), (std::vector<Coins>{5 * ofShaft, 5 * ofElevator, 5 * ofCart}));
    runCoarsely(40);
    EXPECT_EQ(capacities(), (std::vector<Coins>{ofShaft, ofElevator, ofCart}));
    // Loads taken during the boost may now exceed the normal capacity. Cart, elevator and creature
    // must still get rid of them and go on.
    const Coins before = cash();
    game.runUntil([&] { return cash() > before; });
    game.runUntil([] { return elevator().state() == Elevator::State::Descending; });
    game.runUntil([] { return coins(shaft(1).miners[0]->minerLoad) == 0; });
}

TEST(Mine, AFailedWriteIsMadeUpForByTheNextOne) {
    // With the storage at level 1 the elevator waits for a tap, so the box of shaft 1 keeps all
    // that arrives.
    Mine game(preparedSave("running") + change(kStorage, "item_my_level=1"));
    Database& save = *game.app.saveDatabase;
    // Makes SQLite refuse every write on this connection while reads still work. The first load
    // then exists only in memory, and the second drop has to save both.
    ASSERT_TRUE(save.attempt("PRAGMA query_only=ON"));
    game.run(10);
    EXPECT_EQ(held(kShaft1), 0);
    ASSERT_TRUE(save.attempt("PRAGMA query_only=OFF"));
    game.run(8);
    EXPECT_EQ(held(kShaft1), 2 * atLevel(2, "capacity", kShaft1));
}

TEST(Mine, TheBuilderStartsOnNoSpot) {
    for (const TestWindow& window : kTestWindows)
        for (const std::string& save : {std::string(), preparedSave("running")}) {
            const WholeGame game({.window = window.size, .safeArea = window.safeArea, .saveSql = save});
            // A spot acts on whoever stands on it, so a builder who started on one would set it
            // off without the player having moved.
            for (const BuilderCircle* spot : game.all<BuilderCircle>())
                EXPECT_FALSE(BuilderCircle::isUnder(spot, *ControlNode::sharedManager()->builder))
                    << window.name;
        }
}

TEST(Mine, TheRingOfAnUpgradeSpotOpensNoWindowAboveAnother) {
    for (const int panel : {PanelId::kCreatureMarket, PanelId::kInstantCash, PanelId::kSettings}) {
        Mine game(manualMine());
        game.run(2);
        shaft(1).setProductionCellSelected();
        game.run(0.3f);
        // Opened 0.3 seconds after the spot was chosen, so the upgrade window that would follow
        // has to notice the other panel and stay away.
        GameHud::loadStorePanel(panel);
        game.run(1);
        EXPECT_FALSE(game.label("UPGRADE")) << panel;
    }
}

TEST(Mine, AnOpeningNeverTakesGemsAndALevelUpIsReportedWithTheCashBeforeIt) {
    Mine game(manualMine() + withCash("77777"), {{"MineUnlockRewardGems", "-500"}});
    game.app.deviceUuid = "device";
    const Coins before = gems();
    MineWords::level(1);
    shaft(2).unlockComplete();
    game.run(1);
    EXPECT_EQ(gems(), before);
    const auto isIt = [](const std::string& url) { return url.find("Battle_Id=1001") != url.npos; };
    // Kept in a variable because the iterator found below points into this list.
    const auto requests = game.web.requests();
    const auto report = std::ranges::find_if(requests, isIt);
    ASSERT_NE(report, requests.end());
    EXPECT_NE(report->find("User_Coins=77777"), report->npos) << *report;
}

TEST(Mine, TheServerHearsOfTheFirstTapAndOfEveryThirdLevel) {
    Mine game(manualMine(), {{"rdsEventSessionNumber", "1"}});
    game.app.deviceUuid = "device";
    game.run(3);
    for (int trip = 0; trip < 2; ++trip) {
        game.tapCreature();
        game.run(9);
    }
    for (int i = 0; i < 4; ++i) {
        MineWords::level(1);
        surface().btnCallbackStorage(nullptr);
    }
    shaft(2).unlockComplete();
    game.run(1);
    // The parts are prefixes, so "Battle_Id=100" counts the reports 1001 and 1004 together. Of
    // four purchases the first and the fourth are reported, which gives 2 there and 1 for
    // "Battle_Id=1004".
    const std::pair<const char*, int> reports[] = {
        {"DerudiTap_", 1},           {"Battle_Id=100", 2},     {"Battle_Id=1004", 1},
        {"Battle_Id=20000", 2},      {"Battle_Id=200004", 1},  {"UpdateProduct_1", 2},
        {"first_mine_levelup_5", 1}, {"elevator_levelup_", 2}, {"Battle_Id=501", 1},
        {"MineStart_2", 1},          {"mine_unlock_2", 1},
    };
    for (const auto& [part, count] : reports) {
        // The part is copied by name because some compilers do not let a lambda capture a
        // structured binding directly.
        const auto hasIt = [part = part](const std::string& url) { return url.find(part) != url.npos; };
        EXPECT_EQ(std::ranges::count_if(game.web.requests(), hasIt), count) << part;
    }
}

TEST(Mine, TheGuidedGoalGetsItsArrow) {
    Mine game(manualMine(), {{"cartPreview", "0"}});
    game.run(3);
    const auto goal = [](int type, const std::string& key) {
        const auto data = std::make_shared<GoalData>();
        data->goalInfo = DBGoalInfo::create();
        data->goalInfo->goalType = type;
        data->goalInfo->goalKey = key;
        return data;
    };
    Goal& goals = *Goal::sharedManager();
    goals.currentGoal = {goal(Goal::ShaftLevelUp, "3001")};
    goals.guidedGoals = {goals.currentGoal[0], goal(Goal::LoadUnloaded, "2001")};
    surface().setStorageWarhouseVisible();
    // The elevator's goal is in the guided list but not yet current, so the elevator stays hidden.
    // No goal in the list names the cart.
    EXPECT_FALSE(elevator().isVisible());
    EXPECT_TRUE(surface().cart->isVisible());
    goals.goalFullStep();
    const std::vector<BouncingArrow*> arrows = game.all<BouncingArrow>();
    EXPECT_EQ(arrows.size(), 1u);
    MineWords::level(1);
    // Compares the nodes and not just their number, so an arrow that was removed and made anew
    // would fail.
    EXPECT_EQ(game.all<BouncingArrow>(), arrows);
    goals.removeGoalAssistence(true);
    EXPECT_TRUE(game.all<BouncingArrow>().empty());

    // Now it is the elevator's turn: its own tutorial brings the arrow, and the tap it asks for
    // takes it away.
    goals.currentGoal = {goals.guidedGoals[1]};
    surface().setStorageWarhouseVisible();
    elevator().loadTutorial();
    EXPECT_EQ(game.all<BouncingArrow>().size(), 1u);
    game.tap(elevator());
    EXPECT_TRUE(game.all<BouncingArrow>().empty());
}
