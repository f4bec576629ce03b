/*
 * Sends touches to a joystick inside its skin and checks direction, visibility and the report of a
 * release. The skin starts hidden, appears where the finger lands and vanishes when the touch
 * ends.
 */
#include "mine/builder/VirtualJoystick.h"

#include "mine/builder/VirtualJoystickSkinnedBase.h"
#include "support/Bench.h"
#include "support/TestApplication.h"

#include <gtest/gtest.h>

namespace {

struct VirtualJoystickTest : testing::Test {
    void SetUp() override {
        skin = bench.show(VirtualJoystickSkinnedBase::create(), 1);
        // 160 wide, so the rim is 80 from the centre and a finger 40 to the left gives -0.5.
        skin->setJoystick(VirtualJoystick::create({0, 0, 160, 160}));
        skin->setVisible(false);
        stick = skin->getJoystick();
        stick->setOnTouchVisible(true);
        stick->setReleased([this] { ++releases; });
    }

    TestApplication app;
    Bench bench;
    Weak<VirtualJoystickSkinnedBase> skin;
    Weak<VirtualJoystick> stick;
    int releases = 0;
    const Vec2 start{300, 300};
};

TEST_F(VirtualJoystickTest, AppearsUnderTheFingerAndStaysWithinItsRim) {
    bench.press(start);
    EXPECT_TRUE(skin->isVisible());
    EXPECT_EQ(stick->getVelocity(), Vec2{});
    bench.move(start + Vec2{-40, 0});
    EXPECT_EQ(stick->getVelocity(), (Vec2{-0.5f, 0}));
    // 500 away from the centre, so only the direction remains: 300 / 500 and -400 / 500.
    bench.move(start + Vec2{300, -400});
    EXPECT_NEAR(stick->getVelocity().x, 0.6, 1e-5);
    EXPECT_NEAR(stick->getVelocity().y, -0.8, 1e-5);

    stick->setIsDPad(true);
    // As a D-pad the stick turns 307 degrees to the nearest quarter, 270, at full speed.
    bench.move(start + Vec2{3, -4});
    EXPECT_NEAR(stick->getDegrees(), 270, 1e-3);
    EXPECT_NEAR(stick->getVelocity().y, -1, 1e-5);

    bench.cancel();
    EXPECT_EQ(stick->getVelocity(), Vec2{});
    EXPECT_FALSE(skin->isVisible());
    EXPECT_EQ(releases, 1);
}

TEST_F(VirtualJoystickTest, ASpentTapIsNotReportedButADragFromThereIs) {
    bench.show(Node::create())->listenTouches({.began = [this](const Touch& touch) {
        stick->spendTap(touch);
        return true;
    }});
    bench.press(start);
    bench.move(start + Vec2{4, 4});
    bench.release();
    EXPECT_EQ(releases, 0);

    bench.press(start);
    bench.move(start + Vec2{50, 0});
    // Back at the start, but the way there counts, so this is no tap.
    bench.move(start);
    bench.release();
    EXPECT_EQ(releases, 1);
}

} // namespace
