#include "engine/tree/Input.h"

#include "engine/tree/Engine.h"
#include "engine/tree/EngineState.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

using Listeners = std::vector<std::shared_ptr<NodeListener>>;

constexpr double kRunSeconds = 0.4; // from one tap to the next
constexpr float kRunReach = 0.1f;   // in widths of the window
constexpr double kRestSeconds = 0.7;
// How far a finger may roll in a tap, in widths of the window. It is more in a run that the game has ended,
// where taps are ignored but drags are not.
constexpr float kTapRoll = 0.02f, kTapRollAfterRun = 0.04f;

bool isNear(Vec2 a, Vec2 b, float reach) {
    return std::hypot(a.x - b.x, a.y - b.y) <= reach * Screen::size().width;
}

} // namespace

void Engine::touchBegan(int finger, Vec2 location) {
    engineState().beginTouch(finger, location);
}

void Engine::touchMoved(int finger, Vec2 location) {
    engineState().moveTouch(finger, location);
}

void Engine::touchEnded(int finger, Vec2 location) {
    engineState().endTouch(finger, location, &TouchListener::ended);
}

void Engine::touchCancelled(int finger, Vec2 location) {
    engineState().endTouch(finger, location, &TouchListener::cancelled);
}

void Engine::keyReleased(int code) {
    engineState().releaseKey(code);
}

// The listeners of the tree, topmost first; with a location only those that a touch there may reach.
void EngineState::findListeners(const Node& node, const Vec2* location,
                                std::vector<std::shared_ptr<NodeListener>>& found) {
    if (location && node.covered)
        return;
    bool reaches = true;
    if (Rect clip; location && node.clipArea(clip)) {
        const Transform toWindow = node.windowTransform();
        reaches = !toWindow.isFlat() && clip.contains(toWindow.inverse().apply(*location));
    }
    auto child = node.below.rbegin();
    for (; child != node.below.rend() && (*child)->layer >= 0; ++child)
        if (reaches)
            findListeners(**child, location, found);
    found.insert(found.end(), node.listeners.begin(), node.listeners.end());
    for (; child != node.below.rend(); ++child)
        if (reaches)
            findListeners(**child, location, found);
}

void EngineState::beginTouch(int finger, Vec2 location) {
    if (stopped || !Screen::scene())
        return;
    if (fingers.contains(finger)) // the end of this finger's last touch got lost
        endTouch(finger, fingers[finger].location, &TouchListener::cancelled);
    const TapRun run = joinRun(location);
    const bool isOver = run.number <= lastEndedRun;
    fingers[finger] = {isOver, run, location};
    if (!isOver)
        offerTouch(finger, location);
}

void EngineState::offerTouch(int finger, Vec2 location) {
    if (playTime < restsUntil)
        return;
    Listeners listeners;
    findListeners(*Screen::scene(), &location, listeners);
    for (const auto& listener : listeners) {
        if (listener->ended || !listener->node.running || !listener->touch.began)
            continue;
        Touch touch{finger, location, location, &listener->node};
        if (!listener->touch.began(touch))
            continue;
        fingers[finger].followers.push_back(listener);
        if (touch.isDrag) {
            fingers[finger].isDrag = true;
            continueTouch(finger, location, &TouchListener::moved); // buttons above the listener let go
        }
        if (listener->touch.swallows)
            break;
    }
}

void EngineState::continueTouch(int finger, Vec2 location,
                                std::function<void(const Touch&)> TouchListener::*handler) {
    const auto found = fingers.find(finger);
    if (stopped || found == fingers.end())
        return;
    const bool isEnd = handler == &TouchListener::ended;
    const Vec2 previous = std::exchange(found->second.location, location);
    const Vec2 start = found->second.run.place;
    const bool isDrag = found->second.isDrag |= !isNear(location, start, kTapRoll);
    if (isEnd && !isDrag)
        location = start;
    const Listeners followers = found->second.followers;
    hasNewInput |= isEnd;
    for (const auto& listener : followers)
        if (!listener->ended && listener->node.running && listener->touch.*handler)
            (listener->touch.*handler)({finger, location, previous, &listener->node, isDrag});
}

// Only the taps of an ended run are ignored: a finger that turns out to drag counts as a new touch.
void EngineState::moveTouch(int finger, Vec2 location) {
    const auto found = fingers.find(finger);
    if (found != fingers.end() && found->second.isUnheard &&
        !isNear(location, found->second.run.place, kTapRollAfterRun)) {
        Finger& drag = found->second;
        drag.isUnheard = false;
        drag.run.number = ++lastRun;
        drag.location = drag.run.place;
        offerTouch(finger, drag.location);
    }
    continueTouch(finger, location, &TouchListener::moved);
}

void EngineState::endTouch(int finger, Vec2 location,
                           std::function<void(const Touch&)> TouchListener::*handler) {
    continueTouch(finger, location, handler);
    if (auto touch = fingers.extract(finger)) {
        tapRuns.push_back(touch.mapped().run);
        tapRuns.back().lifted = playTime;
    }
}

void EngineState::cancelTouches() {
    while (!fingers.empty())
        endTouch(fingers.begin()->first, fingers.begin()->second.location, &TouchListener::cancelled);
}

// The run that a tap at this place continues, if any.
std::vector<EngineState::TapRun>::iterator EngineState::findRun(Vec2 place) {
    std::erase_if(tapRuns, [this](const TapRun& run) { return playTime - run.lifted > kRunSeconds; });
    return std::ranges::find_if(tapRuns,
                                [&](const TapRun& run) { return isNear(place, run.place, kRunReach); });
}

EngineState::TapRun EngineState::joinRun(Vec2 place) {
    const auto found = findRun(place);
    if (found == tapRuns.end())
        return {++lastRun, place};
    const int number = found->number;
    tapRuns.erase(found);
    return {number, place};
}

bool Engine::takesTouch(Vec2 location) {
    EngineState& state = engineState();
    const auto run = state.findRun(location);
    const bool isRunOver = run != state.tapRuns.end() && run->number <= state.lastEndedRun;
    return !isRunOver && state.playTime >= state.restsUntil;
}

void TapRuns::end() {
    engineState().lastEndedRun = engineState().lastRun;
}

void TapRuns::carryOn() {
    engineState().lastEndedRun = 0;
}

void TapRuns::rest() {
    engineState().restsUntil = engineState().playTime + kRestSeconds;
}

void EngineState::releaseKey(int code) {
    if (stopped || !Screen::scene())
        return;
    hasNewInput = true;
    Listeners listeners;
    findListeners(*Screen::scene(), nullptr, listeners);
    KeyEvent event{code};
    for (const auto& listener : listeners) {
        if (event.stopped)
            return;
        if (!listener->ended && listener->node.running && listener->key)
            listener->key(event);
    }
}
