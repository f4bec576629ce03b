/*
 * Checks the small helpers that the rest of the game leans on: cutting texts, reading numbers and
 * resource lists, finding pictures, counting battles and activities, and the start and pause of
 * the application. The pure helpers are tested by tables of input and result. Those with a memory
 * go through Settings or files, so there the order of the calls matters: a counter is read, raised
 * and read again, and the session time follows a clock moved by hand.
 */
#include "core/Duration.h"
#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "engine/tree/Clock.h"
#include "support/TestApplication.h"

#include <gtest/gtest.h>

using Texts = std::vector<std::string>;

// Cut by characters, a text loses the empty piece at its end, and an empty text has no pieces. Cut
// by a word, it keeps that piece, so "a--b--" has three, and an empty text has one empty piece. An
// empty separator leaves the text whole in both.
TEST(Utilities, CutTextsByTwoRules) {
    const struct {
        std::string text, characters;
        Texts pieces;
    } byCharacters[] = {
        {"a,,b,", ",", {"a", "", "b"}},   {",a", ",", {"", "a"}}, {"", ",", {}},    {"abc", ",", {"abc"}},
        {"a;b,c", ";,", {"a", "b", "c"}}, {"abc", "", {"abc"}},   {",", ",", {""}},
    };
    for (const auto& [text, characters, pieces] : byCharacters)
        EXPECT_EQ(GameApplication::componentsSeparatedByString(text, characters), pieces) << text;

    const struct {
        std::string text, word;
        Texts pieces;
    } byWord[] = {
        {"a--b--", "--", {"a", "b", ""}}, {"", "--", {""}},     {"abc", "--", {"abc"}},
        {"--a", "--", {"", "a"}},         {"a-b", "", {"a-b"}},
    };
    for (const auto& [text, word, pieces] : byWord)
        EXPECT_EQ(GameApplication::componentsSeparatedByWord(text, word), pieces) << text;

    // The inserted text isn't searched again; otherwise the "a" in "ba" would be replaced without
    // end.
    EXPECT_EQ(GameApplication::replaceAll("aaa", "a", "ba"), "bababa");
    EXPECT_EQ(GameApplication::replaceAll("abc", "", "x"), "abc");
}

// Reading stops at the first character that doesn't fit, so "1.9" is 1. A number beyond the range
// of int gives nothing at all instead of the nearest limit.
TEST(Utilities, ReadNumbersFromOutsideText) {
    const struct {
        const char* text;
        std::optional<int> number;
    } cases[] = {
        {"12", 12},
        {" 7", 7},
        {"-3", -3},
        {"+4", 4},
        {"1.9", 1},
        {"12abc", 12},
        {"", {}},
        {"abc", {}},
        {"+-3", {}},
        {"- 3", {}},
        {"2147483647", 2147483647},
        {"2147483648", {}},
        {"-2147483648", -2147483648},
    };
    for (const auto& [text, number] : cases)
        EXPECT_EQ(Numbers::readInt(text), number) << text;
    EXPECT_EQ(Numbers::toFloat("13.62"), 13.62f);
    // The decimal point is expected whatever the language, so a comma ends the number.
    EXPECT_EQ(Numbers::toFloat("13,62"), 13.0f);
    EXPECT_EQ(Numbers::toFloat("nan", 1), 1);
    // Sums and products stop at the limits of int instead of overflowing.
    EXPECT_EQ(Numbers::sum(2147483647, 1), 2147483647);
    EXPECT_EQ(Numbers::product(-2147483648, 2), -2147483648);
    // "5 h" is left out because of its space and "6x" because of its unit; the rest makes 93784
    // seconds.
    EXPECT_EQ(secondsOfDuration("1d 2h 3m 4s 5 h 6x"), 86400 + 7200 + 180 + 4);
}

TEST(Utilities, ReadResourceListsAndTurnCoinsIntoGems) {
    using Entries = std::vector<ResourceEntry>;
    // Entries without a readable key and amount are dropped, such as "0", "a,b" and "1,", and
    // don't spoil their neighbours.
    EXPECT_EQ(readResourceList("1,500;;-1,30,9;0;a,b;1,;3,20;"),
              (Entries{{1, 500, false}, {-1, 30, true}, {3, 20, false}}));
    // The coin entry is replaced by "3," and the given gems, and a gem entry stays as it is. An
    // entry that would cost nothing is left out, so the result can be empty.
    const struct {
        const char* price;
        int gems;
        const char* result;
    } cases[] = {{"1,500", 20, "3,20"}, {"1,500;3,40", 20, "3,20;3,40"}, {"4,0", 20, ""}, {"1,500", 0, ""}};
    for (const auto& [price, gems, result] : cases)
        EXPECT_EQ(GameApplication::getBucksOnlyPrice(price, gems), result) << price;
}

