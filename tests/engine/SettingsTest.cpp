#include "engine/system/Settings.h"
#include "engine/system/Files.h"
#include "support/FullDisk.h"

#include <bit>
#include <cmath>
#include <gtest/gtest.h>
#include <limits>
#include <random>
#include <sys/resource.h>
#include <thread>

static std::string file() {
    return Files::writableFolder() + "settings.txt";
}

TEST(Settings, ComeBackFromTheFileAsTheyWere) {
    const std::string keys[] = {"a b_-1/<x>", "BattleId_-1", "",   "=", "\\",
                                "a=b\\n",     "line\nend\r", "é😃", "#", "tab\tbell\a"};
    for (const std::string& key : keys)
        Settings::setText(key, "value of " + key);
    Settings::setFloat("version", 13.39f);
    Settings::setInt("lowest", std::numeric_limits<std::int32_t>::min());
    Settings::setBool("flag", true);
    Settings::setText("gone", "x");
    Settings::flush();
    Settings::remove("gone");
    Settings::flush();
    Settings::setInt("not flushed", 1);
    Settings::reload();

    for (const std::string& key : keys)
        EXPECT_EQ(Settings::getText(key), "value of " + key);
    EXPECT_EQ(Settings::getFloat("version"), 13.39f);
    EXPECT_EQ(Settings::getInt("lowest"), std::numeric_limits<std::int32_t>::min());
    EXPECT_TRUE(Settings::getBool("flag"));
    EXPECT_EQ(Settings::getText("gone", "fallback"), "fallback");
    EXPECT_EQ(Settings::getInt("not flushed", 7), 7);
}

// A killed process can leave a part of a write, and a power cut can leave zeros in place of the rest.
TEST(Settings, AFlushCountsAsAWholeOrNotAtAllAndItsRestIsNoDamage) {
    Settings::setText("load", "0");
    ASSERT_TRUE(Settings::flush());
    const std::size_t before = Files::readText(file()).size();
    Settings::setText("load", "123");
    Settings::setText("next", "4");
    ASSERT_TRUE(Settings::flush());
    const std::string text = Files::readText(file());
    for (std::size_t kept = before; kept <= text.size(); ++kept)
        for (const std::size_t zeros : {std::size_t{0}, text.size() - kept}) {
            ASSERT_TRUE(Files::write(file(), text.substr(0, kept) + std::string(zeros, '\0')));
            Settings::reload();
            EXPECT_EQ(Settings::getText("load") + Settings::getText("next"),
                      kept < text.size() ? "0" : "1234");
        }
    EXPECT_FALSE(Files::exists(file() + ".unreadable-1"));
}

TEST(Settings, AFullDiskTakesThemOnceItHasRoomAgain) {
    Settings::setInt("coins", 1);
    ASSERT_TRUE(Settings::flush());
    Settings::setInt("coins", 123456789);
    {
        const FullDisk disk(Files::readText(file()).size() + 5); // no room for the whole new line
        EXPECT_FALSE(Settings::flush());
        EXPECT_FALSE(Settings::flush());
    }
    EXPECT_TRUE(Settings::flush());
    Settings::reload();
    EXPECT_EQ(Settings::getInt("coins"), 123456789);
}

TEST(Settings, FloatsKeepEachBit) {
    std::mt19937 random(1);
    for (int i = 0; i < 20000; ++i) {
        float value = std::bit_cast<float>(static_cast<std::uint32_t>(random()));
        if (std::isnan(value))
            continue;
        Settings::setFloat("f", value);
        ASSERT_EQ(std::bit_cast<std::uint32_t>(Settings::getFloat("f")), std::bit_cast<std::uint32_t>(value));
    }
}

TEST(Settings, ALineThatCannotBeReadCostsItsOwnSettingOnly) {
    const std::string start = "# Settings of the game, 1\n", whole = "sound=off\nkeys=3\n";
    const struct {
        std::string content;
        int keys;
    } cases[] = {
        {start + "deviceModel}PC\n" + whole, 3},
        {start + whole + "token=12", 3}, // cut off, perhaps within the value
        {start + "model=P\\\n" + whole, 3},
        {start + "model=" + std::string(9, '\0') + "\n" + whole, 3},
        {"# Settings~of the game, 1\n" + whole, 3},
        {"\1\2=\3\nkeys=\4\n", 0},
        {"", 0},
    };
    int copies = 0;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.content);
        ASSERT_TRUE(Files::write(file(), c.content));
        for (int run = 0; run < 2; ++run) { // the first run ends without a flush
            Settings::reload();
            EXPECT_EQ(Settings::getInt("keys"), c.keys);
            EXPECT_EQ(Settings::getText("sound"), c.keys ? "off" : "");
            EXPECT_EQ(Settings::getText("token") + Settings::getText("model"), "");
        }
        EXPECT_TRUE(Settings::flush());
        Settings::reload();
        EXPECT_EQ(Settings::getInt("keys"), c.keys);
        EXPECT_EQ(Files::readText(file() + ".unreadable-" + std::to_string(++copies)), c.content);
    }
    EXPECT_FALSE(Files::exists(file() + ".unreadable-" + std::to_string(copies + 1)));
}

TEST(Settings, ThreadsSeeEachOthersValuesWhileOneFlushes) {
    std::vector<std::thread> threads;
    for (int t = 0; t < 4; ++t)
        threads.emplace_back([t] {
            std::string key = "thread " + std::to_string(t);
            for (int i = 1; i <= 200; ++i) {
                Settings::setInt(key, i);
                ASSERT_EQ(Settings::getInt(key), i);
                if (i % 50 == 0)
                    Settings::flush();
            }
        });
    for (std::thread& thread : threads)
        thread.join();
    Settings::reload();
    for (int t = 0; t < 4; ++t)
        EXPECT_EQ(Settings::getInt("thread " + std::to_string(t)), 200);
}

TEST(Settings, AFileThatCannotBeOpenedIsNeitherSetAsideNorWrittenOver) {
    Settings::setText("queue", "3,20");
    ASSERT_TRUE(Settings::flush());

    rlimit usual;
    getrlimit(RLIMIT_NOFILE, &usual);
    const rlimit none{0, usual.rlim_max};
    setrlimit(RLIMIT_NOFILE, &none);
    Settings::reload();
    setrlimit(RLIMIT_NOFILE, &usual);
    Settings::setText("queue", "");
    EXPECT_FALSE(Settings::flush());

    Settings::reload();
    EXPECT_EQ(Settings::getText("queue"), "3,20");
}
