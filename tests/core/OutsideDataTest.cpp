/*
 * Checks what the game makes of data it doesn't control: answers of the remote settings, the
 * device's version and language, the accounts file and JSON text. Most tests put such input into a
 * TestApplication, into Settings or into files, and then ask the class that reads it. The common
 * rule is that unusable input leads to a default or an empty result and doesn't stop the game.
 */
#include "core/Config.h"
#include "core/LocalizationManager.h"
#include "core/TagManager.h"
#include "core/ValueMapFromJSON.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "support/TestApplication.h"

#include <gtest/gtest.h>

TEST(RemoteSettings, KeepTheirDefaultUnlessTheHostAnswersAValue) {
    TestApplication game;
    const struct {
        const char* answer;
        int exitPanel, maxLevel, maxTowerLevel;
        const char* gate;
        bool isRescued;
    } cases[] = {
        {"", 1, 250, 350, "3002,1", false},
        {"0", 0, 0, 350, "0", false},
        {"12abc", 12, 12, 12, "12abc", false},
        {" 300 levels", 300, 300, 300, " 300 levels", false},
        {"01", 1, 1, 350, "01", true},
        {"many", 1, 250, 350, "many", false},
        {"99999999999", 1, 250, 350, "99999999999", false},
    };
    for (const auto& [answer, exitPanel, maxLevel, maxTowerLevel, gate, isRescued] : cases) {
        // The same answer goes to five settings, so a row shows how differently they read one
        // text. "01" is the number 1 for the first two, leaves the third at its default of 350,
        // stays text for the fourth and switches the last on.
        game.remote = {{"isExitPanelEnabled", answer},
                       {"MaxLevelForCell", answer},
                       {"MaxLevelForWarhouseStorage", answer},
                       {"FightEnableLevel", answer},
                       {"rescueMe", answer}};
        EXPECT_EQ(TagManager::isExitPanelEnabled(), exitPanel) << answer;
        EXPECT_EQ(TagManager::getMaxLevelForCell(), maxLevel) << answer;
        EXPECT_EQ(TagManager::getMaxLevelForWarhouseStorage(), maxTowerLevel) << answer;
        EXPECT_EQ(TagManager::getFightEnableLevel(), gate) << answer;
        EXPECT_EQ(TagManager::getRescueMeEnable(), isRescued) << answer;
    }
}

// Entries that are no numbers are skipped, and 701 stands in when none is left. A system version
// counts as excluded if its text occurs in the list: "1" is found in "10", but "12" isn't found in
// "1". An empty version also leads to 701, as does one profile name, whatever the answer says.
TEST(RemoteSettings, OrderTheAdSourcesBySystemVersion) {
    TestApplication game;
    const struct {
        const char *answer, *system, *excluded, *profile;
        std::vector<int> order;
    } cases[] = {
        {"", "11", "", "", {701}},
        {"201,701,101", "11", "", "", {201, 701, 101}},
        {"201,701,101", "11", "10,11", "", {701}},
        {"201,701,101", "", "", "", {701}},
        {"201,701,101", "11", "", "YPQOBI-jlfw", {701}},
        {"201,", "11", "", "", {201}},
        {"201,,word,101", "11", "", "", {201, 101}},
        {"word", "11", "", "", {701}},
        {"201", "1", "10", "", {701}},
        {"201", "12", "1", "", {201}},
    };
    for (const auto& [answer, system, excluded, profile, order] : cases) {
        game.remote = {{"adSearchOrder2", answer}, {"osVersionForAds", excluded}};
        game.device = {{"getDeviceOSVersion", system}};
        Settings::setText("profileName", profile);
        EXPECT_EQ(TagManager::getAdSearchOrder(), order) << answer << " on " << system;
    }
    game.remote = {{"fightWinLooseAdsType", "1"}};
    Settings::setText("profileName", "ypqobi-jlfw");
    EXPECT_EQ(TagManager::fightWinLooseAdsType(), 3);
    Settings::setText("profileName", "");
    EXPECT_EQ(TagManager::fightWinLooseAdsType(), 1);
}

