#include "engine/Application.h"
#include "engine/Audio.h"
#include "host/Launcher.h"
#include "host/Options.h"
#include "host/Sample.h"

#include <cstdio>
#include <cstdlib>

// Missing until the game has a main scene: then there is only the sample.
[[gnu::weak]] Application* createApplication();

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
    bool showsSample = options.sample || !createApplication;
    int status = play(showsSample ? *createSampleApplication() : *createApplication(), options);
    Audio::end();
    // Without tidying up: a worker may still run and use what would be destroyed.
    std::fflush(nullptr);
    std::_Exit(status);
}
