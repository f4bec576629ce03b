#include "host/ads/HostAds.h"

#include "host/HostTable.h"
#include "host/ads/AdClasses.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <mutex>
#include <set>
#include <utility>

using AdClasses::Slot;
using HostBridge::Argument;
using HostBridge::Arguments;
using Word = AdLines::Word;

namespace {

constexpr double kTolerance = 1e-6; // more than the rounding error of summed frame times

// A slot, and the ad unit if the slot keeps an ad for each unit.
using Place = std::pair<const Slot*, std::string>;

struct Waiting {
    enum class Cause { Load, Show, Page };

    AdLines::Report report; // its seconds count down
    Place place;
    Cause cause;
};

struct Show {
    const Slot* slot;
    AdLines::Line line;
    bool isCompleted = false;
};

struct Networks {
    AdLines lines;
    std::set<Place> loaded;
    std::vector<Waiting> waiting;
    std::deque<Show> called; // asked for, but not yet on the screen
    std::optional<Show> page;
    // The store or game that has been asked for, and the one that is shown, above any ad.
    std::optional<HostAds::Page> calledApp, otherApp;
    bool isBannerShown = false;

    void wait(const AdLines::Line& line, const Place& place, Waiting::Cause cause) {
        for (const AdLines::Report& report : line)
            waiting.push_back({report, place, cause});
    }

    void show(const Place& place);
    void report(const Waiting& due);
    void endPage();
};

class Locked {
public:
    Networks* operator->() const { return &networks; }
    Networks& operator*() const { return networks; }

private:
    static inline std::mutex lock;
    static inline Networks& networks = *new Networks;
    std::lock_guard<std::mutex> guard{lock};
};

void tell(const Slot& slot, const AdClasses::Callback& callback) {
    if (callback.name)
        HostTable::callGame(0, slot.type, callback.name, callback.arguments);
}

Place placeOf(const Slot& slot, const Arguments& arguments) {
    const bool namesUnit = std::string_view(slot.isLoaded.descriptor).starts_with("(S)");
    return {&slot, namesUnit ? std::get<std::string>(arguments.at(0)) : ""};
}

void Networks::show(const Place& place) {
    const Slot& slot = *place.first;
    if (slot.kind == Slot::Kind::Banner) {
        isBannerShown = loaded.contains(place);
        return tell(slot, {isBannerShown ? "onBannerAdShow" : nullptr});
    }
    if (loaded.erase(place) == 0)
        return tell(slot, slot.failedToShow);
    const AdLines::Line line =
        lines.next(slot.type, slot.kind == Slot::Kind::Video ? "video" : "interstitial");
    if (!line.empty() && line.front().word == Word::Failed)
        wait(line, place, Waiting::Cause::Show);
    else
        called.push_back({&slot, line});
}

void Networks::report(const Waiting& due) {
    const Slot& slot = *due.place.first;
    const bool isOfPage = due.cause == Waiting::Cause::Page && page;
    switch (due.report.word) {
    case Word::Loaded:
        loaded.insert(due.place);
        return tell(slot, slot.loaded);
    case Word::Failed:
        return tell(slot, due.cause == Waiting::Cause::Load ? slot.failedToLoad : slot.failedToShow);
    case Word::Completed:
        if (isOfPage)
            page->isCompleted = true;
        return tell(slot, slot.completed);
    case Word::Closed:
        if (isOfPage)
            endPage();
        return tell(slot, slot.closed);
    default:
        return;
    }
}

// Late reports of the closed ad must not affect the next ad's page.
void Networks::endPage() {
    page.reset();
    for (Waiting& late : waiting)
        if (late.cause == Waiting::Cause::Page)
            late.cause = Waiting::Cause::Show;
}

void addMethod(const Slot& slot, const AdClasses::Method& method,
               Argument (*answer)(Networks&, const Place&)) {
    if (method.name)
        HostTable::add(slot.type, method.name, method.descriptor,
                       [&slot, answer](const Arguments& arguments) {
                           return answer(*Locked(), placeOf(slot, arguments));
                       });
}

void addSlot(const Slot& slot) {
    addMethod(slot, slot.load, [](Networks& networks, const Place& place) {
        networks.wait(networks.lines.next(place.first->type, "load"), place, Waiting::Cause::Load);
        return Argument();
    });
    addMethod(slot, slot.isLoaded, [](Networks& networks, const Place& place) {
        return Argument(networks.loaded.contains(place));
    });
    addMethod(slot, slot.show, [](Networks& networks, const Place& place) {
        networks.show(place);
        return Argument();
    });
    if (slot.kind == Slot::Kind::Banner)
        addMethod(slot, {"removeBannerAd"}, [](Networks& networks, const Place& place) {
            if (std::exchange(networks.isBannerShown, false))
                tell(*place.first, {"onBannerAdRemove"});
            return Argument();
        });
}

Argument askForConsent(const Arguments&) {
    const AdLines::Line line = Locked()->lines.next(AdClasses::kConsent, "consent");
    for (const auto& [word, seconds] : line)
        HostTable::callGame(seconds, AdClasses::kConsent, "onConsentResult", {word == Word::Given});
    return {};
}

// The game calls `method` with the package of another game and, for the store, a referrer.
void addOtherApp(const char* method, const char* descriptor, const char* heading) {
    HostTable::add("ApplicationManager", method, descriptor, [heading](const Arguments& arguments) {
        const auto text = [&](std::size_t i) {
            return i < arguments.size() ? std::get<std::string>(arguments[i]) : "";
        };
        Locked()->calledApp = {heading, text(0), text(1)};
        return Argument();
    });
}

} // namespace

