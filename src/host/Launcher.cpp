#include "host/Launcher.h"

#include "engine/draw/Renderer.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "engine/system/Log.h"
#include "engine/system/Settings.h"
#include "engine/tree/Application.h"
#include "engine/tree/Clock.h"
#include "engine/tree/Engine.h"
#include "engine/tree/Random.h"
#include "host/Front.h"
#include "host/HostTable.h"
#include "host/MineWords.h"
#include "host/Script.h"
#include "host/Window.h"
#include "host/ads/AdPicture.h"

#include <SDL.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <fcntl.h>
#include <filesystem>
#include <map>
#include <sys/file.h>
#include <thread>

namespace {

using Moment = std::chrono::steady_clock::time_point;
using Seconds = std::chrono::duration<double>;

// The gallery and a run that plays by itself start as a new player, unless they were given a folder.
struct DataFolder {
    explicit DataFolder(const Options& options) {
        std::string path = options.dataFolder;
        if (path.empty() && (options.playsByItself() || !options.gallery.empty())) {
            std::string name = std::filesystem::temp_directory_path() / "emberkeep-XXXXXX";
            if (mkdtemp(name.data()))
                path = temporary = name;
        } else if (path.empty()) {
            char* own = SDL_GetPrefPath("", "emberkeep");
            path = own ? own : "";
            SDL_free(own);
        }
        if (!path.empty())
            Files::setWritableFolder(path);
    }
    ~DataFolder() {
        std::error_code ignored;
        if (!temporary.empty())
            std::filesystem::remove_all(temporary, ignored);
    }

    // Two games on one folder would undo each other's purchases. The lock ends with the process.
    bool isInUse() const {
        const int folder = open(Files::writableFolder().c_str(), O_RDONLY | O_CLOEXEC);
        return flock(folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    }

    std::string temporary;
};

// What the phone's host app stores before it starts the game.
void storeDeviceTexts() {
    auto keep = [](const char* key, const std::string& text) {
        Settings::setText(key, Settings::getText(key, text));
    };
    std::string id;
    for (int i = 0; i < 32; ++i)
        id += "0123456789abcdef"[Random::below(16)];
    keep("deviceOsVersion", "13");
    keep("deviceName", "Linux");
    keep("deviceModel", "PC");
    keep("deviceUuid", id);
    keep("deviceUuidFv", id);
    keep("profileName", "");
}

// Without a sound card the sound system would log errors, and at any speed but 1 all sound is only noise.
void chooseSoundCard(const Options& options) {
    const bool mayHaveOne =
        std::filesystem::exists("/dev/snd") || std::getenv("PULSE_SERVER") || std::getenv("XDG_RUNTIME_DIR");
    if (!mayHaveOne || options.speed != 1)
        SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
}

class Player {
public:
    Player(const Options& options, Engine& engine, Window& window)
        : options(options), engine(engine), window(window), pictures(options.pictures.size()) {
        if (!options.script.empty())
            script = Script::read(options.script);
    }

    // False when a picture could not be written.
    bool play(const std::atomic<bool>& hasQuit) {
        bool isOpen = true;
        Moment last = std::chrono::steady_clock::now();
        while (isOpen && !hasQuit && !isOver()) {
            isOpen = window.passInput();
            for (const Script::Input& input : script.take(time))
                pass(input);

            double seconds = Engine::kNominalFrame;
            Moment now = std::chrono::steady_clock::now();
            if (!options.playsByItself())
                seconds = Seconds(now - last).count();
            last = now;
            time = options.playsByItself() ? ++frames / 60.0 : time + seconds;
            if (options.clock)
                Clock::fix(*options.clock + static_cast<std::int64_t>(time + 1e-6));
            followHostFile();
            Front::beforeFrame(seconds);
            engine.step(engine.frameTime(static_cast<float>(seconds)));
            Front::afterFrame();
            savePictures();
            if (window.isShown() && std::chrono::steady_clock::now() >= nextShown)
                show();
            wait(now);
        }
        // However an app ends, the phone puts it into the background first.
        if (!engine.isStopped())
            engine.enterBackground();
        return !hasLostPicture;
    }

private:
    bool isOver() const {
        if (options.until)
            return time + 1e-6 >= *options.until;
        // Without a script, pictures are all that was wanted.
        return !options.pictures.empty() && options.script.empty() && !isPictureLeft();
    }

    bool isPictureLeft() const {
        for (std::size_t i = 0; i < pictures.size(); ++i)
            if (pictures[i].size() < options.pictures[i].times.size())
                return true;
        return false;
    }

    std::filesystem::file_time_type hostFileTime() const {
        std::error_code ignored;
        return std::filesystem::last_write_time(options.hostFile, ignored);
    }

    // The host file may be edited during a run.
    void followHostFile() {
        if (const auto changed = hostFileTime(); std::exchange(hostFileRead, changed) != changed)
            HostTable::readFile(options.hostFile);
    }

