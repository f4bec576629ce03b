#include "engine/tree/Action.h"
#include "engine/draw/Texture.h"
#include "engine/nodes/Progress.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Files.h"
#include "support/Allocations.h"
#include "support/Bench.h"

#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <string>
#include <vector>

using namespace act;

namespace {

struct ActionTest : testing::Test {
    Bench bench;
    Weak<Node> node = bench.show(Node::create());
};

void expectNear(Vec2 value, Vec2 expected) {
    EXPECT_NEAR(value.x, expected.x, 1e-3);
    EXPECT_NEAR(value.y, expected.y, 1e-3);
}

} // namespace

TEST_F(ActionTest, MovementsGoThroughTheirMiddleToTheirEnd) {
    const auto position = [](Node& n) { return n.position(); };
    const auto scale = [](Node& n) { return Vec2{n.scaleX(), n.scaleY()}; };
    const auto rotation = [](Node& n) { return Vec2{n.rotation(), 0}; };
    const auto tilt = [](Node& n) { return n.tilt(); };
    const auto opacity = [](Node& n) { return Vec2{static_cast<float>(n.opacity()), 0}; };
    const auto red = [](Node& n) { return Vec2{static_cast<float>(n.color().red), 0}; };
    struct Case {
        const char* what;
        ActionPtr action;
        std::function<Vec2(Node&)> value;
        Vec2 middle, end;
    };
    // Each action lasts a second. The node starts white at (10, 20), with scale (1, 2), rotation 350 and
    // opacity 200.
    const Case cases[] = {
        {"move to", moveTo(1, {30, 0}), position, {20, 10}, {30, 0}},
        {"move by", moveBy(1, {30, 0}), position, {25, 20}, {40, 20}},
        {"bezier", bezierTo(1, {10, 60}, {50, 60}, {50, 20}), position, {30, 50}, {50, 20}},
        {"jump", jump(1, 20, 1), position, {10, 40}, {10, 20}},
        {"jumps", jump(1, 20, 2), position, {10, 20}, {10, 20}},
        {"scale to", scaleTo(1, -1, 0), scale, {0, 1}, {-1, 0}},
        {"scale by", scaleBy(1, 2), scale, {1.5f, 3}, {2, 4}},
        {"rotate the shorter way", rotateTo(1, 10), rotation, {360, 0}, {370, 0}},
        {"half a turn clockwise", rotateTo(1, 170), rotation, {440, 0}, {530, 0}},
        {"rotate by", rotateBy(1, -720), rotation, {-10, 0}, {-370, 0}},
        {"tilt", tiltTo(1, {0, 180}), tilt, {0, 90}, {0, 180}},
        {"fade", fadeTo(1, 100), opacity, {150, 0}, {100, 0}},
        {"tint", tintTo(1, {155, 0, 0}), red, {205, 0}, {155, 0}},
        {"ease out", easeOut(moveBy(1, {100, 0}), 0.5f), position, {35, 20}, {110, 20}},
        {"back in", easeBackIn(moveBy(1, {100, 0})), position, {10 - 8.769875f, 20}, {110, 20}},
        {"a step of 0",
         sequence({delay(0.5f), place({1, 2}), moveTo(0, {3, 4}), delay(0.5f)}),
         position,
         {3, 4},
         {3, 4}},
        {"together",
         sequence({together({moveBy(0.5f, {10, 0}), moveBy(1, {10, 0})}), place({})}),
         position,
         {25, 20},
         {}},
        {"moveBy adds up with moveTo",
         together({moveTo(1, {30, 20}), moveBy(1, {0, 10})}),
         position,
         {20, 25},
         {30, 30}},
        {"repeat", repeat(2, moveBy(0.5f, {10, 0})), position, {20, 20}, {30, 20}},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.what);
        node->setPosition(10, 20);
        node->setScale(1, 2);
        node->setRotation(350);
        node->setTilt({});
        node->setOpacity(200);
        node->setColor(kWhite);
        for (int round = 0; round < 2; ++round) { // a finished action can be run again
            const Vec2 before = node->position();
            node->run(test.action);
            bench.step(0.5f);
            if (round == 0)
                expectNear(test.value(*node), test.middle);
            bench.step(0.5f);
            if (round == 0)
                expectNear(test.value(*node), test.end);
            EXPECT_EQ(node->actionCount(), 0);
            node->setPosition(before);
        }
    }
}

TEST_F(ActionTest, RepeatedHalfTurnsGoOnClockwise) {
    float turned = 0, last = 0;
    node->run(repeat(3, sequence({rotateTo(0.5f, 180), rotateTo(0.5f, 360)})));
    for (int i = 0; i < 180; ++i) {
        bench.step();
        const float step = std::fmod(node->rotation() - last + 720, 360.0f);
        EXPECT_LT(step, 10);
        turned += step;
        last = node->rotation();
    }
    EXPECT_NEAR(turned, 1080, 0.1);
}

