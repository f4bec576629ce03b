#include "engine/system/Audio.h"

#include "engine/system/Files.h"
#include "engine/system/Log.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <mutex>
#include <sstream>
#include <unordered_map>
#include <utility>

namespace {

constexpr int kChannels = 32;

struct Channel {
    int id = 0; // of the effect that was played here last
    float gain = 1;
    bool loops = false;
};

struct State {
    std::mutex lock;
    bool isOpen = false;
    bool hasFailed = false;
    Mix_Music* music = nullptr;
    bool hasHadMusic = false;
    bool isMusicPaused = false;
    std::unordered_map<std::string, Mix_Chunk*> effects; // by absolute path; null: broken
    std::array<Channel, kChannels> channels;
    int lastId = 0;
    float musicVolume = 1;
    float effectVolume = 1;
    bool recording = false;
    std::vector<std::string> record;

    void note(const std::string& call, float value) {
        note((std::ostringstream() << call << ' ' << value).str());
    }
    void note(const std::string& call) {
        if (recording)
            record.push_back(call);
    }
};

State& state() {
    static auto& shared = *new State;
    return shared;
}

int toMixer(float volume) {
    return static_cast<int>(std::lround(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME));
}

// All helpers below run with the lock held.

bool openDevice() {
    return Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0;
}

bool open(State& audio) {
    // The library keeps something for each thread that uses it and leaves it to the thread to clean up.
    struct Leaver {
        ~Leaver() { SDL_TLSCleanup(); }
    };
    static thread_local Leaver atThreadEnd;
    static_cast<void>(atThreadEnd);

    if (audio.isOpen || audio.hasFailed)
        return audio.isOpen;
    audio.isOpen = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && openDevice();
    if (!audio.isOpen) {
        // Without a sound card everything goes on, unheard.
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
        audio.isOpen = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && openDevice();
    }
    audio.hasFailed = !audio.isOpen;
    if (audio.hasFailed) {
        Log::line(std::string("No sound: ") + Mix_GetError());
        return false;
    }
    Mix_AllocateChannels(kChannels);
    Mix_VolumeMusic(toMixer(audio.musicVolume));
    return true;
}

Mix_Chunk* load(State& audio, const std::string& path) {
    std::string file = Files::find(path);
    if (!file.empty() && open(audio)) {
        auto [effect, isNew] = audio.effects.try_emplace(file, nullptr);
        if (isNew) {
            // Read here, as the mixer never closes the handle of a broken file.
            auto bytes = Files::readBytes(file);
            SDL_RWops* source = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
            effect->second = source ? Mix_LoadWAV_RW(source, 0) : nullptr;
            if (source)
                SDL_RWclose(source);
        }
        if (effect->second)
            return effect->second;
    }
    Log::once("Missing or broken sound: " + path);
    return nullptr;
}

// The channel on which this effect still runs, or -1.
int channelOf(const State& audio, int id) {
    for (int i = 0; id != 0 && audio.isOpen && i < kChannels; ++i)
        if (audio.channels[i].id == id)
            return Mix_Playing(i) ? i : -1;
    return -1;
}

void endMusic(State& audio) {
    if (!audio.music)
        return;
    Mix_HaltMusic();
    Mix_FreeMusic(audio.music);
    audio.music = nullptr;
}

} // namespace

namespace Audio {

void playMusic(const std::string& path, bool loop) {
    State& audio = state();
    std::lock_guard guard(audio.lock);
    audio.note("music " + path);
    endMusic(audio);
    std::string file = Files::find(path);
    if (!file.empty() && open(audio))
        audio.music = Mix_LoadMUS(file.c_str());
    if (!audio.music)
        return Log::once("Missing or broken music: " + path);
    Mix_PlayMusic(audio.music, loop ? -1 : 1);
    // A worker starts the first track, perhaps when the app has just gone to the background.
    if (!std::exchange(audio.hasHadMusic, true) && audio.isMusicPaused)
        Mix_PauseMusic();
}

void stopMusic() {
    std::lock_guard guard(state().lock);
    state().note("stop music");
    endMusic(state());
}

void pauseMusic() {
    std::lock_guard guard(state().lock);
    state().note("pause music");
    state().isMusicPaused = true;
    if (state().music)
        Mix_PauseMusic();
}

void resumeMusic() {
    std::lock_guard guard(state().lock);
    state().note("resume music");
    state().isMusicPaused = false;
    if (state().music)
        Mix_ResumeMusic();
}

int playEffect(const std::string& path, bool loop, float /*pitch*/, float pan, float gain) {
    State& audio = state();
    std::lock_guard guard(audio.lock);
    audio.note("effect " + path);
    Mix_Chunk* effect = load(audio, path);
    int channel = effect ? Mix_PlayChannel(-1, effect, loop ? -1 : 0) : -1;
    if (channel < 0) // 32 at once are more than anybody can tell apart
        return 0;
    audio.channels[channel] = {++audio.lastId, gain, loop};
    Mix_Volume(channel, toMixer(audio.effectVolume * gain));
    auto side = [](float share) { return static_cast<Uint8>(std::clamp(share, 0.0f, 1.0f) * 255); };
    Mix_SetPanning(channel, side(1 - pan), side(1 + pan));
    return audio.lastId;
}

void stopEffect(int id) {
    std::lock_guard guard(state().lock);
    state().note("stop effect");
    if (int channel = channelOf(state(), id); channel >= 0)
        Mix_HaltChannel(channel);
}

void pauseAllEffects() {
    std::lock_guard guard(state().lock);
    state().note("pause effects");
    if (state().isOpen)
        Mix_Pause(-1);
}

void resumeAllEffects() {
    std::lock_guard guard(state().lock);
    state().note("resume effects");
    if (state().isOpen)
        Mix_Resume(-1);
}

void preload(const std::vector<std::string>& paths) {
    std::lock_guard guard(state().lock);
    for (const std::string& path : paths)
        load(state(), path);
}

void setMusicVolume(float volume) {
    std::lock_guard guard(state().lock);
    state().note("music volume", volume);
    state().musicVolume = volume;
    if (state().isOpen)
        Mix_VolumeMusic(toMixer(volume));
}

void setEffectVolume(float volume) {
    State& audio = state();
    std::lock_guard guard(audio.lock);
    audio.note("effect volume", volume);
    audio.effectVolume = volume;
    for (int i = 0; audio.isOpen && i < kChannels; ++i)
        Mix_Volume(i, toMixer(volume * audio.channels[i].gain));
}

void end() {
    State& audio = state();
    std::lock_guard guard(audio.lock);
    if (!audio.isOpen)
        return;
    endMusic(audio);
    Mix_HaltChannel(-1);
    for (auto& [file, effect] : audio.effects)
        Mix_FreeChunk(effect);
    audio.effects.clear();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    audio.isOpen = false;
}

void record(bool on) {
    std::lock_guard guard(state().lock);
    state().recording = on;
    state().record.clear();
}

std::vector<std::string> recorded() {
    std::lock_guard guard(state().lock);
    return state().record;
}

int loopingEffectCount() {
    std::lock_guard guard(state().lock);
    int count = 0;
    for (int channel = 0; state().isOpen && channel < kChannels; ++channel)
        count += state().channels[channel].loops && Mix_Playing(channel);
    return count;
}

} // namespace Audio
