#pragma once

#include <string>
#include <vector>

// One track of music and up to 32 effects at once. A missing file is silence, with one log line. Music and
// volumes may be set from any thread.
namespace Audio {

void playMusic(const std::string& path, bool loop = true);
void stopMusic();
void pauseMusic();
void resumeMusic();

// Returns the id of the running effect, 0 when there is none. `pitch` is ignored: sounds play as they are.
int playEffect(const std::string& path, bool loop = false, float pitch = 1, float pan = 0, float gain = 1);
void stopEffect(int id);
void pauseAllEffects();
void resumeAllEffects();
void preload(const std::vector<std::string>& paths);

// `volume` is 0 to 1, and holds for running and later sounds.
void setMusicVolume(float volume);
void setEffectVolume(float volume);

// For a game in the background: closes the sound card, which would keep a phone awake even while all is
// paused. No call opens the card before `wake`. After `wake`, `resumeMusic` continues the music where it was,
// and `resumeAllEffects` begins endless effects anew.
void sleep();
void wake();

// Ends all sound and releases the sound card.
void end();

// What was played, for tests: "music <path>", "effect <path>", "stop music" and so on, while recording is on.
void record(bool on);
std::vector<std::string> recorded();
// How many endless effects are running.
int loopingEffectCount();

} // namespace Audio