// Several codes can share one ad unit, as 302 and 303 do, and a code without a unit gives "0".
TEST(Config, FindsAdUnitsByCode) {
    const Config config;
    EXPECT_EQ(config.adUnit(303), config.adUnit(302));
    EXPECT_NE(config.adUnit(302), config.adUnit(301));
    EXPECT_EQ(config.adUnit(90404), config.adUnit(408));
    EXPECT_EQ(config.adUnit(401), "ca-app-pub-0000000000000000/0000000401");
    EXPECT_EQ(config.adUnit(902), "RW_02");
    EXPECT_EQ(config.adUnit(91004), "INT_04");
    EXPECT_EQ(config.adUnit(510), "0");
    EXPECT_EQ(config.adUnit(999), "0");

    ASSERT_TRUE(Files::write(Files::writableFolder() + "accounts.json",
                             R"({"408": "own unit", "serverHost": "own host"})"));
    // Built after the file was written, so it takes the file's entries, while codes that the file
    // doesn't name keep their built-in units.
    const Config own;
    EXPECT_EQ(own.adUnit(90404), "own unit");
    EXPECT_EQ(own.adUnit(407), config.adUnit(407));
    EXPECT_EQ(own.serverHost, "own host");

    // The comma before the brace makes this invalid JSON, so even the readable host is dropped.
    ASSERT_TRUE(Files::write(Files::writableFolder() + "accounts.json", R"({"serverHost": "own host",})"));
    testing::internal::CaptureStderr();
    EXPECT_EQ(Config().serverHost, config.serverHost);
    const std::string log = testing::internal::GetCapturedStderr();
    // The log has to name the broken file without quoting its contents.
    EXPECT_TRUE(log.find("accounts.json") != std::string::npos && log.find("own host") == std::string::npos)
        << log;
}

// "zh" and "zh-TW" lead to different languages, so the region matters. A text without a
// translation comes back as its key.
TEST(Localization, TranslatesIntoTheLanguageOfTheDevice) {
    const std::string folder = Files::writableFolder();
    Files::setAssetFolder(folder);
    ASSERT_TRUE(Files::createFolder(folder + "Replace/Plist/"));
    ASSERT_TRUE(
        Files::write(folder + "Replace/Plist/localization.plist",
                     "<plist><dict><key>filipino</key><dict><key>Play</key><string>Maglaro</string></dict>"
                     "</dict></plist>"));
    const struct {
        const char *device, *language, *text;
    } cases[] = {{"fi", "filipino", "Maglaro"},
                 {"fil", "filipino", "Maglaro"},
                 {"zh", "chinese-sm", "Play"},
                 {"zh-TW", "english", "Play"},
                 {"en", "english", "Play"}};
    for (const auto& [device, language, text] : cases) {
        Device::Host host;
        // The copy in the capture is needed because C++17 lambdas can't capture a structured
        // binding by its plain name.
        host.language = [device = device] { return device; };
        Device::setHost(host);
        const LocalizationManager manager;
        EXPECT_EQ(manager.language(), language);
        EXPECT_EQ(manager.getLocalizedString("Play"), text) << device;
        EXPECT_EQ(manager.getLocalizedString("Stay"), "Stay");
    }
    // The host is shared, so the default is put back for later tests.
    Device::setHost({});
}

// Of two equal keys the later wins. 3000000000 still fits 32 bits and wraps to 3000000000 -
// 4294967296 = -1294967296, while 5000000000 doesn't fit: its key stays, which makes five, but its
// value is empty.
TEST(Json, BecomesValues) {
    const auto map = ValueMapFromJSON::getValueMapFromJsonString(
        R"({"a": 1, "a": 2, "b": 2.5, "c": [true, null, "x", {"d": -3}], "big": 3000000000, "huge": 5000000000})");
    EXPECT_EQ(map.size(), 5u);
    EXPECT_EQ(map.at("a").asInt(), 2);
    EXPECT_EQ(map.at("b").asDouble(), 2.5);
    EXPECT_EQ(map.at("c").asList().at(3)["d"].asInt(), -3);
    EXPECT_EQ(map.at("big").asInt(), -1294967296);
    EXPECT_TRUE(map.at("huge").isEmpty());

    for (const std::string text : {"", "[1]", "{\"a\": 1", "{\"a\": 1} x", "{'a': 1}", "7"})
        EXPECT_TRUE(ValueMapFromJSON::getValueMapFromJsonString(text).empty()) << text;

    // The object is the first level and the arrays are the others, so nested(100) holds 99 arrays.
    // 100 levels are the most that is read.
    const auto nested = [](int levels) {
        return "{\"a\":" + std::string(levels - 1, '[') + std::string(levels - 1, ']') + "}";
    };
    EXPECT_EQ(ValueMapFromJSON::getValueMapFromJsonString(nested(100)).size(), 1u);
    EXPECT_TRUE(ValueMapFromJSON::getValueMapFromJsonString(nested(101)).empty());
    EXPECT_TRUE(ValueMapFromJSON::getValueMapFromJsonString(nested(100000)).empty());
}
