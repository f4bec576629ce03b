#include "Figure.h"
#include "engine/system/Files.h"
#include "host/HostTable.h"
#include "services/KALOFirebaseManager.h"
#include "services/ReportNames.h"
#include "services/ResourceEventsManager.h"
#include "support/WholeGame.h"

#include <algorithm>
#include <chrono>
#include <sys/inotify.h>
#include <unistd.h>

namespace {

void book(int source) {
    ResourceEventsManager::getInstance()->addEvent(GemEvents::kSpend, "Source" + std::to_string(source), "0",
                                                   1);
}

double medianBooking(int sources) {
    for (int source = 0; source < sources; ++source)
        book(source);
    std::vector<double> seconds(500);
    for (double& time : seconds) {
        const auto start = std::chrono::steady_clock::now();
        book(0);
        time = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    }
    std::ranges::sort(seconds);
    return seconds[seconds.size() / 2];
}

// Each flush ends in a rename. Watching both of its halves keeps the system from merging equal events.
double flushesOfABooking() {
    const int watch = inotify_init1(IN_NONBLOCK);
    inotify_add_watch(watch, Files::writableFolder().c_str(), IN_MOVE);
    book(0);
    alignas(inotify_event) char events[4096];
    const auto length = read(watch, events, sizeof events);
    close(watch);
    int flushes = 0;
    for (const char* at = events; at < events + length;) {
        const auto& event = *reinterpret_cast<const inotify_event*>(at);
        flushes += (event.mask & IN_MOVED_TO) != 0;
        at += sizeof event + event.len;
    }
    return flushes;
}

double hostCallsOfAnEvent() {
    HostTable::record(true);
    KALOFirebaseManager::sharedManager()->sendAnalyticsEvent("gaeTap");
    return static_cast<double>(HostTable::recorded().size());
}

std::vector<Figure> servicesFigures() {
    const WholeGame game;
    const double withOne = medianBooking(1);
    return {
        {"A gem booking with 30 sources, against one", medianBooking(30) / withOne, 2},
        {"Flushes of the settings for a booking", flushesOfABooking(), 1},
        {"Calls of the host app for an analytics event", hostCallsOfAnEvent(), 4},
    };
}

const FigureArea area("services", servicesFigures);

} // namespace
