#include "engine/physics/Body.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/ShapeFiles.h"
#include "engine/tree/Action.h"
#include "support/Bench.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

constexpr Material kDull{.restitution = 0};
constexpr Material kSmooth{0.03f, 0, 0};

class Physics : public testing::Test {
protected:
    Physics() { world().setGravity({0, -40}); }

    PhysicsWorld& world() { return PhysicsWorld::of(bench.stage()); }

    Node* put(std::shared_ptr<Body> body, Vec2 position, Node* parent = nullptr) {
        Node* node = (parent ? parent : &bench.stage())->add(Node::create());
        node->setPosition(position);
        node->setBody(std::move(body))->setReported(true);
        return node;
    }
    Node* fix(std::shared_ptr<Body> body, Vec2 position, Node* parent = nullptr) {
        body->setDynamic(false);
        return put(std::move(body), position, parent);
    }
    // The floor's top lies at 100.
    Node* floor() { return fix(Body::box({600, 200}, kDull), {300, 0}); }

    // Six times as fast as the clock, like the puzzles.
    void play(float seconds) {
        for (int i = 0; i < std::lround(seconds * 60); ++i) {
            bench.step();
            world().stepFrame(Engine::kNominalFrame, 12);
        }
    }

    void countContacts() {
        bench.stage().listenContacts([this](Node&, Node&) { return ++contacts > 0; });
    }

    Bench bench;
    int contacts = 0;
};

} // namespace

TEST_F(Physics, SpeedScalesOnlyTheAutomaticStepping) {
    Node* ball = put(Body::circle(10), {0, 500});
    bench.run(1);
    EXPECT_EQ(ball->position().y, 500) << "automatic stepping is off at first";
    world().setAutomaticStepping(true);
    world().setSpeed(0);
    bench.run(1);
    EXPECT_EQ(ball->position().y, 500);

    world().step(1);
    EXPECT_NEAR(ball->position().y, 480, 0.5);
    EXPECT_EQ(world().stepCount(), 60);
    world().setSpeed(2);
    bench.step(3);
    EXPECT_NEAR(ball->body()->velocity().y, -44, 0.01) << "a hitch counts as 1/20 second";

    ball->removeFromParent();
    const long steps = world().stepCount();
    bench.run(1);
    EXPECT_EQ(world().stepCount(), steps) << "an empty world costs nothing";
}

TEST_F(Physics, MassDampingAndLimitShapeTheMotion) {
    Node* node = put(Body::box({10, 20}), {});
    Body& body = *node->body();
    node->setScale(2, 3);
    EXPECT_NEAR(body.mass(), 120, 0.01);
    body.setMass(2);
    body.setGravityEnabled(false);
    body.setDamping(6);
    body.applyImpulse({200, 0});
    world().step(1 / 60.0f);
    EXPECT_NEAR(body.velocity().x, 90, 0.01);

    body.setDamping(0);
    body.setGravityEnabled(true);
    body.setVelocityLimit(50);
    world().step(10);
    EXPECT_NEAR(std::hypot(body.velocity().x, body.velocity().y), 50, 0.01);
}

TEST_F(Physics, ATouchIsReportedOnceUntilTheBodiesHaveParted) {
    // A floor of two shapes, with the ball on their seam.
    fix(Body::create(
            {{{{0, 0}, {300, 0}, {300, 100}, {0, 100}}}, {{{300, 0}, {300, 100}, {600, 100}, {600, 0}}}},
            kDull),
        {});
    Node* ball = put(Body::circle(40, kDull), {300, 200});
    countContacts();
    play(5);
    EXPECT_EQ(contacts, 1);
    ball->body()->setVelocity({0, 60});
    play(0.2f);
    EXPECT_EQ(contacts, 1) << "taking off is no new touch";
    play(1);
    EXPECT_EQ(contacts, 2);
}