TEST_F(ActionTest, ChainsKeepTheirTime) {
    std::vector<ActionPtr> steps(20, delay(0.05f));
    bool done = false;
    steps.push_back(call([&] { done = true; }));
    node->run(sequence(steps));
    for (int i = 0; i < 31; ++i)
        bench.step(1 / 30.0f);
    EXPECT_TRUE(done);
}

TEST_F(ActionTest, RoundsWithoutLengthComeOnceAFrame) {
    int endless = 0, restarted = 0;
    node->run(forever(sequence({call([&] { ++endless; }), delay(0)})));
    ActionPtr chain;
    chain = sequence({delay(0), call([&] {
                          ++restarted;
                          node->run(chain);
                      })});
    node->run(chain);
    for (int i = 0; i < 10; ++i)
        bench.step();
    EXPECT_EQ(endless, 10);
    EXPECT_EQ(restarted, 10);
    node->stopActions();
    chain.reset();
}

TEST_F(ActionTest, ACallMayStopPauseAndRemove) {
    std::string log;
    const auto note = [&](const char* text) { return call([&log, text] { log += text; }); };
    node->run(sequence({call([&] {
                            node->stopActions();
                            node->run(note("B"));
                        }),
                        note("C")}));
    bench.run(0.1f);
    EXPECT_EQ(log, "B");

    node->run(sequence({call([&] { node->pause(); }), note("D")}));
    bench.run(0.1f);
    EXPECT_EQ(log, "B");
    node->resume();
    bench.run(0.1f);
    EXPECT_EQ(log, "BD");

    node->run(repeat(5, together({call([&] { node->removeFromParent(); }), note("E")})));
    bench.run(0.1f);
    EXPECT_EQ(log, "BD");
    EXPECT_FALSE(node);
}

TEST_F(ActionTest, ActionsWaitForTheRunningSceneAndSurviveAMove) {
    const auto late = Node::create();
    late->run(moveBy(1, {100, 0}), 7);
    bench.run(3);
    bench.show(late);
    bench.run(0.5f);
    expectNear(late->position(), {50, 0});

    late->removeFromParentAndCleanup(false);
    bench.run(3);
    node->addChild(late);
    bench.run(0.25f);
    expectNear(late->position(), {75, 0});
    bench.stage().addChild(late); // straight to another parent
    EXPECT_TRUE(late->isActing(7));
    late->stopTagged(7);
    EXPECT_FALSE(late->isActing(7));
    bench.run(1);
    expectNear(late->position(), {75, 0});
}

TEST_F(ActionTest, BarsFillAndPicturesTakeTurns) {
    const auto bar = bench.show(Progress::create(Sprite::create()));
    bar->setPercentage(50);
    bar->run(sequence({progressTo(1, 100), progressFromTo(1, 80, 0)}));
    std::vector<float> seen;
    for (int i = 0; i < 4; ++i) {
        bench.step(0.5f);
        seen.push_back(std::round(bar->percentage()));
    }
    EXPECT_EQ(seen, (std::vector<float>{75, 80, 40, 0}));

    for (int width : {1, 2})
        ASSERT_TRUE(Texture::writePng(Files::writableFolder() + std::to_string(width) + ".png",
                                      {width, 1, Pixels(4 * width, 255)}));
    const auto sprite = bench.show(Sprite::create());
    sprite->run(pictures(0.1f, {"1.png", "2.png"}));
    bench.step(0.05f);
    EXPECT_EQ(sprite->contentSize().width, 1);
    bench.step(0.05f);
    EXPECT_EQ(sprite->contentSize().width, 2);
}

TEST_F(ActionTest, FollowHoldsTheTargetInTheMiddleAndTheBoundsOverTheWindow) {
    node->setScale(2);
    const auto target = node->add(Node::create());
    node->run(follow(*target, {0, 0, 2000, 300}, {0, 150}));
    struct Case {
        Vec2 target, node;
    };
    for (const Case& test :
         {Case{{1000, 100}, {320 - 2000, 180}}, Case{{0, 0}, {0, 180}}, Case{{2000, 0}, {640 - 4000, 180}}}) {
        target->run(place(test.target)); // `node` follows in the same frame
        bench.step();
        expectNear(node->position(), test.node);
    }
}

TEST_F(ActionTest, AFrameInWhichOnlyActionsRunAllocatesNothing) {
    for (int i = 0; i < 100; ++i) {
        const auto child = node->add(Node::create());
        child->run(
            forever(sequence({together({moveBy(0.05f, {10, 0}), fadeOut(0.05f)}),
                              easeOut(bezierTo(0.05f, {}, {}, {}), 2), rotateTo(0.02f, 180), fadeIn(0)})));
    }
    bench.run(0.5f);
    const long before = allocationCount();
    bench.run(0.5f);
    EXPECT_EQ(allocationCount(), before);
}
