#include "engine/tree/Engine.h"

#include "engine/physics/PhysicsWorld.h"
#include "engine/system/Log.h"
#include "engine/tree/Action.h"
#include "engine/tree/Application.h"
#include "engine/tree/EngineState.h"
#include "engine/tree/MakeNode.h"

#include <algorithm>

namespace {

// Rounding errors in sums of frame times stay below this.
constexpr double kTolerance = 1e-5;

// The most that one frame adds to `playTime`. The rest of a longer frame went into loading, and the player
// saw nothing new.
constexpr float kLongestLook = 0.1f;

} // namespace

EngineState& engineState() {
    static EngineState& state = *new EngineState;
    return state;
}

Engine& Engine::shared() {
    static Engine& engine = *new Engine;
    return engine;
}

bool Engine::launch(Application& application) {
    engineState().application = &application;
    engineState().mainThread = std::this_thread::get_id();
    return application.launched();
}

float Engine::frameTime(float seconds) {
    constexpr float kLongestAfterInput = 0.1f;
    return std::exchange(engineState().hasNewInput, false) ? std::min(seconds, kLongestAfterInput) : seconds;
}

void Engine::step(float seconds) {
    EngineState& state = engineState();
    ASSERT(!state.inFrame, "a frame can't run inside another one");
    if (state.stopped)
        return;
    if (std::exchange(state.nextIsNominal, false))
        seconds = kNominalFrame;
    state.inFrame = true;
    ++state.frame;
    state.playTime += std::min(seconds, kLongestLook);
    state.destroyRemoved(); // by touches, since the last frame
    state.runTasks();
    state.runTimers(seconds);
    state.runActions(state.actions, seconds);
    if (Scene* scene = Screen::scene(); scene && scene->physics)
        scene->physics->finishFrame(seconds);
    state.changeScene();
    // Cameras follow after the scene change, so that even the first picture of a scene is right.
    state.runActions(state.lastActions, seconds);
    state.drawList.begin(state.windowSize);
    if (Scene* scene = Screen::scene()) {
        state.drawList.ground = scene->color();
        scene->visit(state.drawList, {});
        if (scene->physics)
            scene->physics->draw(state.drawList);
    }
    state.destroyRemoved();
    state.inFrame = false;
}

void Engine::clear() {
    EngineState& state = engineState();
    ASSERT(!state.inFrame, "a frame can't end itself");
    state.endScenes();
    {
        std::lock_guard guard(state.tasksLock);
        state.runningTasks.swap(state.tasks);
    }
    state.runningTasks.clear();
    state.destroyRemoved();
}

const DrawList& Engine::drawList() const {
    return engineState().drawList;
}

int Engine::nodeCount() const {
    return engineState().nodeCount;
}
int Engine::timerCount() const {
    return engineState().timers.size();
}
int Engine::actionCount() const {
    return engineState().actions.size() + engineState().lastActions.size();
}

// -- tasks

void EngineState::runTasks() {
    {
        std::lock_guard guard(tasksLock);
        runningTasks.swap(tasks);
    }
    for (Task& task : runningTasks)
        if (!task.owned || (task.owner && !isLeaving(task.owner)))
            task.run();
    runningTasks.clear();
}

void MainThread::post(Weak<Tracked> owner, std::function<void()> task) {
    EngineState& state = engineState();
    std::lock_guard guard(state.tasksLock);
    state.tasks.push_back({true, std::move(owner), std::move(task)});
}

void MainThread::post(std::function<void()> task) {
    EngineState& state = engineState();
    std::lock_guard guard(state.tasksLock);
    state.tasks.push_back({false, {}, std::move(task)});
}

bool MainThread::isCurrent() {
    return engineState().mainThread == std::this_thread::get_id();
}

// -- timers and actions

void EngineState::runTimers(float seconds) {
    const bool isReturn = std::exchange(hasReturned, false);
    timers.each([&](NodeTimer& timer) {
        const bool followsClock = timer.kind == NodeTimer::Kind::EachSecond;
        if (isReturn && followsClock)
            timer.waited = timer.interval;
        const auto rests = [&] {
            return timer.ended || timer.held || !timer.node.running || timer.node.enteredIn == frame ||
                   (timer.node.halted && !followsClock);
        };
        if (rests() || timer.setIn == frame)
            return;
        timer.waited += seconds;
        timer.sinceCall += seconds;
        if (timer.kind == NodeTimer::Kind::Once) {
            if (timer.waited + kTolerance < timer.interval)
                return;
            timer.node.endTimer(timer); // first, so that the call may set the timer again
            timer.call(static_cast<float>(timer.sinceCall));
        } else if (timer.kind == NodeTimer::Kind::EachFrame) {
            timer.call(seconds);
        } else {
            while (timer.waited + kTolerance >= timer.interval && !rests()) {
                timer.waited -= timer.interval;
                const bool isLast = timer.waited + kTolerance < timer.interval;
                const double passed = isLast ? timer.sinceCall : timer.interval;
                timer.sinceCall -= passed;
                timer.call(static_cast<float>(passed));
            }
        }
    });
}

void EngineState::runActions(Schedule<ActionRun>& list, float seconds) {
    list.each([&](ActionRun& run) {
        const bool isNew = !run.action->comesLast() && (run.setIn == frame || run.node.enteredIn == frame);
        if (run.ended || run.held || !run.node.running || run.node.halted || isNew)
            return;
        advancing = &run;
        if (!run.started)
            run.action->start(run.node);
        run.started = true;
        const float left = run.action->advance(run.node, seconds);
        advancing = nullptr;
        if (left >= 0 && !run.ended)
            run.node.endRun(run);
    });
}

bool Action::isInterrupted() {
    const ActionRun* run = engineState().advancing;
    return run && (run->ended || run->held || !run->node.running || run->node.halted);
}

// -- removed nodes

void retireNode(Node* node) {
    EngineState& state = engineState();
    std::lock_guard guard(state.retiredLock);
    state.retired.push_back(node);
}

bool EngineState::isLeaving(const Tracked* object) const {
    const Node* node = removed.empty() ? nullptr : dynamic_cast<const Node*>(object);
    if (!node)
        return false;
    while (node->above)
        node = node->above;
    return std::any_of(removed.begin(), removed.end(),
                       [&](const Removed& entry) { return entry.cleanedUp && entry.node.get() == node; });
}

void EngineState::destroyRemoved() {
    // A destroyed node releases its children, and they release theirs.
    for (;;) {
        std::exchange(removed, {}).clear();
        std::vector<Node*> last;
        {
            std::lock_guard guard(retiredLock);
            last.swap(retired);
        }
        if (last.empty() && removed.empty())
            return;
        for (Node* node : last)
            delete node;
    }
}
