// A new player, who acts by touches alone. With PICTURES=folder in the environment he leaves a picture of
// each thing that he does for the first time.

#include "data/IdleItemData.h"
#include "data/IdleResources.h"
#include "data/records/DBIdleMyItem.h"
#include "engine/tree/Clock.h"
#include "mine/MineBooks.h"
#include "mine/builder/BuilderCircle.h"
#include "mine/shaft/IdleProduct.h"
#include "mine/shaft/ProductionCell.h"
#include "mine/surface/TopCell.h"
#include "support/Album.h"
#include "support/MainScreen.h"
#include "support/Steering.h"
#include "support/WholeGame.h"
#include "upgrades/IdleLevelUp.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace {

using MainScreen::named;
using MainScreen::tapButton;
using Steering::stopOn;

constexpr int kShafts = 4;

// Plays in steps: open() buys a shaft, hire() a creature, invest() level-ups, and carryCoinsOf()
// turns a box into cash. Shaft numbers count from 0. A failed ASSERT leaves only the helper it
// stands in; the test goes on unless the call is wrapped in ASSERT_NO_FATAL_FAILURE.
class FirstHalfHour : public testing::Test {
protected:
    static ProductionCell& shaft(int number) { return *ControlNode::sharedManager()->cells[number]; }
    static TopCell& surface() { return *TopCell::sharedManager(); }
    static bool canPay(const BigNumber& price) {
        return IdleResources::sharedManager()->checkResourceAvailable(IdleResources::kCash, price);
    }

    float minutesPlayed() const { return (Clock::now() - start) / 60.f; }

    void open(int number) {
        stopOn(game, *shaft(number).mainCircle);
        game.run(2);
        album.add("instalments");
        // The price is paid bit by bit while he stands on the circle. The time limit ends the loop
        // should the cash not suffice, and the ASSERT below then reports it.
        while (shaft(number).level() < 1 && minutesPlayed() < 30)
            game.step();
        ASSERT_EQ(shaft(number).level(), 1);
        game.run(0.8f);
        album.add("shaft " + std::to_string(number + 1) + " opens");
        if (game.label("Not Now")) { // the game asks for a rating
            game.tap("Not Now");
            game.run(0.5f);
        }
    }

    void hire(int number) {
        stopOn(game, *shaft(number).buyCircle);
        game.run(0.5f);
        album.add("market");
        tapButton(game, "btnBuy");
        game.run(2);
        album.add("creature");
        // The newest creature is the last in the list, so a second hire sets the second one to
        // work and not the first.
        game.tap(shaft(number).miners.back()->minerNode->toWindow({0, 40}));
        game.run(2.5f);
        album.add("digging");
    }

    void openWindow(const BuilderCircle& spot) {
        stopOn(game, spot);
        game.run(0.3f);
        album.add("ring");
        game.run(0.5f);
        ASSERT_TRUE(IdleLevelUp::sharedManager());
        album.add("upgrade window");
    }

    void closeWindow() {
        game.tap(Vec2{5, Screen::size().height / 2});
        game.step();
    }

    void raise(const IdleItemData& item, std::string_view button, int row = 0) {
        // Read before the tap, to show that one tap buys exactly one level. row chooses among
        // buttons of the same name.
        const int before = item.myItem->itemMyLevel;
        tapButton(game, button, row);
        game.run(0.25f);
        ASSERT_EQ(item.myItem->itemMyLevel, before + 1) << button;
        album.add(std::string(button));
    }

    // Buys each level-up that is cheap compared with the next shaft. The limit is highest for the deepest
    // open shaft, as it earns most.
    void invest(int openShafts) {
        // Counting from 0, the index openShafts is the first closed shaft. If that costs 16000,
        // the deepest open shaft is raised for less than 1000, the others for less than 250, and
        // storage and warehouse for less than 200.
        const BigNumber nextShaft = shaft(openShafts).getUnlockPrice();
        const auto raiseIfCheap = [&](int share, const IdleItemData& item, std::string_view button,
                                      int row = 0) {
            const BigNumber price = item.getLevelUpPrice(1);
            if (ClickerCalculation::isSmaller(price, ClickerCalculation::division(nextShaft, share)) &&
                canPay(price))
                raise(item, button, row);
        };
        const int deepest = openShafts - 1;
        openWindow(*shaft(deepest).mainCircle);
        // Going round the rows five times spreads the cash: a round buys at most one level for
        // each row, and the risen price is read anew in the next.
        for (int round = 0; round < 5; ++round) {
            for (int number = deepest; number >= 0; --number)
                raiseIfCheap(number == deepest ? 16 : 64, shaft(number).item(), "btnLevelUp", number);
            raiseIfCheap(80, MineBooks::storage(), "btnStorage");
            raiseIfCheap(80, MineBooks::warehouse(), "btnWarehouse");
        }
        album.add("window with " + std::to_string(openShafts) + " shafts");
        closeWindow();
    }

    void carryCoinsOf(int number) {
        stopOn(game, *shaft(number).collectCircle);
        game.run(10);
        album.add("collected");
        stopOn(game, *surface().deliverCircle);
        game.run(0.8f);
        album.add("delivery");
        game.run(2);
    }

    WholeGame game;
    // Declared after game and so set after it: the half hour begins when the game has been built.
    const std::int32_t start = Clock::now();
    Album album;
};

TEST_F(FirstHalfHour, OpensFourShaftsAndRaisesEveryRow) {
    game.run(1);
    album.add("start");
    for (int number = 0; number < kShafts; ++number) {
        // The starting cash must pay for shaft 0, as invest(0) and carryCoinsOf(-1) would ask for
        // a shaft that does not exist. Later he invests and carries until the next shaft can be
        // paid.
        while (!canPay(shaft(number).getCurrentUnlockPrice()) && minutesPlayed() < 30) {
            invest(number);
            carryCoinsOf(number - 1);
        }
        ASSERT_NO_FATAL_FAILURE(open(number));
        hire(number);
        if (number == 0) // the first gems pay for a second creature
            hire(number);
    }

    // These two level-ups close the window themselves.
    for (const auto& [item, button] : {std::pair{&MineBooks::builder(), "btnBuilder"},
                                       std::pair{&MineBooks::elevatorCreature(), "btnCollector"}}) {
        while (!canPay(item->getLevelUpPrice(1)))
            game.run(1);
        openWindow(*surface().upgradeCircle);
        raise(*item, button);
    }
    while (!canPay(shaft(3).item().getLevelUpPrice(1)))
        game.run(1);
    openWindow(*surface().upgradeCircle);
    // Begins 300 to the left of the third button, so that the finger moves the list and presses no
    // button.
    const Vec2 list = named(game, "btnLevelUp").at(2)->toWindow({}) - Vec2{300, 0};
    game.drag(list, list + Vec2{0, 60});
    game.run(2);
    album.add("list scrolled");
    // The last button is that of the deepest shaft, however many the window holds.
    raise(shaft(3).item(), "btnLevelUp", static_cast<int>(named(game, "btnLevelUp").size()) - 1);

    EXPECT_LT(minutesPlayed(), 30);
    EXPECT_EQ(game.saved("SELECT idle_item_id FROM idle_my_item WHERE item_my_level > 1 ORDER BY 1"),
              "1001;2001;3001;3002;3003;3004;5001;6001");
    // One creature in each of the four shafts and a second one in the first.
    EXPECT_EQ(game.saved("SELECT count(*) FROM my_product"), "5");
    EXPECT_TRUE(album.has("delivery"));
}

} // namespace
