/*
 * Drives the engine frame by frame through `Bench` and checks when things happen: the order of
 * tasks, timers, actions, scene changes and drawing within a frame, and how much time a frame is
 * charged with. Further tests post tasks from other threads and count what is left once nodes have
 * gone. Most results are read from a log or a counter that the callbacks write to, or from how far
 * a node has moved.
 */
#include "engine/draw/DrawList.h"
#include "engine/tree/Action.h"
#include "engine/tree/MakeNode.h"
#include "support/Bench.h"

#include <gtest/gtest.h>

#include <string>
#include <thread>

namespace {

// A node that writes down what the engine does with it.
class Witness : public Node {
public:
    // The node keeps only a pointer to the log and writes to it even in its destructor, so the log
    // must outlive the node.
    static std::shared_ptr<Witness> create(std::string& log) {
        auto node = makeNode<Witness>();
        node->log = &log;
        return node;
    }
    ~Witness() override { *log += "destroyed "; }
    void draw(DrawList&, const Transform&) override { *log += "drawn "; }
    void enteredScene() override { *log += "entered "; }
    void leftScene() override { *log += "left "; }

    std::string* log = nullptr;
};

std::shared_ptr<Scene> sceneWith(const std::shared_ptr<Node>& node) {
    auto scene = Scene::create();
    scene->addChild(node);
    return scene;
}

} // namespace

TEST(Engine, AFrameHasItsOrder) {
    // Stands before the bench and so outlives it, because nodes may still write while the bench is
    // taken down.
    std::string log;
    Bench bench;
    const auto node = bench.show(Witness::create(log));
    // Drops what showing the node has already logged.
    log.clear();
    node->run(act::call([&] { log += "action "; }));
    // The names run against the alphabet to show that timers fire in the order they were added.
    // The action was started earlier still, but actions come after the timers.
    node->once("b", 0, [&] { log += "first-timer "; });
    node->once("a", 0, [&] {
        log += "second-timer ";
        // The change waits until the actions are done. The new scene is drawn in the same frame,
        // and the old node is destroyed only after that.
        Screen::replace(sceneWith(Witness::create(log)));
        // Posted from within a frame, this has to wait for the next one.
        MainThread::post([&] { log += "late-task "; });
    });
    MainThread::post([&] { log += "task "; });
    bench.step();
    EXPECT_EQ(log, "task first-timer second-timer action left entered drawn destroyed ");
    log.clear();
    bench.step();
    EXPECT_EQ(log, "late-task drawn ");
}

TEST(Engine, WhatACallbackStartsMovesInTheNextFrame) {
    Bench bench;
    const auto node = bench.show(Node::create());
    node->once("start", 1, [node] { node->run(act::moveBy(1, {60, 0})); });
    bench.step(1);
    // The timer used up this whole second, and none of it may count for the action it started. The
    // next half second then moves the node by 30 of 60.
    EXPECT_EQ(node->position(), Vec2{});
    bench.step(0.5f);
    EXPECT_NEAR(node->position().x, 30, 1e-3);
}

TEST(Engine, BuildingTimeIsNoPlayingTime) {
    Bench bench;
    const auto node = Node::create();
    int calls = 0;
    node->once("tick", 1, [&] { ++calls; });
    Screen::replace(sceneWith(node));
    bench.step();
    // The first frame of a new scene contains its building time. Its 3 seconds would fire the
    // timer if they were charged in full.
    bench.step(3);
    EXPECT_EQ(calls, 0);
    Engine::shared().enterBackground();
    bench.step(3);
    Engine::shared().enterForeground();
    // The same holds for the first frame after the background.
    bench.step(3);
    EXPECT_EQ(calls, 0);
    bench.step(1);
    EXPECT_EQ(calls, 1);
}

TEST(Engine, WhatATapOpensIsNotChargedWithTheTimeOfItsLoading) {
    Bench bench;
    // Asks twice, because only the first frame after an input is cut to 0.1 and the second counts
    // in full again. Lifting the finger and the back key count as such inputs, while pressing does
    // not.
    const auto frameTimes = [] {
        Engine& engine = Engine::shared();
        return std::vector{engine.frameTime(0.5f), engine.frameTime(0.5f)};
    };
    const std::vector asItIs{0.5f, 0.5f}, afterInput{0.1f, 0.5f};
    bench.press({100, 100});
    EXPECT_EQ(frameTimes(), asItIs);
    bench.release();
    EXPECT_EQ(frameTimes(), afterInput);
    bench.back();
    EXPECT_EQ(frameTimes(), afterInput);
    bench.tap({100, 100});
    // The 0.1 is an upper limit, so a shorter frame keeps its time.
    EXPECT_EQ(Engine::shared().frameTime(0.04f), 0.04f);
}

