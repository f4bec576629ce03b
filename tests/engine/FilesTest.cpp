/*
 * Works on real files in temporary and writable folders and checks how `Files` finds, reads and
 * writes them, and how it turns a plist into a `Value`. Writing takes a full path, while reading
 * also takes a bare name that is looked up in the asset folder and then in the writable one. Both
 * folders are settings that outlast a single call, so a test that depends on one sets it or asks
 * for it first.
 */
#include "engine/system/Files.h"
#include "support/DiskWaits.h"
#include "support/TemporaryFolder.h"

#include <filesystem>
#include <gtest/gtest.h>

TEST(Files, AssetsComeBeforeWrittenFilesAndCaseCounts) {
    TemporaryFolder assets;
    Files::setAssetFolder(assets.path);
    EXPECT_EQ(Files::find("a.txt"), "");
    ASSERT_TRUE(Files::write(Files::writableFolder() + "a.txt", "written"));
    EXPECT_EQ(Files::readText("a.txt"), "written");
    // The asset now hides the written file of the same name, which is still reached by its full
    // path.
    ASSERT_TRUE(Files::write(assets.path + "a.txt", "asset"));
    EXPECT_EQ(Files::readText("a.txt"), "asset");
    EXPECT_EQ(Files::readText(Files::writableFolder() + "a.txt"), "written");
    // Must hold even on a disk that itself ignores case.
    EXPECT_FALSE(Files::exists("A.txt"));
}

// If this failed, the game could not read its settings and would save nothing.
TEST(Files, AFileIsFoundBehindAWritableFolderThatWasNamedRelatively) {
    const TemporaryFolder home;
    // The working folder belongs to the whole process, and both folders are put back at the end.
    // Otherwise later tests would work in a folder that goes away with `home`.
    const std::string workingFolder = std::filesystem::current_path(), folder = Files::writableFolder();
    std::filesystem::current_path(home.path);
    Files::setWritableFolder("player");
    const std::string save = Files::writableFolder() + "save";
    // These are EXPECT and not ASSERT, which would leave the test on failure and skip the
    // restoring below.
    EXPECT_TRUE(Files::write(save, "rows"));
    EXPECT_TRUE(Files::exists(save));
    std::filesystem::current_path(workingFolder);
    Files::setWritableFolder(folder);
}

TEST(Files, KeepsZeroBytesAndReadsAFolderOrAMissingFileAsEmpty) {
    std::string folder = Files::writableFolder();
    // The length is needed because a plain C string would end at the zero byte.
    std::string bytes("a\0b\n", 4);
    ASSERT_TRUE(Files::write(folder + "bytes", bytes));
    EXPECT_EQ(Files::readText("bytes"), bytes);
    EXPECT_EQ(Files::readBytes("bytes").size(), 4u);
    ASSERT_TRUE(Files::createFolder(folder + "one/two"));
    // A folder that already exists counts as a success.
    EXPECT_TRUE(Files::createFolder(folder + "one/two"));
    EXPECT_EQ(Files::readText("one"), "");
    EXPECT_TRUE(Files::readBytes("missing").empty());
}

TEST(Files, AWriteThatFailsLeavesTheOldFile) {
    std::string folder = Files::writableFolder();
    ASSERT_TRUE(Files::write(folder + "old", "old"));
    // The source is missing, and the target must not have been emptied by then.
    EXPECT_FALSE(Files::copy("missing", folder + "old"));
    // `old` is a file and can't serve as a folder, so this write has to fail.
    EXPECT_FALSE(Files::write(folder + "old/below", "new"));
    EXPECT_EQ(Files::readText("old"), "old");
}

TEST(Files, APowerCutAfterAWriteLeavesTheNewFile) {
    // The counter may already have run in earlier tests, so only the difference counts.
    const int before = diskWaits();
    ASSERT_TRUE(Files::write(Files::writableFolder() + "new", "new"));
    EXPECT_EQ(diskWaits() - before, 2) << "for the file, and for the folder that names it";
}

TEST(Files, ReadsAPlist) {
    ASSERT_TRUE(Files::write(Files::writableFolder() + "a.plist", R"(<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0"><dict>
    <key>a &amp; b</key><string>é &lt;1&gt;</string>
    <key>blank</key> <string> </string>
    <key>none</key><string/>
    <key>whole</key><integer>-12</integer>
    <key>real</key><real>13.62</real>
    <key>yes</key><true/>
    <key>list</key><array><dict><key>x</key><integer>7</integer></dict><false/></array>
</dict></plist>)"));
    Value plist = Files::readPlist("a.plist");
    EXPECT_EQ(plist["a & b"].asText(), "é <1>");
    EXPECT_EQ(plist["blank"].asText(), " ");
    // An empty element is still a text, unlike a missing key, which gives an empty value.
    EXPECT_EQ(plist["none"].kind(), Value::Kind::Text);
    EXPECT_EQ(plist["whole"].asInt(), -12);
    EXPECT_EQ(plist["whole"].asText(), "-12");
    EXPECT_EQ(plist["real"].asText(), "13.62");
    EXPECT_TRUE(plist["yes"].asBool());
    ASSERT_EQ(plist["list"].asList().size(), 2u);
    EXPECT_EQ(plist["list"].asList()[0]["x"].asInt(), 7);
    // Looking further into something missing is allowed and yields empty again, so callers need no
    // check at each level.
    EXPECT_TRUE(plist["missing"]["deeper"].isEmpty());
}

TEST(Files, ABrokenPlistIsAnEmptyMapWithOneLogLine) {
    // The text breaks off after a key. What was read up to there is dropped and not handed out as
    // half a map.
    ASSERT_TRUE(Files::write(Files::writableFolder() + "b.plist", "<plist><dict><key>a</key>"));
    testing::internal::CaptureStderr();
    // Asking again gives the same empty map, but no second log line.
    for (int i = 0; i < 2; ++i) {
        EXPECT_TRUE(Files::readPlist("b.plist").empty());
        EXPECT_TRUE(Files::readPlist("missing.plist").empty());
    }
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              "Missing or broken plist: b.plist\nMissing or broken plist: missing.plist\n");
}
