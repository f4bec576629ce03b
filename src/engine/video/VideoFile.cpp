#include "engine/video/VideoFile.h"

#include "engine/system/Files.h"
#include "engine/system/Log.h"

#include <dlfcn.h>

namespace {

int live = 0;

struct Module {
    decltype(&videoOpen) open = nullptr;
    decltype(&videoNextPicture) nextPicture = nullptr;
    decltype(&videoRewind) rewind = nullptr;
    decltype(&videoClose) close = nullptr;

    bool isWhole() const { return open && nextPicture && rewind && close; }
};

// Looks beside the program or library that holds the game, then wherever the system keeps an app's libraries.
void* openLibrary() {
    Dl_info own{};
    const std::string game = dladdr(&live, &own) && own.dli_fname ? own.dli_fname : "";
    const std::string beside = game.substr(0, game.rfind('/') + 1) + kDecoderModule;
    void* const library = dlopen(beside.c_str(), RTLD_LAZY);
    return library ? library : dlopen(kDecoderModule, RTLD_LAZY);
}

template <class Function> void find(void* library, const char* name, Function& function) {
    function = reinterpret_cast<Function>(dlsym(library, name));
}

Module loadModule() {
    Module found;
    if (void* const library = openLibrary()) {
        find(library, "videoOpen", found.open);
        find(library, "videoNextPicture", found.nextPicture);
        find(library, "videoRewind", found.rewind);
        find(library, "videoClose", found.close);
    }
    if (!found.isWhole())
        Log::line(std::string("No videos: can't load ") + kDecoderModule);
    return found;
}

// Stays loaded for the run.
const Module& decoder() {
    static const Module loaded = loadModule();
    return loaded;
}

} // namespace

std::unique_ptr<VideoFile> VideoFile::open(const std::string& path) {
    const std::string file = Files::find(path);
    if (!file.empty() && !decoder().isWhole())
        return nullptr;
    VideoFormat format{};
    DecodedVideo* const video = file.empty() ? nullptr : decoder().open(file.c_str(), &format);
    if (!video) {
        Log::once("Missing or broken video: " + path);
        return nullptr;
    }
    return std::unique_ptr<VideoFile>(new VideoFile(path, video, format));
}

int VideoFile::liveCount() {
    return live;
}

VideoFile::VideoFile(std::string name, DecodedVideo* opened, const VideoFormat& format)
    : path(std::move(name)), video(opened), shape(format) {
    ++live;
}

VideoFile::~VideoFile() {
    decoder().close(video);
    --live;
}

bool VideoFile::nextPicture(unsigned char* pixels, bool loops) {
    VideoStep step = decoder().nextPicture(video, pixels);
    if (step == kVideoEnd && loops)
        step = decoder().rewind(video) ? decoder().nextPicture(video, pixels) : kVideoBroken;
    if (step == kVideoBroken)
        Log::once("Broken video: " + path);
    return step == kVideoPicture;
}
