/*
 * Plays generated WAV files through `Audio` and checks the outcome from three sides: the calls
 * that `Audio` records, the lines it logs, and what SDL_mixer reports about the card and the
 * music. The first test covers a whole session up to `Audio::end`, with files that are missing or
 * broken. The other two send the game to the background and back, and check what sounds again
 * afterwards. Nobody has to hear anything, so all the sounds are silence.
 */
#include "engine/system/Audio.h"
#include "support/Bench.h"

#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <thread>

// Builds a WAV file in memory with one channel of 16-bit samples. 0.05 seconds give 2205 samples,
// which are 4410 zero bytes.
static std::string silence(double seconds) {
    auto number = [](std::uint32_t value, int bytes) {
        std::string text;
        // Writes the lowest byte first, as RIFF demands: 44100 is 0xAC44 and becomes 44 AC 00 00.
        for (; bytes > 0; --bytes, value >>= 8)
            text += static_cast<char>(value);
        return text;
    };
    // The cut to whole samples comes before the doubling, so the size stays even and no sample is
    // halved.
    std::string samples(2 * static_cast<std::size_t>(44100 * seconds), '\0');
    // 36 is what follows the RIFF size field before the samples: 8 bytes "WAVEfmt ", 4 of size, 16
    // of format and 8 of data header.
    return "RIFF" + number(36 + samples.size(), 4) + "WAVEfmt " + number(16, 4) + number(1, 2) +
           number(1, 2) + number(44100, 4) + number(2 * 44100, 4) + number(2, 2) + number(16, 2) + "data" +
           number(samples.size(), 4) + samples;
}

TEST(Audio, PlaysWithoutASoundCardAndIgnoresWhatIsMissing) {
    // SDL reads this when its audio starts, so it must be set before the first sound.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    Bench bench;
    bench.writeAsset("a.wav", silence(0.05));
    bench.writeAsset("broken.wav", "no sound");
    Audio::record(true);
    testing::internal::CaptureStderr();
    Audio::setEffectVolume(0.001f); // before the first sound
    // The second round shows that a bad file is logged once, though every call is recorded.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(Audio::playEffect("missing.wav"), 0);
        EXPECT_EQ(Audio::playEffect("broken.wav"), 0);
    }
    // The join puts the music before the effects, which keeps the recorded order fixed.
    std::thread([] { Audio::playMusic("a.wav"); }).join();
    int first = Audio::playEffect("a.wav"), looped = Audio::playEffect("a.wav", true);
    EXPECT_GT(first, 0);
    EXPECT_NE(first, looped);
    std::this_thread::sleep_for(std::chrono::milliseconds(300)); // the first one has ended
    int later = Audio::playEffect("a.wav", true);
    Audio::stopEffect(first); // must not stop the effect that took its channel
    Audio::stopEffect(0);
    Audio::pauseAllEffects();
    Audio::resumeAllEffects();
    Audio::stopEffect(later);
    Audio::stopEffect(looped);
    Audio::stopMusic();
    Audio::end();
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              "Missing or broken sound: missing.wav\nMissing or broken sound: broken.wav\n");
    // The record holds requests, not results: bad files appear in it, and so do stops for an ended
    // effect and for 0.
    EXPECT_EQ(Audio::recorded(),
              (std::vector<std::string>{"effect volume 0.001", "effect missing.wav", "effect broken.wav",
                                        "effect missing.wav", "effect broken.wav", "music a.wav",
                                        "effect a.wav", "effect a.wav", "effect a.wav", "stop effect",
                                        "stop effect", "pause effects", "resume effects", "stop effect",
                                        "stop effect", "stop music"}));
}

TEST(Audio, NothingKeepsTheCardOpenInTheBackgroundAndThenAllGoesOn) {
    const auto isCardOpen = [] { return Mix_QuerySpec(nullptr, nullptr, nullptr) > 0; };
    Bench bench;
    bench.writeAsset("effect.wav", silence(0.05));
    bench.writeAsset("music.wav", silence(10));
    Audio::playMusic("music.wav");
    // A start other than zero lets the last check tell music that goes on from music that starts
    // again.
    Mix_SetMusicPosition(3);
    const int looped = Audio::playEffect("effect.wav", true);
    EXPECT_TRUE(isCardOpen());
    for (int i = 0; i < 2; ++i) { // the music waits for `resumeMusic` in the foreground
        bench.enterBackground();
        Audio::resumeMusic();
        Audio::resumeAllEffects();
        EXPECT_EQ(Audio::playEffect("effect.wav"), 0);
        EXPECT_FALSE(isCardOpen());
        bench.enterForeground();
        Audio::resumeAllEffects();
        // Still one after the second round, so a loop is neither lost nor doubled by the trip.
        EXPECT_EQ(Audio::loopingEffectCount(), 1);
        EXPECT_FALSE(Mix_PlayingMusic());
    }
    bench.enterBackground();
    // Stopped while the card is closed, the loop must not come back with the foreground.
    Audio::stopEffect(looped);
    bench.enterForeground();
    Audio::resumeAllEffects();
    EXPECT_EQ(Audio::loopingEffectCount(), 0);
    Audio::resumeMusic();
    EXPECT_GE(Mix_GetMusicPosition(nullptr), 3);
}

TEST(Audio, OnlyMusicThatIsWantedStartsAfterTheBackground) {
    Bench bench;
    bench.writeAsset("short.wav", silence(0.05));
    const auto playsAfter = [&](const auto& whileAway) {
        bench.enterBackground();
        whileAway();
        bench.enterForeground();
        Audio::resumeMusic();
        return Mix_PlayingMusic() == 1;
    };
    // The start-up plays the music from another thread.
    EXPECT_TRUE(playsAfter([] { std::thread([] { Audio::playMusic("short.wav"); }).join(); }));
    EXPECT_FALSE(playsAfter([] { Audio::stopMusic(); }));
    // Played with `false` the music ends by itself, or the wait below would not finish. Music that
    // has ended must stay silent.
    Audio::playMusic("short.wav", false);
    while (Mix_PlayingMusic())
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    EXPECT_FALSE(playsAfter([] {}));
}
