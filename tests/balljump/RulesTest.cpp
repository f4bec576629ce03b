/*
 * Checks the rules behind the game without its screens: keys and their timer, the order and
 * content of prizes, the turn of the pop-ups, stored values, the state of a run and the choice of
 * what appears on the road. Rules that read settings or the clock run inside a WholeGame, while
 * the others are called directly. Tables of cases put the limits next to each other, and random
 * draws are seeded so that their counts repeat.
 */
#include "balljump/Universal.h"
#include "balljump/chests/PGBoardKeys.h"
#include "balljump/chests/Prizes.h"
#include "balljump/run/RunState.h"
#include "balljump/run/SpawnRules.h"
#include "engine/system/Settings.h"
#include "engine/tree/Clock.h"
#include "engine/tree/Random.h"
#include "support/WholeGame.h"

#include <gtest/gtest.h>

#include <climits>
#include <map>
#include <set>

TEST(BallJumpRules, TheFreeKeyComesOnceAfterThreeMinutes) {
    // The wait is 180 seconds a key, and waiting alone brings the count up to 1 at most. From -2
    // keys, 400 seconds pay two keys and leave 40 running, so 140 remain; 540 seconds pay three
    // and reach 1. From 0 keys, 1000 seconds still bring only one. A start time in the future, as
    // after the clock was set back a day, begins a full wait.
    const struct {
        int keys, waited; // `waited` is -1 when the time was never set
        int keysAfter, secondsLeft;
    } cases[] = {
        {0, 179, 0, 1},  {0, 180, 1, 0},      {0, 1000, 1, 0},
        {0, -1, 0, 180}, {0, -86400, 0, 180}, {-2, 400, 0, 140},
        {-2, 540, 1, 0}, {2, 1000, 2, 0},     {INT_MIN, 0, INT_MIN, 180},
    };
    WholeGame game;
    for (const auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.keys) + " keys, " + std::to_string(c.waited));
        PGBoardKeys::setUnlockedKeysAmount(c.keys);
        Settings::setInt("PGBoardFreeKeyTime", c.waited == -1 ? 0 : Clock::now() - c.waited);
        EXPECT_EQ(PGBoardKeys::grantFreeKey(), c.secondsLeft);
        EXPECT_EQ(PGBoardKeys::getUnlockedKeysAmount(), c.keysAfter);
        Clock::advance(1);
        // A second call must go on from the same start. A case with 179 seconds waited gets its
        // key here.
        EXPECT_EQ(PGBoardKeys::grantFreeKey(), std::max(c.secondsLeft - 1, 0)) << "the countdown runs on";
    }
    EXPECT_EQ(PGBoardKeys::timeFormatter(180), "1 key in 03:00s");
    EXPECT_EQ(PGBoardKeys::timeFormatter(9), "1 key in 09s");
}

TEST(BallJumpRules, KeysAreCappedAtThree) {
    // Adding and using keys both end at no more than 3, so using one of 7 leaves 3 and not 6. A
    // refill adds three and then caps, so -2 becomes 1, while a top-up lifts the count to 3 and
    // leaves a higher one alone. Only exactly 3 counts as full, so 7 does not.
    const struct {
        int before;
        void (*change)();
        int after;
    } cases[] = {
        {2, [] { PGBoardKeys::addUnlockedKeysAmount(5); }, 3},
        {3, PGBoardKeys::useKey, 2},
        {7, PGBoardKeys::useKey, 3},
        {1, PGBoardKeys::refillKeys, 3},
        {-2, PGBoardKeys::refillKeys, 1},
        {-2, PGBoardKeys::topUpKeys, 3},
        {7, PGBoardKeys::topUpKeys, 7},
    };
    WholeGame game;
    for (const auto& c : cases) {
        PGBoardKeys::setUnlockedKeysAmount(c.before);
        c.change();
        EXPECT_EQ(PGBoardKeys::getUnlockedKeysAmount(), c.after) << c.before;
        EXPECT_EQ(PGBoardKeys::isUnlockedKeysFulled(), c.after == 3);
    }
}

TEST(BallJumpRules, EqualCountsAreLeftAsTheExchangesLeaveThem) {
    using Order = std::vector<int>;
    // Indexes 2 and 3 both hold 70 and come out as 3, 2, yet three equal counts alone keep their
    // order. Neither a stable sort nor one that reverses ties gives all these results.
    EXPECT_EQ(Prizes::orderByCounts({90, 80, 70, 70, 60, 60, 30, 30, 10}),
              (Order{0, 1, 3, 2, 5, 4, 7, 6, 8}));
    EXPECT_EQ(Prizes::orderByCounts({70, 70, 80, 60, 60, 60, 30, 30, 0}), (Order{2, 1, 0, 4, 5, 3, 7, 6, 8}));
    EXPECT_EQ(Prizes::orderByCounts({5, 5, 5}), (Order{0, 1, 2}));
}

TEST(BallJumpRules, TheFirstBoxHoldsCashOrAfterAGoodRunSometimesGems) {
    Random::seed(1);
    for (const int score : {9, 10}) {
        int gems = 0;
        for (int i = 0; i < 300; ++i) {
            const Prize first = Prizes::drawForBoxes(score, 7).at(0);
            gems += first.type == Resources::kGems;
            EXPECT_TRUE(first.type == Resources::kGems ? first.amount <= 3
                                                       : first.amount >= 70 && first.amount <= 140);
        }
        // Below a score of 10 no gems may appear at all. From 10 on about a third of the 300 draws
        // bring them, give or take 25.
        EXPECT_NEAR(gems, score < 10 ? 0 : 99, score < 10 ? 0 : 25);
    }
}