void HostAds::install() {
    HostTable::add("ApplicationManager", "isGameInstalledWithPackageName", "(S)Z");
    addOtherApp("startInstalledGameWithPackageName", "(S)V", "Other game");
    addOtherApp("startGameFromPlayStoreWithPackageName", "(SS)V", "Store");
    for (const auto& [type, method] : AdClasses::quietMethods())
        HostTable::add(type, method.name, method.descriptor);
    for (const Slot& slot : AdClasses::slots())
        addSlot(slot);
    HostTable::add(AdClasses::kConsent, "getConsentNative", "()V", askForConsent);
}

void HostAds::reset() {
    *Locked() = {};
}

void HostAds::setLines(const std::string& key, std::vector<AdLines::Line> lines) {
    Locked()->lines.set(key, std::move(lines));
}

void HostAds::advance(double seconds) {
    const Locked networks;
    std::vector<Waiting>& waiting = networks->waiting;
    for (Waiting& entry : waiting)
        entry.report.seconds -= seconds;
    std::ranges::stable_sort(waiting, {}, [](const Waiting& entry) { return entry.report.seconds; });
    while (!waiting.empty() && waiting.front().report.seconds <= kTolerance) {
        const Waiting due = waiting.front();
        waiting.erase(waiting.begin());
        networks->report(due);
    }
}

void HostAds::raisePage() {
    const Locked networks;
    if (networks->calledApp)
        networks->otherApp = std::exchange(networks->calledApp, {});
    if (networks->page || networks->called.empty())
        return;
    networks->page = networks->called.front();
    networks->called.pop_front();
    networks->wait(networks->page->line, {networks->page->slot, ""}, Waiting::Cause::Page);
}

std::optional<HostAds::Page> HostAds::page() {
    const Locked networks;
    if (networks->otherApp || !networks->page)
        return networks->otherApp;
    const Slot& slot = *networks->page->slot;
    const bool isVideo = slot.kind == Slot::Kind::Video;
    Page page{"Test ad", isVideo ? "Rewarded video" : "Interstitial", AdClasses::shortName(slot.type),
              isVideo, networks->page->isCompleted};
    const auto end = std::ranges::find_if(networks->waiting, [](const Waiting& entry) {
        return entry.cause == Waiting::Cause::Page && entry.report.word == Word::Closed;
    });
    if (end != networks->waiting.end())
        page.secondsLeft = static_cast<int>(std::ceil(std::min(end->report.seconds, 1e6) - kTolerance));
    return page;
}

void HostAds::closePage() {
    const Locked networks;
    if (std::exchange(networks->otherApp, {}) || !networks->page)
        return;
    std::erase_if(networks->waiting,
                  [](const Waiting& entry) { return entry.cause == Waiting::Cause::Page; });
    tell(*networks->page->slot, networks->page->slot->closed);
    networks->endPage();
}

bool HostAds::isBannerShown() {
    return Locked()->isBannerShown;
}