TEST_F(Physics, AListenerMayRemoveAndAddNodes) {
    const Weak<Node> coin = put(Body::circle(20), {300, 300});
    fix(Body::circle(20), {290, 300});
    fix(Body::circle(20), {310, 300});
    Node* spark = nullptr;
    bench.stage().listenContacts([&](Node&, Node&) {
        coin->removeFromParent();
        spark = put(Body::circle(5), {50, 500});
        return ++contacts > 0;
    });
    world().stepFrame(Engine::kNominalFrame, 24);
    EXPECT_EQ(contacts, 1);
    EXPECT_EQ(world().bodyCount(), 3);
    EXPECT_LT(spark->position().y, 500);
}

TEST_F(Physics, BodiesAndListenerDecideWhoIsPushedAndWhoIsReported) {
    struct Case {
        bool isSolid, isReported, answer, isHeld;
        int contacts;
    };
    floor();
    for (const Case& one : {Case{true, false, true, true, 0}, Case{false, true, true, false, 1},
                            Case{false, false, true, false, 0}, Case{true, true, true, true, 1},
                            Case{true, true, false, false, 1}}) {
        contacts = 0;
        Node* ball = put(Body::circle(10, kDull), {300, 120});
        ball->body()->setSolid(one.isSolid);
        ball->body()->setReported(one.isReported);
        ball->listenContacts([&](Node&, Node&) { return ++contacts > 0 && one.answer; });
        play(1);
        EXPECT_EQ(ball->position().y > 100, one.isHeld) << one.isSolid << one.isReported << one.answer;
        EXPECT_EQ(contacts, one.contacts) << one.isSolid << one.isReported << one.answer;
        ball->removeFromParent();
    }
}

TEST_F(Physics, CoinsFromOnePointSettleInTheirBoxTheSameWayEachTime) {
    const auto pour = [&] {
        Node* box = bench.show(Node::create());
        fix(Body::box({600, 200}, kDull), {300, 0}, box);
        fix(Body::box({45, 900}, kDull), {200, 450}, box);
        fix(Body::box({45, 900}, kDull), {400, 450}, box);
        std::vector<Node*> coins;
        for (int i = 0; i < 12; ++i)
            coins.push_back(put(Body::circle(14, kSmooth), {360, 250}, box));
        for (int i = 0; i < 1200; ++i)
            world().step(1 / 120.0f);
        std::vector<Vec2> places;
        for (Node* coin : coins)
            places.push_back(coin->position());
        box->removeFromParent();
        return places;
    };
    const std::vector<Vec2> places = pour();
    for (const Vec2& place : places) {
        EXPECT_TRUE((Rect{235, 113, 130, 70}.contains(place))) << place.x << " " << place.y;
        for (const Vec2& other : places)
            EXPECT_TRUE(&other == &place || std::hypot(other.x - place.x, other.y - place.y) > 27);
    }
    EXPECT_EQ(pour(), places);
}

TEST_F(Physics, ABallThatShrinksAndGrowsStaysOnTheFloor) {
    floor();
    Node* hud = bench.show(Node::create());
    hud->setPosition(0, 60);
    Node* ball = put(Body::circle(40, kDull), {300, 200}, hud);
    ball->setScale(1.2f);
    ball->body()->setMass(1);
    play(2);
    EXPECT_NEAR(ball->position().y, 40 + 48, 0.2);
    for (float scale : {0.001f, 0.0f}) {
        ball->run(act::sequence({act::scaleTo(0.2f, scale), act::delay(0.5f), act::scaleTo(0.2f, 1.2f)}));
        for (int i = 0; i < 90; ++i) {
            play(1 / 60.0f);
            ASSERT_NEAR(ball->position().y, 40 + 24, 24.5);
        }
        EXPECT_NEAR(ball->position().y, 40 + 48, 0.2);
    }
    EXPECT_EQ(ball->body()->mass(), 1);
}

