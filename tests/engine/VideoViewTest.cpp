/*
 * Plays a short clip through a VideoView on a test bench and checks the reported events, the
 * picture and the release of the video file, for films, loops and broken files. The fixture's
 * listener gathers the events in a list, so a test compares the whole history and would notice a
 * repeated one. The last test needs no view: it checks how a Texture answers which rows have
 * changed since a version.
 */
#include "engine/video/VideoView.h"

#include "engine/draw/Texture.h"
#include "engine/system/Files.h"
#include "engine/video/VideoFile.h"
#include "support/Bench.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

using Event = VideoView::Event;
using Events = std::vector<Event>;

constexpr char kClip[] = "Replace/Video/Ads/7677.mp4"; // 2 seconds, 640 x 600

struct Cinema : Bench {
    Cinema() {
        useTitle();
        view->setListener([this](Event event) { events.push_back(event); });
    }
    // Returns a copy, so that a picture taken earlier can be compared with a later one.
    std::vector<std::uint8_t> picture() const {
        const Pixels& pixels = view->texture()->pixels().pixels;
        return {pixels.begin(), pixels.end()};
    }

    Weak<VideoView> view = show(VideoView::create({320, 100}));
    Events events;
};

TEST(VideoView, AFilmMovesInFrameTimeAndCompletesOnce) {
    Cinema cinema;
    cinema.view->play(kClip, false);
    EXPECT_EQ(cinema.events, Events{});
    // The view is 3.2 times as wide as high. The clip's full width of 640 therefore leaves 640 /
    // 3.2 = 200 of its 600 rows, and (600 - 200) / 2 = 200 are cut off above and below.
    EXPECT_EQ(cinema.view->shownPart(), (Rect{0, 200, 640, 200}));
    const auto first = cinema.picture();
    // The first four bytes are one pixel's red, green, blue and alpha.
    EXPECT_TRUE(first[2] > first[0] && first[0] > first[1] && first[3] == 255) << "an opaque violet";

    cinema.run(1.9f);
    EXPECT_TRUE(cinema.picture() != first);
    EXPECT_EQ(cinema.events, Events{Event::Playing});
    // The film has now run for 2.1 seconds, past its end at 2.
    cinema.run(0.2f);
    EXPECT_EQ(cinema.events, (Events{Event::Playing, Event::Completed}));
    EXPECT_EQ(VideoFile::liveCount(), 0);
    cinema.run(1);
    EXPECT_EQ(cinema.events.size(), 2u);
}

TEST(VideoView, ALoopComesRoundAndEndsWithItsNode) {
    Cinema cinema;
    cinema.view->play(kClip, true);
    cinema.run(0.52f);
    const auto before = cinema.picture();
    // Sixteen quarter seconds are 4 seconds, two whole rounds of the clip, so the picture must be
    // the one from before.
    for (int i = 0; i < 16; ++i)
        cinema.step(0.25f);
    EXPECT_TRUE(cinema.picture() == before);
    EXPECT_EQ(cinema.events, Events{Event::Playing});
    // A loop has no end of its own, so its file is released through the removal of the node.
    cinema.view->removeFromParent();
    cinema.step();
    EXPECT_EQ(VideoFile::liveCount(), 0);
}

TEST(VideoView, ABadFileEndsAFilmAndLeavesALoopStanding) {
    Cinema cinema;
    const std::string whole = Files::readText(kClip), folder = Files::writableFolder();
    ASSERT_TRUE(Files::write(folder + "cut.mp4", whole.substr(0, whole.size() * 2 / 3)));
    ASSERT_TRUE(Files::write(folder + "text.mp4", "no video at all"));
    // The cut film breaks off early: 1.8 seconds is less than the whole clip lasts, so a Completed
    // by then comes from the damage. Its last picture stays, while the other two files never give
    // one.
    const struct {
        const char* file;
        float seconds;
        bool hasPicture;
    } cases[] = {{"missing.mp4", 0.02f, false}, {"text.mp4", 0.02f, false}, {"cut.mp4", 1.8f, true}};
    for (const auto& c : cases)
        for (const bool loops : {false, true}) {
            SCOPED_TRACE(c.file);
            cinema.events.clear();
            cinema.view->play(c.file, loops);
            cinema.run(c.seconds);
            EXPECT_EQ(std::ranges::count(cinema.events, Event::Completed), loops ? 0 : 1);
            EXPECT_EQ(cinema.view->texture() != nullptr, c.hasPicture);
            EXPECT_EQ(VideoFile::liveCount(), 0);
        }
}

TEST(VideoView, ARendererThatIsFarBehindItsTextureGetsEveryRow) {
    const auto texture = Texture::fromBitmap({1, 8, Pixels(32)});
    texture->edit(0, 1);
    // Each edit raises the version by one: 1 + 1000 = 1001.
    for (int i = 0; i < 1000; ++i)
        texture->edit(5, 2);
    const auto changed = [&](int version) {
        std::pair<int, int> rows;
        texture->changedSince(version, rows.first, rows.second);
        return rows;
    };
    EXPECT_EQ(texture->version(), 1001);
    EXPECT_EQ(changed(1000), std::pair(5, 2));
    // The edits touched rows 0, 5 and 6, but for a version so far back the answer is the whole
    // texture, 8 rows from row 0.
    EXPECT_EQ(changed(0), std::pair(0, 8));
}

} // namespace
