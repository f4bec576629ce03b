#include "engine/system/Audio.h"
#include "support/Bench.h"

#include <gtest/gtest.h>

#include <thread>

// Silence of a twentieth of a second.
static std::string soundFile() {
    auto number = [](std::uint32_t value, int bytes) {
        std::string text;
        for (; bytes > 0; --bytes, value >>= 8)
            text += static_cast<char>(value);
        return text;
    };
    std::string samples(2 * 44100 / 20, '\0');
    return "RIFF" + number(36 + samples.size(), 4) + "WAVEfmt " + number(16, 4) + number(1, 2) +
           number(1, 2) + number(44100, 4) + number(2 * 44100, 4) + number(2, 2) + number(16, 2) + "data" +
           number(samples.size(), 4) + samples;
}

TEST(Audio, PlaysWithoutASoundCardAndIgnoresWhatIsMissing) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    Bench bench;
    bench.writeAsset("a.wav", soundFile());
    bench.writeAsset("broken.wav", "no sound");
    Audio::record(true);
    testing::internal::CaptureStderr();
    Audio::setEffectVolume(0.001f); // before the first sound
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(Audio::playEffect("missing.wav"), 0);
        EXPECT_EQ(Audio::playEffect("broken.wav"), 0);
    }
    std::thread([] { Audio::playMusic("a.wav"); }).join();
    int first = Audio::playEffect("a.wav"), looped = Audio::playEffect("a.wav", true);
    EXPECT_GT(first, 0);
    EXPECT_NE(first, looped);
    std::this_thread::sleep_for(std::chrono::milliseconds(300)); // the first one has ended
    int later = Audio::playEffect("a.wav", true);
    Audio::stopEffect(first); // must not stop the one that took its channel
    Audio::stopEffect(0);
    Audio::pauseAllEffects();
    Audio::resumeAllEffects();
    Audio::stopEffect(later);
    Audio::stopEffect(looped);
    Audio::stopMusic();
    Audio::end();
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              "Missing or broken sound: missing.wav\nMissing or broken sound: broken.wav\n");
    EXPECT_EQ(Audio::recorded(),
              (std::vector<std::string>{"effect volume 0.001", "effect missing.wav", "effect broken.wav",
                                        "effect missing.wav", "effect broken.wav", "music a.wav",
                                        "effect a.wav", "effect a.wav", "effect a.wav", "stop effect",
                                        "stop effect", "pause effects", "resume effects", "stop effect",
                                        "stop effect", "stop music"}));
}
