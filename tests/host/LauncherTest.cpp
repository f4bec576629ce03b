/*
 * Checks the launcher from its parts up to the whole program. readOptions() is given right and
 * wrong arguments and has to name the option at fault; Script has to turn a file into inputs and
 * hand them out by time. The last test runs the built program twice through the shell and compares
 * the pictures it writes.
 */
#include "engine/draw/Texture.h"
#include "engine/system/Files.h"
#include "host/Options.h"
#include "host/Script.h"

#include <gtest/gtest.h>

#include <cstdlib>

TEST(Launcher, TellsWhatIsWrongWithTheNearestRightOption) {
    struct {
        std::vector<std::string> arguments;
        std::string answer;
    } cases[] = {
        {{"--size", "640x960", "--safe-area=0,60,640x840.5", "--picture", "0,1.5=a.png", "--speed=max"}, ""},
        {{"--sise", "640x960"}, "Unknown option --sise: did you mean --size?"},
        {{"--langage=de"}, "Unknown option --langage: did you mean --language?"},
        {{"--size", "0x960"}, "Write --size 640x960, not 0x960"},
        {{"--picture", "2,1=a.png"}, "Write --picture 1.5=FILE.png, not 2,1=a.png"},
        {{"--until"}, "Write --until SECONDS"},
        {{"--seed", "-1"}, "Write --seed NUMBER, not -1"},
        {{"--speed", "0"}, "Write --speed FACTOR, not 0"},
        {{"--sample=yes"}, "Write --sample without a value, not yes"},
    };
    for (auto& [arguments, answer] : cases) {
        Options options;
        EXPECT_EQ(readOptions(arguments, options), answer);
    }
}

TEST(Launcher, HandsOutAScriptInOrderOfTime) {
    std::string file = Files::writableFolder() + "script.txt";
    // The lines are out of order on purpose, and the fifth lacks a coordinate: it is reported and
    // skipped while the rest still counts.
    ASSERT_TRUE(Files::write(file, "2 back  # closes it\n"
                                   "1 tap 320 480\n"
                                   "1.02 down 5 6 1\n"
                                   "0 drag 0 0 60 120 0.05\n"
                                   "1 tap 320\n"
                                   "3 host A b \"two words\" 7\n"));
    testing::internal::CaptureStderr();
    Script script = Script::read(file);
    EXPECT_EQ(testing::internal::GetCapturedStderr(), file + ":5: not understood: 1 tap 320\n");

    using Kind = Script::Kind;
    auto kinds = [&](double time) {
        std::vector<Kind> list;
        for (const Script::Input& input : script.take(time))
            list.push_back(input.kind);
        return list;
    };
    // The drag of 0.05 s becomes three moves, one for each 1/60 s, between its down and its up.
    EXPECT_EQ(kinds(0.5), (std::vector{Kind::Down, Kind::Move, Kind::Move, Kind::Move, Kind::Up}));
    EXPECT_EQ(kinds(1), (std::vector{Kind::Down}));
    // Inputs are sorted by time, not by line: the second finger goes down at 1.02, before the tap
    // from 1 is lifted. An input due exactly at the asked time is included, and none is handed out
    // twice.
    EXPECT_EQ(kinds(2), (std::vector{Kind::Down, Kind::Up, Kind::Back}));
    auto last = script.take(9);
    ASSERT_EQ(last.size(), 1u);
    EXPECT_EQ(last[0].words, (std::vector<std::string>{"A", "b", "two words", "7"}));
}

// The whole program, in a window and without a display.
TEST(Launcher, ShowsTheSamePicturesWithAndWithoutADisplay) {
    std::string folder = Files::writableFolder();
    ASSERT_TRUE(Files::write(folder + "script.txt", "0.2 tap 160 240\n0.5 drag 160 400 160 100 0.2\n"));
    auto run = [&](const std::string& before, const std::string& picture) {
        // Seed and clock are fixed so that chance and the time of day can't make the two runs
        // differ.
        std::string command =
            before + " " + GAME_PROGRAM + " --sample --seed 7 --clock 1700000000 --size 320x480 " +
            "--speed max --script " + folder + "script.txt --until 1 --picture 0,1=" + folder + picture;
        EXPECT_EQ(std::system(command.c_str()), 0);
        return Files::readText(picture);
    };
    std::string unseen = run("env -u DISPLAY -u WAYLAND_DISPLAY", "unseen.png");
    EXPECT_FALSE(unseen.empty());
    // Compared inside EXPECT_TRUE, so that a failure doesn't print two whole image files.
    EXPECT_TRUE(unseen == run("xvfb-run -a", "seen.png"));
    Bitmap strip;
    ASSERT_TRUE(Texture::decode("unseen.png", strip));
    // The pictures of seconds 0 and 1 stand side by side: 2 x 320.
    EXPECT_EQ(strip.width, 640);
}
