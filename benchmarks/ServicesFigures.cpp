/*
 * Measures what reporting costs: the time of a gem booking with one source and with thirty, the
 * settings flushes of a booking, and the host calls of an analytics event. The bookings go to the
 * one shared manager, so sources booked by an earlier measurement are still there for a later one.
 * For this reason servicesFigures takes the time with one source first.
 */
#include "Figure.h"
#include "Flushes.h"
#include "host/HostTable.h"
#include "services/KALOFirebaseManager.h"
#include "services/ReportNames.h"
#include "services/ResourceEventsManager.h"
#include "support/WholeGame.h"

#include <algorithm>
#include <chrono>

namespace {

void book(int source) {
    ResourceEventsManager::getInstance()->addEvent(GemEvents::kSpend, "Source" + std::to_string(source), "0",
                                                   1);
}

// Books each source once so that the manager knows them, then times 500 bookings of source 0. The
// median keeps a few delayed bookings from changing the result.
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

double flushesOfABooking() {
    return flushes([] { book(0); });
}

double hostCallsOfAnEvent() {
    HostTable::record(true);
    KALOFirebaseManager::sharedManager()->sendAnalyticsEvent("gaeTap");
    return static_cast<double>(HostTable::recorded().size());
}

std::vector<Figure> servicesFigures() {
    const WholeGame game;
    // Stands in a statement of its own because the operands of a division have no fixed order, and
    // the thirty sources must not be booked before this.
    const double withOne = medianBooking(1);
    return {
        {"A gem booking with 30 sources, against one", medianBooking(30) / withOne, 2},
        {"Flushes of the settings for a booking", flushesOfABooking(), 1},
        {"Calls of the host app for an analytics event", hostCallsOfAnEvent(), 4},
    };
}

const FigureArea area("services", servicesFigures);

} // namespace
