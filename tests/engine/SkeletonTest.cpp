#include "engine/nodes/Skeleton.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Texture.h"
#include "support/Bench.h"

#include <gtest/gtest.h>

namespace {

// An arm, 10 x 4, on a body that isn't drawn. Animation "1" raises the arm in a second, "2" has no length.
constexpr char kFigure[] = R"({
    "size": [30, 40],
    "bones": [{"name": "root"},
              {"name": "body", "parent": "root", "at": [0, 20], "scale": [2, 2]},
              {"name": "arm", "parent": "body", "at": [5, 0], "turn": 90, "picture": "arm", "anchor": [0, 0.5]}],
    "animations": {
        "1": {"length": 1, "bones": {"arm": {"turn": [[0, 0], [1, -180]], "opacity": [[0, 255], [1, 0]]},
                                     "body": {"move": [[0.25, 0, 1], [0.75, 0, 3]]}}},
        "2": {"length": 0, "bones": {}}}
})";

std::shared_ptr<Skeleton> figure(Bench& bench) {
    bench.writePicture("figure.png", 16, 16);
    bench.writeAsset("figure.skel", kFigure);
    bench.writeAsset("figure.atlas", "picture figure.png\narm 2 3 10 4\n");
    return Skeleton::create("figure.skel", "figure.atlas");
}

// The arm's two ends in the window, the shoulder first.
std::pair<Vec2, Vec2> arm() {
    const DrawStep& step = Engine::shared().drawList().steps.back();
    auto middle = [&](int a, int b) { return (step.corners[a].place + step.corners[b].place) * 0.5f; };
    return {middle(0, 3), middle(1, 2)};
}

void expectNear(Vec2 a, Vec2 b) {
    EXPECT_NEAR(a.x, b.x, 0.01);
    EXPECT_NEAR(a.y, b.y, 0.01);
}

} // namespace

TEST(Skeleton, MissingFilesAreNullAndLoggedOnce) {
    Bench bench;
    testing::internal::CaptureStderr();
    EXPECT_FALSE(Skeleton::create("none.skel", "none.atlas"));
    EXPECT_FALSE(Skeleton::create("none.skel", "none.atlas"));
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "Missing or broken skeleton: none.skel\n");
}

TEST(Skeleton, BonesFollowTheirParents) {
    Bench bench;
    const auto node = bench.show(figure(bench));
    EXPECT_EQ(node->contentSize(), Size(30, 40));
    node->setAnchor({0.5f, 0.5f});
    node->setContentSize({100, 100});
    node->setPosition(100, 100);
    bench.step();
    auto [from, to] = arm();
    expectNear(from, {110, 120}); // the setup pose: down from the shoulder, twice as large
    expectNear(to, {110, 100});
    node->play("1", false);
    bench.step(0.5f);
    std::tie(from, to) = arm();
    expectNear(from, {110, 122}); // halfway: to the right, and the body is 2 higher
    expectNear(to, {130, 122});
    EXPECT_EQ(Engine::shared().drawList().steps.back().color.alpha, 128);
    bench.step(0.125f);
    std::tie(from, to) = arm();
    expectNear(from, {110, 122 + 0.6875f}); // eased: an even speed would give 0.5
}

TEST(Skeleton, CompletionComesOnceForEachPlay) {
    struct Case {
        const char* what;
        std::function<void(Skeleton&)> act;
        float seconds;
        int calls;
    };
    const Case cases[] = {
        {"once", [](Skeleton& s) { s.play("1", false); }, 3.5f, 1},
        {"looping", [](Skeleton& s) { s.play("1", true); }, 3.5f, 3},
        {"looping unseen", [](Skeleton& s) { s.play("1", true), s.setVisible(false); }, 3.5f, 3},
        {"at double speed", [](Skeleton& s) { s.play("1", true), s.setTimeScale(2); }, 3.25f, 6},
        {"replaced", [](Skeleton& s) { s.play("1", false), s.play("1", false); }, 3.5f, 1},
        {"cleared", [](Skeleton& s) { s.play("1", false), s.clear(); }, 3.5f, 0},
        {"unknown", [](Skeleton& s) { s.play("9", true); }, 3.5f, 1},
        {"without a length", [](Skeleton& s) { s.play("2", false); }, 0.01f, 1},
    };
    for (auto& [what, act, seconds, calls] : cases) {
        Bench bench;
        int count = 0;
        const auto node = bench.show(figure(bench));
        node->setCompletion([&](Skeleton&) { ++count; });
        act(*node);
        EXPECT_EQ(count, 0) << what;
        bench.run(seconds);
        EXPECT_EQ(count, calls) << what;
    }
}

TEST(Skeleton, TheListenerMayPlayAgainOrRemoveTheNode) {
    for (bool isVisible : {true, false}) {
        Bench bench;
        int rounds = 0, depth = 0;
        const auto node = bench.show(figure(bench));
        node->setVisible(isVisible);
        node->setCompletion([&](Skeleton& skeleton) {
            EXPECT_EQ(++depth, 1);
            if (++rounds < 100)
                skeleton.play("2", rounds % 2);
            else
                skeleton.removeFromParent();
            --depth;
        });
        node->play("2", false);
        for (int i = 0; i < 99; ++i)
            bench.step();
        EXPECT_EQ(rounds, 99);
        bench.run(1);
        EXPECT_EQ(rounds, 100);
        EXPECT_FALSE(node);
    }
}
