#pragma once

#include "engine/tree/Node.h"

#include <functional>
#include <memory>
#include <string>
#include <utility>

// The ads as a whole, and what their managers share. The way of a reward:
//
//     button -> ConditionalAdsManager -> VideoAdsManager -> AdSlot -> Java
//     panel  <- ConditionalAdsManager <- VideoAdsManager <- AdMobController <- AdCallbacks.cpp
//
// Main thread.
namespace Ads {

// At launch: puts every manager back, and lets the kit and the services reach them. Starts nothing.
void install();
// For the gallery and tests: both waterfalls ask for their first ad now, without consent and waits.
void startAtOnce();

// One ad at a time: true from the request that starts one until its close, and meanwhile no other starts. A
// network's ad takes a moment to cover the game, and may never come; after three seconds of the game's own
// time, which stands still under it, nobody waits for it any more.
bool isUnderWay();

// How the reports know an interstitial that pays nothing.
struct Occasion {
    const char* source = nullptr;      // none: that of the last one
    const char* eventBefore = nullptr; // analytics events around the show
    std::string event = "gaeInterstitial_Show";
};
// When none is ready, or another ad is under way, nothing is shown and nothing reported.
void showInterstitial(const Occasion& occasion = {});

// -- for the managers

// The unit of a code that has none.
inline constexpr char kNoUnit[] = "0";

// The steps of an ad that the report server counts.
enum class Stage { RequestSent, LoadComplete, LoadFailed, Shown, ShowComplete };

// A network has been told to show an ad; that ad has closed, or can't be shown.
void noteShow();
void noteEnd();
// Returns whoever is to be paid, and forgets him. Null for a panel that has been closed, though it lives
// until the frame ends.
template <class Delegate> std::shared_ptr<Delegate> takeAsker(Weak<Delegate>& asker) {
    const auto alive = std::exchange(asker, nullptr).lock();
    const auto* const node = dynamic_cast<const Node*>(alive.get());
    return node && !node->isRunning() ? nullptr : alive;
}

void reportVideo(Stage stage, const std::string& source);
void reportInterstitial(Stage stage, const std::string& source);
// An analytics event with the player's level and the seconds of this session.
void sendEventWithLevel(const std::string& name, int value = 1);
// Adds 1 to a stored number.
void count(const char* key);
// A closed ad raises the conversion value, while attribution is switched on.
void countImpression();
// Waits in the HUD's time. Any number of calls may wait side by side.
void after(float seconds, std::function<void()> work);

} // namespace Ads
