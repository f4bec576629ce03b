/*
 * Plays jointed figures from small rigs in a database and compares the places and turns of their
 * parts with values worked out by hand. The fixture supplies the rigs, a picture and its sheet; a
 * test then creates a body, opens it in the HUD, starts a sequence and advances the time. Further
 * tests cover the notice to a battle at a sequence's end, effects that remove themselves, rigs
 * that are absent or broken, and figures drawn by a skeleton instead of parts.
 */
#include "ui/ProductBody.h"

#include "Stage.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Input.h"
#include "ui/FighterAnimation.h"
#include "ui/Objects.h"

#include <cmath>
#include <set>

namespace {

constexpr float kFrame = 0.05f; // seconds of a rig's frame

// Rig 2808: a trunk with an arm. In sequence 0 the trunk takes 20 frames to move 100 to the right and back;
// the arm takes 10 frames to turn from 350 to 10 degrees and back the long way. Sequence 1 is a still pose,
// sequence 2 has no poses.
// Rig 2: the body walks 20 in 10 frames; the text of the second part's poses is empty.
// Rig 1: the arm is listed first; the other parts hang on nothing that exists, or on each other.
constexpr char kRigs[] = R"sql(
    CREATE TABLE product_joint (productid INTEGER, age TEXT, parts TEXT, animations TEXT, frames TEXT,
                                distance TEXT, scale TEXT, c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT);
    INSERT INTO product_joint (productid, age, parts, animations, frames, distance, c1) VALUES
        (2808, 'a', '-1 0.5 0.5 0 0 5 part 0 0.5 0.5 30 0 3',
         '1 0 0 # 11 100 0 part 11 30 0 1 1 350 1 1 # 16 30 0 1 1 10 seq 1 0 7 2 2 90 part 1 30 0',
         '21,1,5', '0,0,0', '50'),
        (2, 'a', '-1 part 0 0.5 0.5 6 0', '1 # 10 part ', '10', '20', '50'),
        (1, 'a', '1 0.5 0.5 4 0 0 part 9 0.5 0.5 x 0 0 part 3 part 2', '1 4 0 part 9 # 5 # 99', '12', '0', 'big');)sql";

// The two frames lie side by side in the 50 by 20 picture: 40 by 20 for the trunk and 10 by 10 for
// the arm.
constexpr char kSheet[] = R"(<plist><dict><key>frames</key><dict>
    <key>a1.png</key><dict><key>frame</key><string>{{0,0},{40,20}}</string></dict>
    <key>a2.png</key><dict><key>frame</key><string>{{40,0},{10,10}}</string></dict></dict></dict></plist>)";

// Restarts the sequence from inside the notice, which is the hard case for a sequence without any
// length: it ends again at once.
struct Battle : Node, FighterStage {
    void setDerudiAnimation(FighterAnimation& figure) override {
        ++calls;
        figure.startNewAnimation(figure.currentSequence);
    }
    int figureDepth() const override { return 2; }
    int calls = 0;
};

class Bodies : public Stage {
protected:
    Bodies() {
        app.jointsDatabase = TestGame::make("rigs.sqlite", kRigs);
        bench.writePicture(kFolder + "2808a.png", 50, 20);
        bench.writeAsset(kFolder + "2808a.plist", kSheet);
    }

    // The scene owns the body after this; the weak result lets a test see when it has gone.
    template <class Body> Weak<Body> start(const std::shared_ptr<Body>& body, int sequence) {
        open(body)->startNewAnimation(sequence);
        return body;
    }
    static Node& trunk(const Node& body) { return *body.children().at(0); }
    static Node& arm(const Node& body) { return *trunk(body).children().at(0); }

    const std::string kFolder = "Replace/SkeletalAnimation/Animal/2808/";
};

} // namespace

