#include "app/MainApplication.h"
#include "engine/system/Audio.h"
#include "host/Launcher.h"
#include "host/Options.h"
#include "host/Sample.h"
#include "host/gallery/Gallery.h"

#include <cstdio>
#include <cstdlib>

static Application& createGame(const Options& options) {
    Application& game = *createApplication();
    // Unless frames keep real time, a worker would end the start-up at a different frame in each run.
    if (options.playsByItself() && options.speed != 1)
        MainApplication::shared()->startWorker = [](const std::function<void()>& work) { work(); };
    return game;
}

int main(int count, char** arguments) {
    Options options;
    std::string problem = readOptions({arguments + 1, arguments + count}, options);
    if (!problem.empty()) {
        std::fprintf(stderr, "%s\n", problem.c_str());
        return 2;
    }
    if (options.help) {
        std::fputs(Options::helpText().c_str(), stdout);
        return 0;
    }
    const int status = !options.gallery.empty()
                           ? Gallery::play(options)
                           : play(options.sample ? *createSampleApplication() : createGame(options), options);
    Audio::end();
    // Ends without tidying up: a worker may still run and use what would be destroyed.
    std::fflush(nullptr);
    std::_Exit(status);
}