    void pass(const Script::Input& input) {
        Vec2 place{input.place.x, options.size.height - input.place.y};
        switch (input.kind) {
        case Script::Kind::Down:
            Front::touchBegan(input.finger, fingers[input.finger] = place);
            break;
        case Script::Kind::Move:
            Front::touchMoved(input.finger, fingers[input.finger] = place);
            break;
        case Script::Kind::Up:
            Front::touchEnded(input.finger, fingers[input.finger]);
            break;
        case Script::Kind::Back:
            Front::back();
            break;
        case Script::Kind::Background:
            Front::setHidden(true);
            break;
        case Script::Kind::Foreground:
            Front::setHidden(false);
            break;
        case Script::Kind::Host:
            HostTable::callGame(0, input.words[0], input.words[1],
                                {input.words.begin() + 2, input.words.end()});
            break;
        case Script::Kind::Remote:
            HostTable::setRemote(input.words[0], input.words[1]);
            break;
        case Script::Kind::Open:
            MineWords::open(input.number);
            break;
        case Script::Kind::Buy:
            MineWords::buy(input.number);
            break;
        case Script::Kind::Level:
            MineWords::level(input.number);
            break;
        case Script::Kind::Wheel:
            MineWords::wheel(input.number);
            break;
        case Script::Kind::Walk:
            MineWords::walk();
            break;
        case Script::Kind::Quit:
            Device::quit();
            break;
        }
    }

    void draw() { renderer.draw(ads.over(engine.drawList()), options.size); }

    void savePictures() {
        bool isDrawn = false;
        for (std::size_t i = 0; i < pictures.size(); ++i) {
            const Options::Picture& wanted = options.pictures[i];
            std::vector<Bitmap>& taken = pictures[i];
            while (taken.size() < wanted.times.size() && wanted.times[taken.size()] <= time + 1e-6) {
                if (!std::exchange(isDrawn, true))
                    draw();
                taken.push_back(renderer.read());
                if (taken.size() == wanted.times.size() &&
                    !Texture::writePng(std::filesystem::absolute(wanted.path), sideBySide(taken))) {
                    Log::line("Can't write the picture " + wanted.path);
                    hasLostPicture = true;
                }
            }
        }
    }

    static Bitmap sideBySide(const std::vector<Bitmap>& parts) {
        Bitmap strip;
        strip.height = parts.front().height;
        std::size_t bytes = 0;
        for (const Bitmap& part : parts) {
            strip.width += part.width;
            bytes += part.pixels.size();
        }
        strip.pixels = Pixels(bytes);
        std::uint8_t* next = strip.pixels.data();
        for (int row = 0; row < strip.height; ++row)
            for (const Bitmap& part : parts)
                next =
                    std::copy_n(part.pixels.data() + std::size_t(row) * part.width * 4, part.width * 4, next);
        return strip;
    }

    void show() {
        draw();
        window.show(renderer);
        // At a higher speed, frames between two refreshes of the screen are not shown.
        if (options.speed != 1)
            nextShown = std::chrono::steady_clock::now() + std::chrono::milliseconds(16);
    }

    // Waits until the frame that began at `start` is over. Some movement is per frame, so at normal speed
    // there are never more than 60 frames a second.
    void wait(Moment start) {
        if (options.speed == 0)
            return;
        // Where `Window::show` waits for the screen's refresh, this wait ends early: otherwise half of the
        // refreshes would be missed.
        double length = engine.frameInterval() / options.speed * (window.keepsTime() ? 0.9 : 1);
        due = std::max(due + std::chrono::duration_cast<Moment::duration>(Seconds(length)), start);
        std::this_thread::sleep_until(due);
    }

    const Options& options;
    Engine& engine;
    Window& window;
    Renderer renderer;
    AdPicture ads;
    Script script;
    std::vector<std::vector<Bitmap>> pictures; // taken so far, for each of `options.pictures`
    std::map<int, Vec2> fingers;
    double time = 0;
    long frames = 0;
    bool hasLostPicture = false;
    std::filesystem::file_time_type hostFileRead = hostFileTime();
    Moment nextShown, due;
};

} // namespace

int play(Application& application, const Options& options) {
    if (!options.assetFolder.empty())
        Files::setAssetFolder(options.assetFolder);
    DataFolder data(options);
    if (data.isInUse()) {
        Log::line("Another game is running on " + Files::writableFolder());
        return 1;
    }
    if (options.seed)
        Random::seed(*options.seed);
    if (options.clock)
        Clock::fix(*options.clock);
    HostTable::install();
    HostTable::trace(options.trace);
    PhysicsWorld::hideGreeting();
    PhysicsWorld::forceDebugDrawing(options.outlines);
    if (!options.hostFile.empty())
        HostTable::readFile(options.hostFile);
    storeDeviceTexts();
    chooseSoundCard(options);

    std::unique_ptr<Window> window =
        Window::open("Ember Keep", options.size, application.contextAttributes());
    if (!window)
        return 1;

    static std::atomic<bool> hasQuit = false;
    Device::Host device;
    device.language = [language = options.language] { return language; };
    device.quit = [] { hasQuit = true; };
    device.keepScreenOn = [](bool on) { on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); };
    if (!options.playsByItself())
        device.openUrl = [](const std::string& url) { SDL_OpenURL(url.c_str()); };
    Device::setHost(device);

    Engine& engine = Engine::shared();
    engine.setFrameSize(options.size);
    if (options.safeArea)
        engine.setSafeArea(*options.safeArea);
    if (!engine.launch(application)) {
        Log::line("The game can't start.");
        return 1;
    }
    if (!window->isShown() && !options.playsByItself() && !hasQuit)
        Log::line("There is no display: the game runs unseen until Ctrl-C. ./run --help tells how to get "
                  "pictures.");
    return Player(options, engine, *window).play(hasQuit) ? 0 : 1;
}
