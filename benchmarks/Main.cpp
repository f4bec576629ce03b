// bench [AREA...]: measures what the game costs, prints each figure beside its bound, and fails when a figure
// exceeds its bound.

#include "Figure.h"
#include "engine/physics/PhysicsWorld.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <string>
#include <sys/wait.h>
#include <unistd.h>

namespace {

using Measure = std::vector<Figure> (*)();

// The map is built at the first call. The FigureArea objects of other files register themselves
// before main, in no fixed order between files, so a plain global map might not exist yet when
// they need it.
std::map<std::string, Measure>& areas() {
    static std::map<std::string, Measure> all;
    return all;
}

// A figure equal to its bound holds. One that is not a number fails, as its comparison is false.
// The loop goes on after a failure, so the whole area gets printed.
bool print(const std::vector<Figure>& figures) {
    bool isGood = true;
    for (const auto& [what, measured, most] : figures) {
        const bool holds = measured <= most;
        isGood = isGood && holds;
        std::printf("  %-72s %8.3f %8.2f%s\n", what, measured, most, holds ? "" : "  TOO MUCH");
    }
    return isGood;
}

// A process of its own keeps the settings, caches and singletons that one area changes in memory
// away from the next, and a crash ends only that area.
bool holdsInOwnProcess(Measure measure) {
    // Text still in the buffers would be copied into the child and printed twice.
    std::fflush(nullptr);
    const pid_t child = fork();
    if (child == 0) {
        const bool isGood = print(measure());
        // _Exit does not flush the streams, so the child's figures would be lost without this.
        std::fflush(nullptr);
        std::_Exit(isGood ? 0 : 1);
    }
    int status = 0;
    // The status is 0 only after a normal exit with code 0, so a figure above its bound, a crash
    // and a failed fork all give false.
    return child > 0 && waitpid(child, &status, 0) == child && status == 0;
}

} // namespace

// Names must differ between areas, as a second registration under the same name replaces the
// first.
FigureArea::FigureArea(const char* name, Measure measure) {
    areas()[name] = measure;
}

int main(int count, char** arguments) {
    const std::vector<std::string> wanted(arguments + 1, arguments + count);
    // Names are checked before anything is measured. Code 2 tells an unknown name from code 1,
    // which stands for a failed area.
    for (const std::string& name : wanted)
        if (!areas().contains(name)) {
            std::fprintf(stderr, "There is no area %s\n", name.c_str());
            return 2;
        }
    bool isGood = true;
    PhysicsWorld::hideGreeting();
    std::printf("  %-72s %8s %8s\n", "", "figure", "at most");
    // Areas run in the order of their names, whatever the order of the arguments, and a name given
    // twice runs once.
    for (const auto& [name, measure] : areas()) {
        if (!wanted.empty() && std::ranges::count(wanted, name) == 0)
            continue;
        std::printf("%s\n", name.c_str());
        if (!holdsInOwnProcess(measure)) {
            std::printf("  FAILED\n");
            isGood = false;
        }
    }
    return isGood ? 0 : 1;
}