TEST_F(Physics, ShapesFollowUnevenAndMirroredParents) {
    Node* parent = bench.show(Node::create());
    parent->setPosition(400, 0);
    parent->setScale(-2, 0.5f);
    // A clockwise polygon far from its node, with a corner on an edge. In the window: x 100 to 200, top 200.
    fix(Body::polygon({{100, 200}, {100, 400}, {150, 400}, {150, 200}, {120, 200}}, kDull), {}, parent);
    Node* held = put(Body::circle(10, kDull), {125, 600}, parent);
    Node* missed = put(Body::circle(10, kDull), {260, 300});
    play(2);
    EXPECT_NEAR(held->position().x, 125, 0.1);
    EXPECT_NEAR(held->position().y, (200 + 20) * 2, 0.5);
    EXPECT_LT(missed->position().y, 0);
}

TEST_F(Physics, WhatLayOnABarFallsWhenTheBarIsMovedOrTurnedAway) {
    for (bool byParent : {false, true}) {
        Node* hinge = bench.show(Node::create());
        hinge->setPosition(100, 400);
        Node* bar = fix(Body::box({200, 20}, kDull), {100, 0}, hinge);
        Node* coin = put(Body::circle(14, kSmooth), {200, 440});
        play(3);
        EXPECT_NEAR(coin->position().y, 424, 0.2);
        byParent ? hinge->run(act::rotateBy(0.45f, 70)) : bar->run(act::moveBy(0.45f, {400, 0}));
        play(1.5f);
        EXPECT_LT(coin->position().y, 200);
        hinge->removeFromParent();
    }
}

TEST_F(Physics, ARollingBodyTurnsItsNodeUnlessLocked) {
    floor();
    for (bool locked : {false, true}) {
        Node* ball = put(Body::circle(20, kDull), {100, 120});
        ball->body()->setRotationLocked(locked);
        ball->body()->setVelocity({30, 0});
        play(0.5f);
        EXPECT_EQ(ball->rotation() > 45, !locked) << ball->rotation();
        ball->removeFromParent();
    }
}

TEST_F(Physics, NonsenseIsIgnored) {
    floor();
    Node* node = put(Body::box({-5, NAN}, {0, 0, 0}), {300, 150});
    put(Body::polygon({{0, 0}, {5, 5}}), {200, 150})->setScale(0);
    put(Body::circle(NAN), {NAN, 150})->setScale(NAN);
    node->body()->setMass(0);
    node->body()->setVelocity({NAN, 0});
    world().setGravity({0, NAN});
    for (float seconds : {0.0f, -1.0f, NAN, INFINITY})
        world().step(seconds);
    EXPECT_EQ(node->position(), (Vec2{300, 150}));
    play(1);
    EXPECT_NEAR(node->position().y, 100.5, 0.5);
}

TEST_F(Physics, AShapeFileGivesBodiesByNameOrABox) {
    const auto list = [](std::initializer_list<int> numbers) {
        std::string text = "<array>";
        for (int number : numbers)
            text += "<real>" + std::to_string(number) + "</real>";
        return text + "</array>";
    };
    bench.writeAsset("shapes.plist", "<plist><dict><key>tree</key><array>" + list({0, 0, 10, 0, 0, 10}) +
                                         list({0, 20, 5}) + "</array><key>line</key><array>" +
                                         list({0, 0, 5, 5, 9, 9}) + "</array></dict></plist>");
    for (const char* file : {"shapes.plist", "shapes.plist", "missing.plist"})
        ShapeFiles::load(file);
    const auto tree = ShapeFiles::createBody("tree", {30, 40});
    ASSERT_EQ(tree->shapes().size(), 2u);
    EXPECT_EQ(tree->shapes()[0].area(), 50);
    EXPECT_EQ(tree->shapes()[1].radius, 5);
    for (const char* name : {"line", "unknown"})
        EXPECT_EQ(ShapeFiles::createBody(name, {30, 40})->shapes().at(0).area(), 1200) << name;

    put(tree, {100, 100});
    world().setDebugDrawing(true);
    bench.step();
    EXPECT_GT(Engine::shared().drawList().steps.size(), 3u);
}