TEST(BallJumpRules, PopUpsComeAfterGoodRunsAndEveryThirdPoorOneInTheirTurn) {
    WholeGame game;
    const auto popUps = [](std::initializer_list<int> scores) {
        std::string kinds;
        for (int score : scores)
            kinds += "-CB"[static_cast<int>(Universal::takeRewardPopUp(score))];
        return kinds;
    };
    // The third poor run brings a board. The good run after the fourth poor one brings the next
    // and starts the poor count again, so the two zeros bring nothing. The turn goes board, board,
    // boxes and then back to the board.
    EXPECT_EQ(popUps({19, 19, 19, 19, 20, 0, 0, 25, 25}), "--C-C--BC");
    for (const int stored : {-5, 3, INT_MAX, INT_MIN}) {
        Settings::setInt("htxGameEndPanelNum", stored);
        // A turn outside the range shows nothing once, but the next good run must be back in the
        // cycle.
        EXPECT_EQ(popUps({20}), "-");
        EXPECT_NE(popUps({20}), "-") << stored;
    }
}

TEST(BallJumpRules, BadStoredValuesReadAsTheFirstSkinAndPrice) {
    // The last skin is 7832, so 7833 is just past the end.
    WholeGame game({.settings = {{"selectedBallCharacterId", "7833"}, {"purchasePrice", "-40"}}});
    EXPECT_EQ(Universal::getSelectedBallCharacterId(), 7809);
    EXPECT_EQ(Universal::getPurchasePrice(), 20);
    EXPECT_EQ(BallProperties::create(7832).skinId, 7832);
    EXPECT_EQ(BallProperties::create(7833).image, BallProperties::create(7809).image) << "7833 has no files";
}

TEST(BallJumpRules, PowerUpsTakeTurnsAndACrashStopsAllUntilTheRevive) {
    RunState run;
    int jumps = 0;
    // Only three of the five taps are jumps, but each of them scores.
    for (int tap = 0; tap < 5; ++tap)
        jumps += run.tap();
    EXPECT_EQ(jumps, 3);
    EXPECT_FALSE(run.touch(RunTag::kGround)) << "the first landing is silent";
    EXPECT_TRUE(run.touch(RunTag::kGround));
    EXPECT_TRUE(run.tap());

    run.touch(RunTag::kBoost);
    EXPECT_FALSE(run.touch(RunTag::kObstacle));
    EXPECT_EQ(run.speed(), 36);
    // The shield replaces the boost, so the speed falls from 36 to 12 at once.
    run.touch(RunTag::kShield);
    EXPECT_EQ(run.speed(), 12);
    EXPECT_TRUE(run.touch(RunTag::kObstacle)) << "the obstacle breaks the shield";
    EXPECT_FALSE(run.touch(RunTag::kObstacle));
    run.endBlink();
    EXPECT_TRUE(run.touch(RunTag::kObstacle));
    EXPECT_TRUE(run.hasCrashed());

    EXPECT_FALSE(run.tap() || run.touch(RunTag::kCoin) || run.touch(RunTag::kBoost));
    EXPECT_EQ(run.speed(), 0);
    run.revive();
    EXPECT_FALSE(run.touch(RunTag::kGround)) << "the first landing after a revive is silent";
    run.touch(RunTag::kCoin);
    // Six taps before the crash and the coin after the revive make 7. The tap and the coin during
    // the crash add nothing.
    EXPECT_EQ(run.score, 7);
    EXPECT_EQ(run.coins, 1);
}

TEST(BallJumpRules, PowerUpsKeepTheirDistanceAndOnlyTheScoreBringsKeys) {
    Random::seed(2);
    SpawnRules rules;
    std::set<std::string> names;
    int score = 1;
    float earliest = 10, due = 0;
    for (float time = 0.05f; time < 900; time += 0.05f) {
        const SpawnKind* kind = rules.advance(0.05f, 12, score);
        if (!kind)
            continue;
        EXPECT_NEAR(time, due, 0.06f);
        due = time + kind->gap;
        names.insert(kind->name);
        if (kind->tag == RunTag::kShield || kind->tag == RunTag::kBoost) {
            // The first shield or boost may come after 10 seconds, and the next one of either kind
            // no sooner than 7.5 seconds later. The small margins allow for the steps of 0.05
            // seconds.
            EXPECT_GT(time, earliest - 0.01f);
            earliest = time + 7.5f;
        }
    }
    EXPECT_EQ(names.size(), 17u);
    EXPECT_FALSE(names.contains("menuKey"));

    score = 150;
    // The countdown is static, so the test can clear it without waiting for the last gap.
    SpawnRules::gapCountdown = 0;
    EXPECT_FALSE(rules.advance(9, 0, score)) << "nothing comes while the world stands still";
    EXPECT_STREQ(rules.advance(0.01f, 12, score)->name, "menuKey");
    // advance changes the score it is given, and so moves it off the 150 that brought the key.
    EXPECT_EQ(score, 151);
}
