/*
 * Checks the plain rules behind the minigames without a running game: which level a stored number
 * plays, what a win stores next, where everybody stands, and when an ad or the mine is due. Each
 * test walks through a table of cases that lean to the edges, such as zero, negative numbers and
 * the ends of int.
 */
#include "minigames/fights/PowerRules.h"

#include "minigames/MinigameRules.h"
#include "minigames/fights/PowerLevels.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <climits>

TEST(PowerRules, AnyStoredLevelPlaysALevelOfTheTableAndAWinMovesOn) {
    // A level is recognised by the power of its last enemy.
    const struct {
        int stored;
        int tower, tapTower, floatingTower, ladder;
        // What a win stores next. 9999 starts over at 1 or at 0, and only nextWithoutEnd goes on
        // to 10,000. INT_MAX, 2147483647, leaves 3647 when divided by 10,000 and so gives 3648,
        // but nextWithoutEnd cannot count past it and answers 2.
        int fromOne, fromZero, withoutEnd;
    } cases[] = {
        {1, 2, 275, 550, 5, 2, 2, 2},       {3, 5, 291, 391, 32, 4, 4, 4},
        {6, 20, 310, 391, 75, 7, 7, 7},     {10, 25, 310, 250, 5, 11, 11, 11},
        {36, 2, 310, 391, 500, 37, 37, 37}, {9999, 65, 291, 391, 500, 1, 0, 10'000},
        {0, 2, 310, 391, 5, 2, 2, 1},       {-7, 2, 275, 550, 5, 2, 2, 2},
        {INT_MIN, 2, 310, 250, 5, 2, 2, 2}, {INT_MAX, 23, 275, 550, 5, 3648, 3648, 2},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.stored);
        EXPECT_EQ(PowerLevels::tower(c.stored).enemies.back().power, c.tower);
        EXPECT_EQ(PowerLevels::tapTower(c.stored, false).enemies.back().power, c.tapTower);
        EXPECT_EQ(PowerLevels::floatingTower(c.stored).enemies.back().power, c.floatingTower);
        EXPECT_EQ(PowerLevels::ladder(c.stored, false).enemies.back().power, c.ladder);
        EXPECT_EQ(PowerLevels::nextFromOne(c.stored), c.fromOne);
        EXPECT_EQ(PowerLevels::nextFromZero(c.stored), c.fromZero);
        EXPECT_EQ(PowerLevels::nextWithoutEnd(c.stored), c.withoutEnd);
    }
}

TEST(PowerRules, PyramidAndColumnsHaveAPlaceForEverybody) {
    const struct {
        int enemies;
        // The player's index is half the number of enemies, rounded up: 5 enemies give 3, and 9
        // give 5.
        int playersPillar, bossRow;
        float lowestSlotOfLastColumn, cageX;
    } cases[] = {
        {2, 1, 1, -100, 812},  {3, 2, 1, -240, 812},  {4, 2, 1, -240, 1108},
        {5, 3, 2, -240, 1108}, {6, 3, 1, -380, 1108}, {9, 5, 3, -380, 1404},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.enemies);
        const auto pillars = PowerRules::pyramid(c.enemies);
        // One place more than there are enemies, because the player needs one too.
        ASSERT_EQ(std::ssize(pillars), c.enemies + 1);
        EXPECT_TRUE(pillars[c.playersPillar].isPlayers);
        EXPECT_EQ(pillars.back().row, c.bossRow);

        const auto slots = PowerRules::columns(c.enemies);
        ASSERT_EQ(std::ssize(slots), c.enemies + 1);
        EXPECT_EQ(slots.back().place, (Vec2{c.cageX, 0}));
        // The search stops at the first slot of the column before the cage, so a column has to
        // list its lowest slot first.
        EXPECT_EQ(std::ranges::find(slots, slots.back().column - 1, &PowerRules::Slot::column)->place.y,
                  c.lowestSlotOfLastColumn);
    }
}

TEST(MinigameRules, AnIntervalOfZeroDividesNothing) {
    const struct {
        // The cases fit one rule: an interstitial is due when progress - 1 is a multiple of the
        // interval, and the mine when progress is. Zero has no multiple but itself, so an interval
        // of 0 leaves progress 1 for the one and 0 for the other.
        int progress, interval;
        bool showsInterstitial, leadsToMine;
    } cases[] = {{4, 4, false, true}, {5, 4, true, false}, {7, 1, true, true},
                 {1, 0, true, false}, {0, 0, false, true}, {8, 0, false, false}};
    for (const auto& c : cases) {
        EXPECT_EQ(MinigameRules::isInterstitialDue(c.progress, c.interval), c.showsInterstitial)
            << c.progress;
        EXPECT_EQ(MinigameRules::leadsToMine(c.progress, c.interval), c.leadsToMine) << c.progress;
    }
    EXPECT_EQ(MinigameRules::nextProgress(999), 0);
}
