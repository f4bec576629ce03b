#include "features/jigsaw/FreeClaims.h"
#include "features/jigsaw/JigsawPlacement.h"
#include "features/jigsaw/JigsawProgress.h"

#include "engine/system/Settings.h"
#include "engine/tree/Clock.h"
#include "support/Bench.h"

#include <gtest/gtest.h>

#include <climits>

namespace {

constexpr int kNow = 1'700'000'000, kHour = 3600;

std::string listOf(int pieces, int claimed = 0) {
    std::string list;
    for (int piece = 0; piece < pieces; ++piece)
        list += (piece ? "_" : "") + std::to_string(piece) + (piece < claimed ? "-1" : "-0");
    return list;
}

} // namespace

TEST(FreeClaims, ComeBackByTheHourWhetherOrNotTheyAreStoredMeanwhile) {
    const struct {
        int left, clockAgo;
        int claims, next; // `next`: seconds until the next claim, 0 with three claims
    } cases[] = {
        {-1, 1800, 0, 1800},           {-1, kHour, 0, 0},     {-1, kHour + 1, 1, kHour - 1},
        {-1, 9000, 2, 1800},           {-1, 5 * kHour, 3, 0}, {1, 5400, 2, 1800},
        {2, 4 * kHour, 3, 0},          {99, 10, 3, 0},        {-7, 10, 0, 3590},
        {-1, -kHour, 0, kHour}, // a clock that was set back
        {1, kNow - INT_MAX, 1, kHour},
    };
    const Bench bench;
    Clock::fix(kNow);
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.left << " left, " << c.clockAgo << " s ago");
        Settings::setInt(FreeClaims::kLeftKey, c.left);
        Settings::setInt(FreeClaims::kClockKey, kNow - c.clockAgo);
        for (int refills = 0; refills < 3; ++refills, FreeClaims::refill()) {
            EXPECT_EQ(FreeClaims::getJigsawFreeClaimNumber(), c.claims);
            EXPECT_EQ(c.claims < 3 ? FreeClaims::secondsToNextClaim() : 0, c.next);
        }
    }
}

TEST(FreeClaims, TheHourBeginsWithTheFirstOfThreeAndRunsOnThroughTheOthers) {
    const Bench bench;
    Clock::fix(kNow);
    Settings::remove(FreeClaims::kLeftKey);
    Settings::remove(FreeClaims::kClockKey);
    for (const int secondsAway : {0, 3 * kHour + 1800}) {
        Clock::advance(secondsAway);
        FreeClaims::refill();
        for (const int next : {3600, 3500, 3400}) {
            FreeClaims::takeOne();
            EXPECT_EQ(FreeClaims::secondsToNextClaim(), next);
            Clock::advance(100);
        }
        EXPECT_EQ(Settings::getInt(FreeClaims::kLeftKey), -1);
    }
    for (const auto& [seconds, text] : {std::pair{3600, "1:0:0"}, {3599, "59:59"}, {65, "1:5"}, {59, "59 s"}})
        EXPECT_EQ(FreeClaims::timeFormatter(seconds), std::string("1 claim in ") + text);
}

TEST(JigsawProgress, AnOpeningReplacesAListThatDoesNotFitAndTakesOverTheDays) {
    const struct {
        int count;
        std::string list;
        int days;
        std::string wanted;
    } cases[] = {
        {12, "NULL", -1, listOf(12)},
        {12, listOf(12, 4), -1, listOf(12, 4)},
        {16, listOf(12, 12), -1, listOf(16)},
        {12, listOf(11, 11) + "_10-0", -1, listOf(12)},
        {12, listOf(11, 11) + "_11-x", -1, listOf(12)},
        {12, listOf(11, 11) + "_12-0", -1, listOf(12)},
        {12, "", 5, listOf(12, 5)},
        {13, listOf(13), -1, listOf(64)},
        {65, "NULL", -1, "NULL"},
    };
    const Bench bench;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.list);
        Settings::setInt(JigsawProgress::kPieceCountKey, c.count);
        Settings::setText(JigsawProgress::kPieceListKey, c.list);
        Settings::setInt("userDaysCountKey", c.days);
        JigsawProgress::preparePieceList();
        EXPECT_EQ(Settings::getText(JigsawProgress::kPieceListKey), c.wanted);
        EXPECT_EQ(Settings::getInt("userDaysCountKey"), -1);
    }
}

TEST(JigsawPlacement, TakesTheFirstShaftWithRoomOrSaysWhatIsLacking) {
    const std::string levelUp = "Level Up or Unlock a new Mine!", unlock = "Unlock New Mine";
    const struct {
        std::vector<JigsawPlacement::Shaft> shafts;
        std::string wanted;
    } cases[] = {
        {{{1, false, 0}, {7, true, 1}}, "0"},     {{{3, true, 1}, {9, true, 2}, {5, true, 1}}, "2"},
        {{{4, true, 1}, {0, false, 0}}, levelUp}, {{{3, true, 2}, {0, false, 0}, {-1, false, 0}}, unlock},
        {{{7, true, 2}, {7, false, 0}}, levelUp}, {{}, levelUp},
    };
    for (const auto& c : cases) {
        const auto choice = JigsawPlacement::chooseShaft(c.shafts);
        EXPECT_EQ(choice.refusal ? choice.refusal : std::to_string(choice.shaft), c.wanted) << &c - cases;
    }
}
