/*
 * Runs the rules for carrying, paying and drawing stars against tables of plain values, with no
 * game around them. A carrying rule gives one step at a time, so a helper feeds each amount back
 * into the load and the source until the rule marks a step as the last, and the joined amounts are
 * compared as text. Amounts are written and compared as decimal strings, which keeps every digit
 * that the shortened form on screen would hide.
 */
#include "mine/MineRules.h"

#include <gtest/gtest.h>

using namespace MineRules;

namespace {

std::string text(const BigNumber& amount) {
    return ClickerCalculation::getStringValueForData(amount);
}

// The amounts of all steps up to the last one. `step` gets the load and what is left at the source.
template <class Rule> std::string steps(Rule step, BigNumber load, BigNumber source) {
    std::string result;
    // A rule that never marks a last step ends here after ten rounds with a text that matches no
    // table row, instead of hanging the test.
    for (int i = 0; i < 10; ++i) {
        const Step next = step(load, source);
        // Added before isLast is looked at, so a closing step that moves nothing still shows: "30
        // 0" is a different result from "30".
        result += text(next.amount);
        if (next.isLast)
            return result;
        result += " ";
        load = ClickerCalculation::addition(load, next.amount);
        source = rest(source, next.amount);
    }
    return "endless";
}

} // namespace

TEST(MineRules, ACreatureDigsUntilItsLoadIsFull) {
    const struct {
        // Capacity first, then the amount per step: {"10", "4"} fills up as 4, 8, 10, while {"3",
        // "10"} is cut to 3 at once.
        Strength miner;
        const char *load, *amounts;
    } cases[] = {
        {{"10", "4"}, "0", "4 4 2"}, {{"8", "4"}, "0", "4 4"}, {{"3", "10"}, "0", "3"},
        {{"10", "4"}, "10", "0"},    {{"10", "4"}, "35", "0"}, // 35 was loaded during a boost
    };
    for (const auto& c : cases)
        EXPECT_EQ(steps([&](auto& load, auto&) { return digStep(c.miner, load); }, c.load, "0"), c.amounts);
    // The last 2 of 10 still take a full second, but a capacity below one step takes only its
    // share, 3 / 10. A load that is already over the limit takes 0.2.
    EXPECT_FLOAT_EQ(digStep({"10", "4"}, "8").seconds, 1);
    EXPECT_FLOAT_EQ(digStep({"3", "10"}, "0").seconds, 0.3f);
    EXPECT_FLOAT_EQ(digStep({"10", "4"}, "35").seconds, 0.2f);
}

TEST(MineRules, ElevatorAndCartTakeWhatIsThereAndFits) {
    const Strength carrier{"100", "30"};
    // The two carriers differ when a full step of 30 exactly reaches a limit. From "0" with "30"
    // at the source the elevator stops at once, while the cart needs another step of 0. From "70"
    // with "500" it is the other way round.
    const struct {
        const char *load, *source, *elevator, *cart;
    } cases[] = {
        {"0", "50", "30 20", "30 20"}, {"50", "100", "30 20", "30 20"},
        {"0", "30", "30", "30 0"},     {"70", "500", "30 0", "30"},
        {"0", "0", "0", "0"},          {"95", "3", "3", "3"},
        {"100", "50", "0", "0"},       {"400", "50", "0", "0"}, // 400 was loaded during a boost
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.load) + " " + c.source);
        EXPECT_EQ(
            steps([&](auto& load, auto& box) { return elevatorTake(carrier, load, box); }, c.load, c.source),
            c.elevator);
        EXPECT_EQ(steps([&](auto& load, auto& storage) { return cartLoadStep(carrier, load, storage); },
                        c.load, c.source),
                  c.cart);
    }
}

TEST(MineRules, UnloadingEndsWithTheLastCoin) {
    // With 0 per step the load would never shrink, so all 70 go at once. The load is passed as the
    // source, because that is the side which steps() makes smaller.
    const struct {
        const char *perStep, *load, *amounts;
    } cases[] = {{"30", "70", "30 30 10"}, {"30", "60", "30 30"}, {"30", "0", "0"}, {"0", "70", "70"}};
    for (const auto& c : cases)
        EXPECT_EQ(steps([&](auto&, auto& load) { return unloadStep(c.perStep, load); }, "0", c.load),
                  c.amounts);
}

TEST(MineRules, AnInstalmentIsATwentiethAsFarAsPriceAndCashReach) {
    // A twentieth of 1000 is 50, cut to the 20 still due or to the 7 in cash. A price of 100 gives
    // 10 instead of 5, so small prices have a minimum.
    const struct {
        const char *price, *paid, *cash, *instalment;
        bool isPaid;
    } cases[] = {
        {"1000", "0", "5000", "50", false},
        {"1000", "980", "5000", "20", false},
        {"100", "0", "5000", "10", false},
        {"1000", "0", "7", "7", false},
        {"1239000", "1230000", "99999", "9000", false}, // price and payment are both shown as 1.23M
        {"1000", "1000", "5000", "0", true},
        {"1000", "1500", "5000", "0", true}, // the price was lowered
    };
    for (const auto& c : cases) {
        const Unlock unlock{c.price, c.paid};
        EXPECT_EQ(text(unlock.instalment(c.cash)), c.instalment) << c.price << " " << c.paid;
        EXPECT_EQ(unlock.isPaid(), c.isPaid) << c.price << " " << c.paid;
    }
}

TEST(MineRules, TheLastVideoPaysTheRest) {
    // The videos seen follow from the amount paid, however it was paid: 240 of 300 holds two whole
    // thirds, so the third video pays the remaining 60.
    const struct {
        const char *price, *paid;
        int seen;
        const char* payment;
    } cases[] = {
        {"1000", "0", 0, "333"}, {"1000", "333", 1, "333"}, {"1000", "666", 2, "334"},
        {"1000", "999", 2, "1"}, {"300", "240", 2, "60"},   {"2", "1", 0, "1"},
    };
    for (const auto& c : cases) {
        const Unlock unlock{c.price, c.paid, 3};
        EXPECT_EQ(unlock.videosSeen(), c.seen) << c.price << " " << c.paid;
        EXPECT_EQ(text(unlock.videoPayment()), c.payment) << c.price << " " << c.paid;
    }
}

TEST(MineRules, TheFasterOfStorageAndCreatureSetsTheFloorTime) {
    // Each level above the first takes off 0.05: 2 - 4 * 0.05 = 1.8. A first argument of 1.68 is
    // below that and wins, and 0.2 is the lower limit.
    EXPECT_FLOAT_EQ(floorTime(2, 2, 5), 1.8f);
    EXPECT_FLOAT_EQ(floorTime(1.68f, 2, 5), 1.68f);
    EXPECT_FLOAT_EQ(floorTime(2, 2, 500), 0.2f);
}

TEST(MineRules, StarsFollowTheWeightsOfTheKind) {
    // 5599 and 5600 are neighbours on both sides of a limit, so a weight that is off by one shows
    // up.
    const struct {
        int kind, draw, star;
    } cases[] = {{1, 0, 1},    {1, 5599, 1}, {1, 5600, 2}, {1, 9994, 4},
                 {1, 9999, 5}, {2, 148, 2},  {2, 2148, 3}};
    for (const auto& c : cases)
        EXPECT_EQ(starFor(c.kind, c.draw), c.star) << c.kind << " " << c.draw;
}