TEST(Utilities, FindFramesAndCreatureFolders) {
    const std::string folder = Files::writableFolder();
    Files::setAssetFolder(folder);
    ASSERT_TRUE(Files::write(folder + "sheet.plist",
                             "<plist><dict><key>frames</key><dict><key>a.png</key><dict><key>frame</key>"
                             "<string>{{10,20},{30,40}}</string></dict><key>b.png</key><dict><key>frame</key>"
                             "<string>{{10,20}}</string></dict></dict></dict></plist>"));
    EXPECT_EQ(GameApplication::getRectForPngImage("sheet.plist", "a.png"), (Rect{10, 20, 30, 40}));
    // An incomplete frame gives the same empty rectangle as a picture that isn't in the sheet.
    EXPECT_EQ(GameApplication::getRectForPngImage("sheet.plist", "b.png"), Rect());
    EXPECT_EQ(GameApplication::getRectForPngImage("sheet.plist", "c.png"), Rect());

    const std::string own = folder + "Replace/SkeletalAnimation/Animal/2808/";
    ASSERT_TRUE(Files::createFolder(own) && Files::write(own + "2808a.png", "picture"));
    EXPECT_EQ(GameApplication::directoryForProduct(2808), "Replace/SkeletalAnimation/Animal/2808/");
    EXPECT_EQ(GameApplication::directoryForProduct(2809), folder + "2809");
}

// Apart from the first row, numbering starts at key * 1000 + 1, so key 3 starts at 3001 and -1 at
// -999. Reading gives that start as long as nothing is stored, and an update stores the next
// number.
TEST(Utilities, CountTheReportedProgress) {
    const struct {
        int key, first;
        const char* setting;
    } cases[] = {{1000000, 501, "BattleIdUnlockCell"},
                 {0, 1, "BattleId"},
                 {3, 3001, "BattleId_3"},
                 {-1, -999, "BattleId_-1"}};
    for (const auto& [key, first, setting] : cases) {
        EXPECT_EQ(GameApplication::getBattleId(key), first);
        GameApplication::updateBattleId(key);
        EXPECT_EQ(Settings::getInt(setting), first + 1);
    }
    GameApplication::updateActivityId(1, 5);
    // Has no effect: activity 5 of the same second number stays at 1, whereas activity 1 has moved
    // to 2.
    GameApplication::updateActivityId(5, 5);
    EXPECT_EQ(GameApplication::getActivityId(1, 5), 2);
    EXPECT_EQ(GameApplication::getActivityId(1, 6), 1);
    EXPECT_EQ(GameApplication::getActivityId(5, 5), 1);
}

namespace {

// The using declarations make these two steps of the launch callable on their own, without a whole
// start.
class Launcher : public TestApplication {
public:
    using GameApplication::setLowDeviceEnable;
    using GameApplication::setTitle;
};

} // namespace

TEST(Launch, KnowsItsTitleAndDevice) {
    const struct {
        const char* id;
        std::string flags; // dragon, water, aquarium, bone, sea, themed
    } titles[] = {{"com.ludobrite.emberkeep", "100001"}, {"com.ozu.tidemogul", "010001"},
                  {"com.ozu.lazyreefmogul", "011001"},   {"com.ozu.bonemagnate", "000101"},
                  {"com.ozu.reefmogul", "000010"},       {"com.ozu.gloomtown", "000000"}};
    for (const auto& [id, flags] : titles) {
        Launcher game;
        game.setTitle(id);
        std::string found;
        for (bool flag : {game.isDerudiTitle, game.isWaterTitle, game.isAquariumTitle, game.isBoneTitle,
                          game.isSeaTitle, game.isThemedTitle})
            found += flag ? '1' : '0';
        EXPECT_EQ(found, flags) << id;
    }

    Launcher game;
    // The limit lies between 4.4 and 5.0.1. Versions are compared as numbers, since as text "10"
    // would come before "5", and a missing version counts as an old one.
    for (const auto& [version, isLow] : std::map<std::string, bool>{
             {"4.4", true}, {"10", false}, {"0", true}, {"", true}, {"5.0.1", false}}) {
        game.deviceOsVersion = version;
        game.setLowDeviceEnable();
        EXPECT_EQ(game.isLowDevice, isLow) << version;
    }
}

TEST(Launch, AddsOnlyTimeThatWasPlayed) {
    Launcher game;
    Clock::fix(1000);
    Settings::setInt("sessionStartTimeStamp", 400); // of the session before
    Settings::setInt("totalSessionTimeKey", 50);
    // Startup isn't done yet, so the 600 seconds since the stored start belong to no session and
    // aren't added.
    game.enteredBackground();
    EXPECT_EQ(Settings::getInt("totalSessionTimeKey"), 50);

    Settings::setInt("sessionStartTimeStamp", 1000);
    game.startupDone = true;
    Clock::fix(1060);
    game.enteredBackground();
    EXPECT_EQ(Settings::getInt("totalSessionTimeKey"), 110);
    Clock::fix(40000);
    // Starts the count anew, so the long pause since 1060 is left out and 10 seconds are added to
    // the 110.
    game.enteredForeground();
    Clock::fix(40010);
    EXPECT_EQ(GameApplication::getTotalSessionTime(), 120);
    game.enteredBackground();
    EXPECT_EQ(Settings::getInt("totalSessionTimeKey"), 120) << "each second counts once";
    Clock::fix(900); // set back by the player
    // The clock is now before the start of the session, and the negative time isn't subtracted.
    game.enteredBackground();
    EXPECT_EQ(Settings::getInt("totalSessionTimeKey"), 120);
    Clock::release();
}
