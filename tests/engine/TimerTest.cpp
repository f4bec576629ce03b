#include "engine/tree/Action.h"
#include "engine/tree/Node.h"
#include "support/Bench.h"

#include <gtest/gtest.h>

#include <vector>

namespace {

// A node whose timers record when they are called, and with how many seconds.
struct TimerTest : testing::Test {
    struct Call {
        float at, passed;
    };

    void step(float seconds) {
        now += seconds;
        bench.step(seconds);
    }
    auto note() {
        return [this](float passed) { calls.push_back({now, passed}); };
    }

    Bench bench;
    Weak<Node> node = bench.show(Node::create());
    float now = 0;
    std::vector<Call> calls;
};

} // namespace

TEST_F(TimerTest, EachIntervalCallsOnceWithTheTimeThatHasPassed) {
    struct Case {
        const char* what;
        float interval, frame;
        int frames;
        std::vector<Call> expected;
    };
    const Case cases[] = {
        {"real, not nominal time", 0.15f, 0.02f, 15, {{0.16f, 0.16f}, {0.3f, 0.14f}}},
        {"a long frame brings a call for each interval", 1, 3.5f, 1, {{3.5f, 1}, {3.5f, 1}, {3.5f, 1.5f}}},
        {"the rest is carried over", 1, 0.7f, 3, {{1.4f, 1.4f}, {2.1f, 0.7f}}},
        {"no drift", 1, 1 / 60.0f, 180, {{1, 1}, {2, 1}, {3, 1}}},
        {"0 is each frame", 0, 0.1f, 2, {{0.1f, 0.1f}, {0.2f, 0.1f}}},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.what);
        now = 0;
        calls.clear();
        node->every("tick", test.interval, note());
        for (int i = 0; i < test.frames; ++i)
            step(test.frame);
        ASSERT_EQ(calls.size(), test.expected.size());
        for (std::size_t i = 0; i < calls.size(); ++i) {
            EXPECT_NEAR(calls[i].at, test.expected[i].at, 1e-3);
            EXPECT_NEAR(calls[i].passed, test.expected[i].passed, 1e-3);
        }
    }
}

TEST_F(TimerTest, WhatFollowsTheClockIsDueInTheFirstFrameAfterAReturn) {
    const auto other = bench.show(Node::create());
    int played = 0;
    other->every("played seconds", 1, [&] { ++played; });
    node->eachSecond("clock", note());
    step(0.5f);
    bench.enterBackground();
    bench.enterForeground();
    step(0.5f); // counts as one nominal frame
    EXPECT_EQ(calls.size(), 1u);
    step(0.9f);
    EXPECT_EQ(calls.size(), 1u);
    step(0.1f);
    EXPECT_EQ(calls.size(), 2u);
    EXPECT_EQ(played, 1);
}

TEST_F(TimerTest, TheFirstOnceStandsAndEveryReplaces) {
    node->once("close", 0.6f, note());
    step(0.1f);
    node->once("close", 0.7f, note());
    for (int i = 0; i < 20; ++i)
        step(0.1f);
    ASSERT_EQ(calls.size(), 1u);
    EXPECT_NEAR(calls[0].at, 0.6f, 1e-3);

    node->every("close", 1, note());
    step(0.9f);
    node->every("close", 1, note());
    step(0.9f);
    EXPECT_EQ(calls.size(), 1u);
    step(0.1f);
    EXPECT_EQ(calls.size(), 2u);
}

TEST_F(TimerTest, ACallMaySetAndCancelAnyTimerAndRemoveNodes) {
    int calls = 0;
    std::function<void()> again = [&] {
        EXPECT_FALSE(node->isPending("again"));
        if (++calls < 3)
            node->once("again", 0, again);
    };
    node->once("again", 0, again);
    for (int i = 0; i < 5; ++i)
        step(0.1f);
    EXPECT_EQ(calls, 3);

    node->once("never", 0, [] {});
    node->once("sets others", 0, [&] {
        for (const char* name : {"a", "b"})
            node->once(name, 0, [&] { ++calls; });
    });
    node->cancel("never");
    step(0.1f);
    step(0.1f);
    EXPECT_EQ(calls, 5);

    int ticks = 0;
    node->every("tick", 1, [&] {
        if (++ticks == 2)
            node->cancel("tick");
    });
    step(10);
    EXPECT_EQ(ticks, 2);

    const Weak<Node> other = bench.show(Node::create());
    int due = 0;
    node->once("first", 1, [&] {
        ++due;
        other->removeFromParent();
    });
    other->once("second", 1, [&] { ++due; });
    step(1);
    EXPECT_EQ(due, 1);
    EXPECT_FALSE(other);
}

TEST_F(TimerTest, TimersRestWithTheirNode) {
    const auto late = Node::create();
    late->once("shown", 1, note());
    step(5);
    bench.show(late);
    step(0.5f);
    late->removeFromParentAndCleanup(false);
    step(5);
    bench.show(late);
    step(0.4f);
    EXPECT_TRUE(calls.empty());
    step(0.1f);
    EXPECT_EQ(calls.size(), 1u);

    late->once("held", 1, note());
    late->pause();
    late->once("later", 1, note());
    step(1);
    EXPECT_EQ(calls.size(), 2u);
    late->resume();
    step(1);
    EXPECT_EQ(calls.size(), 3u);

    late->once("ends", 1, note());
    late->removeFromParent();
    bench.show(late);
    step(2);
    EXPECT_EQ(calls.size(), 3u);
}

TEST_F(TimerTest, AHaltedNodeStandsStillWithAllThatComesToLieInIt) {
    const auto child = node->add(Node::create());
    child->once("close", 1, note());
    node->setHalted(true);
    const auto late = node->add(Node::create());
    late->run(act::moveBy(1, {60, 0}));
    step(2);
    step(2);
    EXPECT_TRUE(calls.empty());
    EXPECT_EQ(late->position(), Vec2{});
    node->setHalted(false);
    step(1);
    EXPECT_EQ(calls.size(), 1u);
    EXPECT_NEAR(late->position().x, 60, 1e-3);
}
