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

// At launch: resets every manager, and lets the panel kit and the services reach them. Starts nothing.
void install();
// For the gallery and tests: the waterfalls of videos and of interstitials ask for their first ad now,
// without consent and without a delay.
void startAtOnce();

// True from the request that starts an ad until the ad closes; no other ad starts in that time. A network's
// ad may never come: after three seconds of play the game stops waiting for it.
//
// Meanwhile the player still sees the game, for up to some two seconds. A window that closes then is not paid
// for its video, so only its cross closes it: its other ways out do nothing.
bool isUnderWay();
// To be called when the game comes back to the front. The three seconds begin anew, as a network may report
// only a while later that its ad has closed.
void noteReturn();

// Names under which an interstitial that pays nothing is reported.
struct Occasion {
    const char* source = nullptr;      // null: the previous interstitial's source
    const char* eventBefore = nullptr; // analytics event before the show; null: none
    std::string event = "gaeInterstitial_Show";
};
// When no interstitial is ready, or another ad is under way, nothing is shown and nothing reported.
void showInterstitial(const Occasion& occasion = {});

// -- for the managers

// Means that there is no ad unit.
inline constexpr char kNoUnit[] = "0";

// The steps of an ad that the report server counts.
enum class Stage { RequestSent, LoadComplete, LoadFailed, Shown, ShowComplete };

// To be called when a network has been told to show an ad.
void noteShow();
// To be called when the ad that a network was told to show has closed, or can't be shown.
void noteEnd();
// Returns whoever is to be paid, and clears `asker`. Null for a panel that has been closed, even if it has
// not been destroyed yet.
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
// To be called when an ad has closed: raises the conversion value, if attribution is switched on.
void countImpression();
// Calls `work` after `seconds` of the HUD's time. Any number of calls can be pending.
void after(float seconds, std::function<void()> work);

} // namespace Ads
