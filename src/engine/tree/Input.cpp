#include "engine/tree/Input.h"

#include "engine/tree/Engine.h"
#include "engine/tree/EngineState.h"

#include <utility>

namespace {

using Listeners = std::vector<std::shared_ptr<NodeListener>>;

} // namespace

void Engine::touchBegan(int finger, Vec2 location) {
    engineState().beginTouch(finger, location);
}

void Engine::touchMoved(int finger, Vec2 location) {
    engineState().continueTouch(finger, location, &TouchListener::moved);
}

void Engine::touchEnded(int finger, Vec2 location) {
    engineState().continueTouch(finger, location, &TouchListener::ended);
    engineState().fingers.erase(finger);
}

void Engine::touchCancelled(int finger, Vec2 location) {
    engineState().continueTouch(finger, location, &TouchListener::cancelled);
    engineState().fingers.erase(finger);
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
    if (fingers.contains(finger)) { // its end got lost
        continueTouch(finger, fingers[finger].location, &TouchListener::cancelled);
        fingers.erase(finger);
    }
    fingers[finger].location = location;
    Listeners listeners;
    findListeners(*Screen::scene(), &location, listeners);
    for (const auto& listener : listeners) {
        if (listener->ended || !listener->node.running || !listener->touch.began)
            continue;
        if (!listener->touch.began({finger, location, location, &listener->node}))
            continue;
        fingers[finger].followers.push_back(listener);
        if (listener->touch.swallows)
            break;
    }
}

void EngineState::continueTouch(int finger, Vec2 location,
                                std::function<void(const Touch&)> TouchListener::*handler) {
    const auto found = fingers.find(finger);
    if (stopped || found == fingers.end())
        return;
    const Vec2 previous = std::exchange(found->second.location, location);
    const Listeners followers = found->second.followers;
    hasNewInput |= handler == &TouchListener::ended;
    for (const auto& listener : followers)
        if (!listener->ended && listener->node.running && listener->touch.*handler)
            (listener->touch.*handler)({finger, location, previous, &listener->node});
}

void EngineState::cancelTouches() {
    while (!fingers.empty()) {
        const auto [finger, state] = *fingers.begin();
        continueTouch(finger, state.location, &TouchListener::cancelled);
        fingers.erase(finger);
    }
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
