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

struct Track {
    std::string path; // empty: there is no music
    bool loops = true;
    double position = 0; // where it starts or goes on
};

struct Effect {
    int id = 0;
    Mix_Chunk* sound = nullptr;
    float pan = 0, gain = 1;
    bool loops = false;
};

struct State {
    std::mutex lock;
    bool isOpen = false;
    bool mayOpen = true; // false while the app sleeps, and after a failure
    Track track;
    Mix_Music* music = nullptr;                          // null also while the track waits for `resumeMusic`
    std::unordered_map<std::string, Mix_Chunk*> effects; // by absolute path; null: broken
    std::array<Effect, kChannels> channels;              // what was played there last
    std::vector<Effect> waiting;                         // for `resumeAllEffects`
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

// All helpers below must be called with the lock held.

// Always in this format, whatever the card has: loaded effects outlast the device and must fit the next one.
bool openDevice() {
    return Mix_OpenAudioDevice(44100, AUDIO_S16SYS, 2, 1024, nullptr, 0) == 0;
}

bool open(State& audio) {
    // The sound library keeps data for each thread that uses it, and the thread has to free that data.
    struct Leaver {
        ~Leaver() { SDL_TLSCleanup(); }
    };
    static thread_local Leaver atThreadEnd;
    static_cast<void>(atThreadEnd);

    if (audio.isOpen || !audio.mayOpen)
        return audio.isOpen;
    audio.isOpen = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && openDevice();
    if (!audio.isOpen) {
        // Without a sound card everything is played unheard.
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
        audio.isOpen = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && openDevice();
        SDL_SetHint(SDL_HINT_AUDIODRIVER, nullptr); // there may be a card the next time
    }
    audio.mayOpen = audio.isOpen;
    if (!audio.isOpen) {
        Log::line(std::string("No sound: ") + Mix_GetError());
        return false;
    }
    Mix_AllocateChannels(kChannels);
    Mix_VolumeMusic(toMixer(audio.musicVolume));
    return true;
}

Mix_Chunk* load(State& audio, const std::string& path) {
    std::string file = Files::find(path);
    if (!file.empty()) {
        if (!open(audio))
            return nullptr;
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

bool play(State& audio, const Effect& effect) {
    const int channel = Mix_PlayChannel(-1, effect.sound, effect.loops ? -1 : 0);
    if (channel < 0) // 32 sounds at once are more than anybody can tell apart
        return false;
    audio.channels[channel] = effect;
    Mix_Volume(channel, toMixer(audio.effectVolume * effect.gain));
    auto side = [](float share) { return static_cast<Uint8>(std::clamp(share, 0.0f, 1.0f) * 255); };
    Mix_SetPanning(channel, side(1 - effect.pan), side(1 + effect.pan));
    return true;
}

void startMusic(State& audio) {
    const std::string file = Files::find(audio.track.path);
    if (!file.empty()) {
        if (!open(audio))
            return;
        audio.music = Mix_LoadMUS(file.c_str());
    }
    if (audio.music) {
        Mix_FadeInMusicPos(audio.music, audio.track.loops ? -1 : 1, 0, audio.track.position);
    } else {
        Log::once("Missing or broken music: " + audio.track.path);
        audio.track = {};
    }
}

void freeMusic(State& audio) {
    if (!audio.music)
        return;
    Mix_HaltMusic();
    Mix_FreeMusic(audio.music);
    audio.music = nullptr;
}

void closeDevice(State& audio) {
    freeMusic(audio);
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    audio.channels = {};
    audio.isOpen = false;
}

} // namespace

namespace Audio {

void playMusic(const std::string& path, bool loop) {
    State& audio = state();
    std::lock_guard guard(audio.lock);
    audio.note("music " + path);
    freeMusic(audio);
    audio.track = {path, loop};
    startMusic(audio);
}

void stopMusic() {
    std::lock_guard guard(state().lock);
    state().note("stop music");
    freeMusic(state());
    state().track = {};
}

void pauseMusic() {
    std::lock_guard guard(state().lock);
    state().note("pause music");
    if (state().music)
        Mix_PauseMusic();
}

void resumeMusic() {
    State& audio = state();
    std::lock_guard guard(audio.lock);
    audio.note("resume music");
    if (audio.music)
        Mix_ResumeMusic();
    else if (!audio.track.path.empty())
        startMusic(audio);
}

int playEffect(const std::string& path, bool loop, float /*pitch*/, float pan, float gain) {
    State& audio = state();
    std::lock_guard guard(audio.lock);
    audio.note("effect " + path);
    Mix_Chunk* sound = load(audio, path);
    return sound && play(audio, {++audio.lastId, sound, pan, gain, loop}) ? audio.lastId : 0;
}

void stopEffect(int id) {
    std::lock_guard guard(state().lock);
    state().note("stop effect");
    std::erase_if(state().waiting, [id](const Effect& effect) { return effect.id == id; });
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
    State& audio = state();
    std::lock_guard guard(audio.lock);
    audio.note("resume effects");
    if (audio.isOpen)
        Mix_Resume(-1);
    if (!audio.waiting.empty() && open(audio))
        for (const Effect& effect : std::exchange(audio.waiting, {}))
            play(audio, effect);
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

void sleep() {
    State& audio = state();
    std::lock_guard guard(audio.lock);
    audio.mayOpen = false;
    if (!audio.isOpen)
        return;
    if (audio.music) {
        audio.track.position = Mix_GetMusicPosition(audio.music);
        if (!Mix_PlayingMusic()) // the music has ended; paused music counts as playing
            audio.track = {};
    }
    for (int i = 0; i < kChannels; ++i)
        if (audio.channels[i].loops && Mix_Playing(i))
            audio.waiting.push_back(audio.channels[i]);
    closeDevice(audio);
}

void wake() {
    std::lock_guard guard(state().lock);
    state().mayOpen = true;
}

void end() {
    State& audio = state();
    std::lock_guard guard(audio.lock);
    for (auto& [file, effect] : audio.effects)
        Mix_FreeChunk(effect);
    audio.effects.clear();
    audio.waiting.clear();
    if (audio.isOpen)
        closeDevice(audio);
    audio.track = {};
    audio.mayOpen = true;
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
