#include "engine/tree/Screen.h"

#include "engine/system/Audio.h"
#include "engine/system/Log.h"
#include "engine/tree/Application.h"
#include "engine/tree/Engine.h"
#include "engine/tree/EngineState.h"
#include "engine/tree/MakeNode.h"

#include <algorithm>

// -- window

Size Screen::size() {
    return engineState().windowSize;
}

Rect Screen::safeArea() {
    const EngineState& state = engineState();
    const float x = state.windowSize.width / state.frameSize.width;
    const float y = state.windowSize.height / state.frameSize.height;
    const Rect& area = state.safeArea;
    return {area.x * x, area.y * y, area.width * x, area.height * y};
}

void Engine::setFrameSize(Size pixels) {
    engineState().frameSize = engineState().windowSize = pixels;
    engineState().safeArea = {0, 0, pixels.width, pixels.height};
}

void Engine::setSafeArea(Rect area) {
    engineState().safeArea = area;
}

float Engine::frameInterval() const {
    return engineState().frameInterval;
}

bool View::isOpen() {
    return engineState().viewOpen;
}
void View::open(const std::string&) {
    engineState().viewOpen = true;
}
Size View::frameSize() {
    return engineState().frameSize;
}
void View::setDesignSize(Size size) {
    engineState().windowSize = size;
}
void View::setFrameInterval(float seconds) {
    engineState().frameInterval = seconds;
}
// -- scenes

std::shared_ptr<Scene> Scene::create() {
    return makeNode<Scene>();
}

bool Scene::init() {
    setContentSize(Screen::size());
    setColor(kBlack);
    return true;
}

void Screen::run(std::shared_ptr<Scene> first) {
    replace(std::move(first));
}

void Screen::replace(std::shared_ptr<Scene> scene) {
    if (scene)
        engineState().changes.push_back({EngineState::Change::Replace, std::move(scene)});
}

void Screen::push(std::shared_ptr<Scene> scene) {
    if (scene)
        engineState().changes.push_back({EngineState::Change::Push, std::move(scene)});
}

void Screen::pop() {
    engineState().changes.push_back({EngineState::Change::Pop, nullptr});
}

Scene* Screen::scene() {
    return engineState().scenes.empty() ? nullptr : engineState().scenes.back().get();
}

void EngineState::changeScene() {
    if (changes.empty())
        return;
    cancelTouches();
    const std::shared_ptr<Scene> before = scenes.empty() ? nullptr : scenes.back();
    std::vector<std::shared_ptr<Scene>> gone;
    for (auto& [change, scene] : std::exchange(changes, {})) {
        if (change == Change::Pop && scenes.size() < 2) {
            Log::line("The only scene can't be popped");
            continue;
        }
        if (change != Change::Push && !scenes.empty()) {
            gone.push_back(scenes.back());
            scenes.pop_back();
        }
        if (scene)
            scenes.push_back(std::move(scene));
    }
    const std::shared_ptr<Scene> after = scenes.back();
    if (before && before != after)
        before->leave();
    for (auto& scene : gone) {
        scene->cleanUp();
        removed.push_back({std::move(scene), true});
    }
    if (before != after)
        after->enter();
    nextIsNominal = true;
}

void EngineState::endScenes() {
    fingers.clear();
    tapRuns.clear();
    restsUntil = 0;
    changes.clear();
    while (!scenes.empty()) {
        const std::shared_ptr<Scene> scene = std::move(scenes.back());
        scenes.pop_back();
        if (scene->running)
            scene->leave();
        scene->cleanUp();
        removed.push_back({scene, true});
    }
    nextIsNominal = true;
}

// -- application

Application::Application() {
    ASSERT(!engineState().application, "there is one application");
    engineState().application = this;
}

Application::~Application() {
    Audio::end();
    engineState().application = nullptr;
}

Application* Application::instance() {
    return engineState().application;
}

void Engine::enterBackground() {
    engineState().cancelTouches();
    Audio::sleep();
    if (Application* application = Application::instance())
        application->enteredBackground();
}

void Engine::enterForeground() {
    Audio::wake();
    // A panel that was closed just before the pause must not hear the news that was posted during it.
    if (!engineState().inFrame)
        engineState().destroyRemoved();
    if (Application* application = Application::instance())
        application->enteredForeground();
}

bool Engine::isStopped() const {
    return engineState().stopped;
}

void FrameLoop::stop() {
    engineState().stopped = true;
}

void FrameLoop::start() {
    engineState().stopped = false;
    engineState().hasReturned = true;
    engineState().nextIsNominal = true;
}
