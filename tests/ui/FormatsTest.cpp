/*
 * Checks pure text and number helpers against tables of edge values: shortened numbers, four ways
 * to write a time, the steps of a running counter, and the age of a level. Nothing is drawn and no
 * state passes from one test to the next.
 */
#include "data/records/DBFighterInfo.h"
#include "ui/Counters.h"
#include "ui/Objects.h"
#include "ui/StorePanel.h"

#include <gtest/gtest.h>

#include <climits>

TEST(Formats, ShortenNumbersAtTheirThresholds) {
    // Digits beyond the unit are cut, not rounded: 9'999'999 / 1000 gives 9999 K. Each unit begins
    // at ten times its own size.
    const std::pair<long long, const char*> cases[] = {
        {-5, "-5"},
        {9999, "9999"},
        {10'000, "10 K"},
        {9'999'999, "9999 K"},
        {10'000'000, "10 M"},
        {9'999'999'999, "9999 M"},
        {10'000'000'000, "10 B"},
    };
    for (const auto& [value, text] : cases)
        EXPECT_EQ(StorePanel::getStringFromValue(value), text);
}

TEST(Formats, WriteTimesInFourWays) {
    // 360'000 seconds are 100 hours: the clocks let their first field grow, while the last form
    // splits it into 4 * 24 + 4.
    const struct {
        int seconds;
        const char *clock, *smallClock, *duration, *remaining;
    } cases[] = {
        {-3, "00:00:00", "00:00", "0s", "-3s"},         {59, "00:00:59", "00:59", "59s", "59s"},
        {60, "00:01:00", "01:00", "1m0s", "1m 0s"},     {3600, "01:00:00", "60:00", "1h0s", "1h 0m"},
        {3725, "01:02:05", "62:05", "1h2m5s", "1h 2m"}, {360'000, "100:00:00", "6000:00", "100h0s", "4d 4h"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(StorePanel::getClockTimeString(c.seconds), c.clock);
        EXPECT_EQ(StorePanel::getClockTimeStringSmall(c.seconds), c.smallClock);
        EXPECT_EQ(StorePanel::getTimeString(c.seconds), c.duration);
        EXPECT_EQ(Objects::progressBarTimeString(c.seconds), c.remaining);
    }
}

TEST(Formats, CountByAQuarterOfTheWay) {
    const auto steps = [](int from, int to) {
        std::vector<int> values;
        while (from != to)
            values.push_back(from = Counters::nextValue(from, to));
        return values;
    };
    // From 20 the way is 20, so the first step is 5; then 15 / 4 is cut to 3. Near the end each
    // step is at least 1, or the loop would not finish.
    EXPECT_EQ(steps(20, 40), (std::vector{25, 28, 31, 33, 34, 35, 36, 37, 38, 39, 40}));
    EXPECT_EQ(steps(9, 0), (std::vector{7, 6, 5, 4, 3, 2, 1, 0}));
    // The distance between these two does not fit into an int.
    EXPECT_LT(steps(INT_MIN, INT_MAX).size(), 100u);
}

TEST(Formats, NameTheAgeOfALevel) {
    const DBFighterInfo info;
    for (const auto& [level, age, suffix] :
         {std::tuple{9, 1, "a"}, {10, 4, "b"}, {24, 4, "b"}, {25, 7, "c"}}) {
        EXPECT_EQ(Objects::productAgeLevel(level, info), age);
        EXPECT_EQ(Objects::prductAgeSuffix(level, info), suffix);
    }
}
