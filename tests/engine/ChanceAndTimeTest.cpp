/*
 * Checks chance, time and the conversions of `Value`, mostly at the edges of their ranges.
 * `Random` and `Clock` keep state between calls, so each test first sets the seed, the script or
 * the time it needs.
 */
#include "engine/system/Value.h"
#include "engine/tree/Clock.h"
#include "engine/tree/Random.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <limits>

TEST(Random, GoesTheSameWayAfterTheSameSeedAndStaysInRange) {
    auto draw = [] {
        std::vector<int> list{1, 2, 3, 4, 5};
        // Seeding inside the lambda gives both calls the same start.
        Random::seed(7);
        Random::shuffle(list);
        list.push_back(Random::between(-3, 3));
        return list;
    };
    EXPECT_EQ(draw(), draw());

    // These raw numbers replace chance: 0 and 6 hit both ends of the seven values from -3 to 3,
    // and 7 below 5 leaves 2. The largest would round up to 1.0f if it were simply divided as a
    // float.
    Random::script({0, 6, 7, std::numeric_limits<std::uint32_t>::max()});
    EXPECT_EQ(Random::between(-3, 3), -3);
    EXPECT_EQ(Random::between(-3, 3), 3);
    EXPECT_EQ(Random::below(5), 2);
    EXPECT_LT(Random::unit(), 1.0f);
    EXPECT_EQ(Random::below(0), 0);
    // The full range has 2^32 values, a count that wraps to 0 in 32 bits.
    int lowest = std::numeric_limits<int>::min();
    EXPECT_GE(Random::between(lowest, std::numeric_limits<int>::max()), lowest);
}

TEST(Clock, StandsMovesAndRunsAgain) {
    Clock::fix(1000);
    Clock::advance(61);
    EXPECT_EQ(Clock::now(), 1061);
    Clock::release();
    EXPECT_NEAR(Clock::now(), std::time(nullptr), 1);
    Clock::advance(3600);
    EXPECT_NEAR(Clock::now(), std::time(nullptr) + 3600, 1);
}

TEST(Value, ReadsAndWritesNumbersAndNeverThrows) {
    EXPECT_EQ(Value(13.62).asText(), "13.62");
    EXPECT_EQ(Value(1e9).asText(), "1e+09");
    EXPECT_DOUBLE_EQ(Value("13.62").asDouble(), 13.62);

    // Reading stops at the first character that doesn't fit, cuts towards zero and holds at the
    // largest int.
    struct {
        const char* text;
        int number;
    } cases[] = {{"12", 12}, {" +12 coins", 12}, {"-3.9", -3},
                 {"", 0},    {"abc", 0},         {"99999999999", std::numeric_limits<int>::max()},
                 {"nan", 0}, {"true", 1}};
    for (auto& [text, number] : cases)
        EXPECT_EQ(Value(text).asInt(), number) << text;
}

TEST(Clock, StopsAtTheEndOf32Bits) {
    Clock::fix(INT32_MAX - 5);
    Clock::advance(10);
    EXPECT_EQ(Clock::now(), INT32_MAX);
    Clock::release();
    Clock::advance(INT32_MAX);
    EXPECT_EQ(Clock::now(), INT32_MAX);
    Clock::release();
}