TEST(Engine, ACoveredSceneGoesOnWhereItWas) {
    Bench bench;
    const auto node = bench.show(Node::create());
    int keys = 0;
    node->listenKeys([&](KeyEvent&) { ++keys; });
    node->run(act::moveBy(1, {60, 0}));
    bench.step(0.5f);
    const auto covering = Scene::create();
    Screen::push(covering);
    const auto root = covering->add(Node::create());
    bench.run(2);
    EXPECT_EQ(Screen::scene(), covering.get());
    bench.back();
    root->removeFromParent();
    Screen::pop();
    bench.step();
    // Half a second gives 30, and the frame of the push adds 60 / 60 = 1. The 2 seconds under the
    // covering scene add nothing.
    EXPECT_NEAR(node->position().x, 31, 1e-3); // the node still moved in the frame of the push
    bench.step();                              // the frame after the pop, always a nominal one
    bench.step(0.25f);
    // 31, plus 1 for the nominal frame, plus 15 for the quarter second.
    EXPECT_NEAR(node->position().x, 47, 1e-3);
    bench.back();
    // Only the second press counts, as the covered scene hears no keys.
    EXPECT_EQ(keys, 1);
}

TEST(Engine, PostedTasksWaitInOrderAndEndWithTheirOwner) {
    Bench bench;
    std::string log;
    const auto task = [&](const char* text) { return [&log, text] { log += text; }; };
    const auto node = bench.show(Node::create());
    node->once("timer", 0, task("timer "));
    Engine::shared().enterBackground();
    // Each thread is joined before the next one starts, which fixes the order of A and B.
    std::thread([&] { MainThread::post(task("A ")); }).join();
    std::thread([&] { MainThread::post(node.get(), task("B ")); }).join();
    bench.step();
    EXPECT_EQ(log, "");
    Engine::shared().enterForeground();
    bench.step();
    EXPECT_EQ(log, "A B timer ");

    log.clear();
    const auto waiting = Node::create(); // never shown: an owner all the same
    // This runs first in the step and takes the owner away, so the task after it is dropped
    // although it was already waiting.
    MainThread::post([&] { node->removeFromParent(); });
    MainThread::post(node.get(), task("gone "));
    MainThread::post(waiting.get(), task("kept "));
    bench.step();
    EXPECT_EQ(log, "kept ");
}

TEST(Engine, ManyThreadsPostAndLetGoOfNodes) {
    Bench bench;
    int sum = 0;
    std::vector<std::thread> workers;
    for (int i = 0; i < 4; ++i)
        workers.emplace_back([&, node = Node::create()]() mutable {
            for (int k = 0; k < 500; ++k)
                MainThread::post(Weak<Tracked>(node), [&sum, node] { ++sum; });
            node.reset();
        });
    for (int i = 0; i < 20; ++i)
        bench.step();
    for (std::thread& worker : workers)
        worker.join();
    // Runs what was posted after the last of the 20 frames.
    bench.step();
    EXPECT_EQ(sum, 2000);
    EXPECT_EQ(Engine::shared().nodeCount(), 1);
}

TEST(Engine, NothingStaysBehindWhenScreensComeAndGo) {
    Bench bench;
    const auto before = [] {
        const Engine& engine = Engine::shared();
        return std::tuple(engine.nodeCount(), engine.timerCount(), engine.actionCount());
    };
    const auto figures = before();
    for (int i = 0; i < 20; ++i) {
        const auto panel = bench.show(Node::create());
        // Neither this action nor the timer below ends by itself, so only the removal can bring
        // the counts back.
        panel->add(Node::create())->run(act::forever(act::delay(1)));
        panel->every("tick", 1, [] {});
        panel->listenTouches({});
        bench.step();
        panel->removeFromParent();
        bench.step();
    }
    EXPECT_EQ(before(), figures);
}