TEST_F(Bodies, AChildHangsOnItsParentsAnchorAndTurnsWithIt) {
    const auto body = start(ProductBody::create(2808, 1, false), 1);
    // The rig gives depth 3 to the arm and 5 to the trunk. As a child of the trunk the arm needs
    // the difference, 3 - 5.
    EXPECT_EQ(arm(*body).z(), -2);
    const Vec2 place = body->fromWindow(Bench::middle(arm(*body)));
    EXPECT_NEAR(place.x, 0, 0.01);
    // The trunk stands at (0, 7), doubled and turned by 90 degrees, so the arm's 30 to the right
    // become 60 downwards.
    EXPECT_NEAR(place.y, 7 - 2 * 30, 0.01);
    EXPECT_TRUE(body->containsTouchLocation({0, body->toWindow(place), {}}));
    // The turned trunk is 40 wide and reaches from -20 to 20, so 30 is beside it.
    EXPECT_FALSE(body->containsTouchLocation({0, body->toWindow({30, 0}), {}}));
}

TEST_F(Bodies, PartsKeepTheirOwnTimeAndTheLoopLosesNone) {
    const auto body = start(ProductBody::create(2808, 1, false), 0);
    bench.step(2.5f * kFrame);
    // The trunk covers 100 in 10 frames, which makes 25 after 2.5 frames.
    EXPECT_NEAR(trunk(*body).position().x, 25, 0.1);
    // Halfway from 350 to 10 by the short way, over 360.
    EXPECT_NEAR(arm(*body).rotation(), 360, 0.1);
    bench.step(2.5f * kFrame);
    bench.step(2.5f * kFrame);
    // At 7.5 frames the arm is halfway back from 10 to 350, this time through 180.
    EXPECT_NEAR(arm(*body).rotation(), 180, 0.1);
    // Ten rounds in steps that never meet the end of a round.
    for (int i = 0; i < 77; ++i)
        bench.step(200 * kFrame / 77);
    // Ten rounds of 20 frames lead back to frame 7.5. Time dropped at the end of a round would
    // show here as a smaller or larger x.
    EXPECT_NEAR(trunk(*body).position().x, 75, 0.1);
}

TEST_F(Bodies, ASequenceThatTheRigLacksLetsTheRunningOneEnd) {
    const auto body = start(ProductBody::create(2808, 1, false), 0);
    body->startNewAnimation(40);
    bench.run(0.5f);
    EXPECT_NEAR(trunk(*body).position().x, 100, 1);
    bench.run(0.75f);
    // This is frame 25. A new round would have the trunk at 50; resting at 0 shows that the round
    // ended and was not repeated.
    EXPECT_EQ(trunk(*body).position().x, 0);
}

TEST_F(Bodies, APartWithAnEmptyTextForItsPosesTakesTheDefaultOne) {
    EXPECT_EQ(arm(*start(ProductBody::create(2, 1, false, "figures/"), 0)).position().x, 0);
}

TEST_F(Bodies, AWandererWalksOnWithEachRoundAndTurnsHomeAtANewSequence) {
    const auto body = start(ProductBody::create(2, 1, true, "figures/"), 0);
    const auto still = start(ProductBody::create(2, 1, false, "figures/"), 0);
    bench.run(50 * kFrame);
    // Five rounds of 10 frames at 20 each. The tolerance of 5 is the way of two and a half frames.
    EXPECT_NEAR(body->position().x, -100, 5);
    EXPECT_EQ(still->position().x, 0);

    // Rig 2 has no sequence 1. Asking for it and then for 0 again makes the wanderer turn: 25
    // frames bring it back by 50, mirrored.
    body->startNewAnimation(1);
    body->startNewAnimation(0);
    bench.run(25 * kFrame);
    EXPECT_NEAR(body->position().x, -50, 5);
    EXPECT_EQ(body->scaleX(), -1);
}

TEST_F(Bodies, APauseShowsTheRestingPose) {
    const auto body = start(ProductBody::create(2808, 1, false), 0);
    body->pauseAllPartsActions(true);
    bench.run(0.3f);
    EXPECT_TRUE(body->isPaused);
    // The pose of sequence 1, although sequence 0 was started: its own poses have no y of 7.
    EXPECT_EQ(trunk(*body).position(), (Vec2{0, 7}));
    body->pauseAllPartsActions(false);
    body->startNewAnimation(0);
    bench.run(0.25f);
    EXPECT_NEAR(trunk(*body).position().x, 50, 1);
}

