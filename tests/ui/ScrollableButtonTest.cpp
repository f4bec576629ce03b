/*
 * Presses buttons with one or two fingers and reads from a string which callbacks ran, and in what
 * order. The cases are the ways in which a press must end without a call: a scroll, another
 * finger, a button that gets hidden, and one that leaves its parent.
 */
#include "ui/ScrollableButton.h"

#include "Stage.h"
#include "engine/nodes/Sprite.h"

namespace {

constexpr Vec2 kFirst{100, 130}, kSecond{300, 130};

class ScrollSafe : public Stage {
protected:
    ScrollSafe() {
        bench.writePicture("button.png", 100, 100);
        first = button(kFirst, "a");
        button(kSecond, "b");
    }

    Weak<ScrollableButton> button(Vec2 place, const char* name) {
        const auto made = open(ScrollableButton::create("button.png"));
        made->setPosition(app.hud->fromWindow(place));
        made->setCallback([this, name](ScrollableButton&) { calls += name; });
        return made;
    }

    Weak<ScrollableButton> first;
    std::string calls;
};

} // namespace

TEST_F(ScrollSafe, AScrollPaysNothingHoweverOftenThePhoneReportsIt) {
    // The same 50 points arrive as fifty small moves, ten middle ones or a single jump; the press
    // must be cancelled in each case.
    for (float step : {1, 5, 50}) {
        bench.press(kFirst);
        EXPECT_NE(first->picture()->color(), kWhite);
        for (float way = step; way <= 50; way += step)
            bench.move(kFirst + Vec2{0, way});
        EXPECT_EQ(first->picture()->color(), kWhite);
        // Coming back to the starting point must not bring the press to life again.
        bench.move(kFirst);
        bench.release();
        EXPECT_EQ(calls, "") << step;
    }
}

TEST_F(ScrollSafe, ASecondFingerNeitherPressesAnotherOneNorRevivesACancelledPress) {
    bench.press(kFirst);
    bench.press(kSecond, 1);
    bench.release(1);
    bench.move(kFirst + Vec2{20, 0});
    // The first finger is still down, though its press was cancelled, so this one may not start
    // another.
    bench.press(kFirst, 1);
    bench.release(1);
    bench.release();
    EXPECT_EQ(calls, "");
    bench.tap(kFirst);
    EXPECT_EQ(calls, "a");
}

TEST_F(ScrollSafe, WhatIsHiddenIsNotPressed) {
    const auto panel = app.hud->add(Node::create());
    panel->addChild(first.lock());
    bench.press(kFirst);
    panel->setVisible(false);
    bench.release();
    bench.tap(kFirst);
    EXPECT_EQ(calls, "");
}

TEST_F(ScrollSafe, OneThatLeavesUnderTheFingerFreesTheOthers) {
    bench.press(kFirst);
    // Without this pointer the removal would destroy the button, as the fixture holds it only
    // weakly.
    const auto kept = first.lock();
    first->removeFromParentAndCleanup(false);
    bench.press(kSecond, 1);
    bench.release(1);
    open(kept); // as a table does with a row that it uses again
    bench.release();
    bench.tap(kFirst);
    // The second finger reaches "b" as soon as "a" has left; the late release of the first finger
    // adds nothing, and "a" comes from the last tap.
    EXPECT_EQ(calls, "ba");
}