TEST_F(Bodies, AFighterTellsANearBattleOfEachEndButOnlyOnceAFrame) {
    // Sequence 0 lasts 20 frames, one second, so it ends once in 1.1 seconds. Sequences 1 and 2
    // end at once and are told once in each drawn frame, 1.1 * 60 = 66. At depth 3 the battle is
    // too far up to be told.
    for (const auto& [depth, sequence, calls] : {std::tuple{2, 0, 1}, {3, 0, 0}, {1, 1, 66}, {1, 2, 66}}) {
        const auto battle = open(makeNode<Battle>());
        Node* holder = battle;
        for (int i = 1; i < depth; ++i)
            holder = holder->add(Node::create());
        holder->add(FighterAnimation::create(2808, 1, false))->startNewAnimation(sequence);
        bench.run(1.1f);
        EXPECT_EQ(battle->calls, calls) << depth << " " << sequence;
    }
}

TEST_F(Bodies, AOneTimeEffectLeavesAfterItsSequenceAlsoWithoutARig) {
    const auto effect = start(OneTimeAnimation::create(2808, 1, false, kFolder), 0);
    // No rig 5 exists, so this effect has no parts to play, yet it must leave in the same span as
    // the other.
    const auto unseen = start(OneTimeAnimation::create(5, 1, false, "effects/"), 0);
    bench.run(0.45f); // the effect lasts 0.48 seconds
    ASSERT_TRUE(effect && unseen);
    EXPECT_TRUE(unseen->children().empty());
    bench.run(0.1f);
    EXPECT_FALSE(effect || unseen);
}

TEST_F(Bodies, ACreatureWithoutARigIsDrawnAsTheSubstitute) {
    const auto body = ProductBody::create(5, 1, false);
    // The id changes along with the look, so whoever reads it later sees the substitute's. The
    // size is that of the trunk's frame in the sheet.
    EXPECT_EQ(body->productId, 2808);
    EXPECT_EQ(trunk(*body).contentSize(), (Size{40, 20}));
}

TEST_F(Bodies, ABrokenRigStillPlaysAndIsReported) {
    // Capturing starts before the body is created, as the rig may be reported while it is read.
    testing::internal::CaptureStderr();
    const auto body = start(ProductBody::create(1, 1, false, "figures/"), 0);
    bench.run(2);
    const std::string log = testing::internal::GetCapturedStderr();
    // The log counts parts from one. Part 2 names a parent that does not exist, and parts 3 and 4
    // name each other; the ring is cut at part 3. So 2 and 3 hang on the body, with the arm under
    // 2 and part 4 under 3.
    EXPECT_EQ(body->children().size(), 2u);
    EXPECT_EQ(arm(*body).position().x, 8);
    for (const char* line : {"1a: part 2 has no parent", "1a: part 3 has no parent", "1a: part 2 has a text",
                             "1a: c1 has a text", "1a: a pose of part 2"})
        EXPECT_NE(log.find(line), std::string::npos) << line << " in " << log;
}

TEST_F(Bodies, ASkeletonFeelsTouchesAndKnowsThatItPauses) {
    bench.useTitle();
    const auto body = start(ProductBody::create(2864, 4, false), 4);
    const auto skeletons = bench.all<Skeleton>();
    ASSERT_EQ(skeletons.size(), 1u);
    // The skeleton was asked for sequence 4 and settles on 1.
    EXPECT_EQ(body->currentSequence, 1);
    EXPECT_TRUE(body->containsTouchLocation({0, body->toWindow({-10, 30}), {}}));
    EXPECT_FALSE(body->containsTouchLocation({0, body->toWindow({0, -5}), {}}));
    for (const bool pause : {true, false}) {
        body->pauseAllPartsActions(pause);
        EXPECT_EQ(body->isPaused, pause);
        EXPECT_EQ(skeletons[0]->playing().empty(), pause);
    }
}

TEST_F(Bodies, EachAgeHasItsOwnLook) {
    bench.useTitle();
    for (const int age : {Objects::kYoung, Objects::kAdult, Objects::kLegendary})
        open(ProductBody::create(2864, age, false));
    std::set<float> heights;
    for (const Skeleton* figure : bench.all<Skeleton>())
        heights.insert(figure->contentSize().height);
    // A set drops equal heights, so three entries mean that no two ages look the same.
    EXPECT_EQ(heights.size(), 3u);
}
