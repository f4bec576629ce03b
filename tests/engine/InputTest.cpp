/*
 * Plays touches and keys through `Bench` and checks which nodes hear them and in what order.
 * Listeners write short words into a shared log, and `take` reads and empties it, so each check
 * sees only what came since the last one. The `TapRunTest` cases deal with quick repeated taps:
 * when a window appears or goes in the middle of them, the taps that still belong to the old run
 * must not reach what is there now.
 */
#include "engine/tree/Input.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Menu.h"
#include "engine/tree/MakeNode.h"
#include "support/Bench.h"

#include <gtest/gtest.h>

#include <string>

namespace {

struct InputTest : testing::Test {
    // Returns a weak pointer, so the parent alone keeps the node and removing it really lets it
    // go.
    Weak<Node> add(Node& parent, const std::string& name, int z = 0) {
        const auto node = parent.add(Node::create(), z);
        node->setName(name);
        return node;
    }
    // Writes down each event as the name with the event's first letter.
    void listen(Node& node, const std::string& name, bool claims = true, bool swallows = true) {
        // The name is copied because the callbacks are called long after `listen` has returned.
        const auto note = [this, name](const char* event) {
            return [this, name, event](const Touch&) { log += name + event + " "; };
        };
        node.listenTouches({.began =
                                [=, this](const Touch& touch) {
                                    note("b")(touch);
                                    return claims;
                                },
                            .moved = note("m"),
                            .ended = note("e"),
                            .cancelled = note("c"),
                            .swallows = swallows});
    }
    std::string take() { return std::exchange(log, ""); }

    Bench bench;
    std::string log;
};

class Window : public Node {
public:
    static std::shared_ptr<Window> create() { return makeNode<Window>(); }
    // The area is in the node's own coordinates, so it moves and scales with the node.
    bool clipArea(Rect& area) const override {
        area = {0, 0, contentSize().width, contentSize().height};
        return true;
    }
};

} // namespace

TEST_F(InputTest, TheTopmostNodeComesFirst) {
    const auto parent = add(bench.stage(), "p");
    const auto behind = add(*parent, "-", -1), child = add(*parent, "+"), top = add(bench.stage(), "t", 1);
    // No listener claims the touch, so the search passes all of them and nobody hears the end of
    // it.
    for (const auto& node : {parent, behind, child, top})
        listen(*node, node->name(), false);
    listen(*parent, "q", false);
    child->setVisible(false); // a hidden node hears touches too
    bench.tap({1, 1});
    // The higher z comes first, a child before its parent, and a child with negative z after it.
    // Two listeners on one node are asked in the order they were added.
    EXPECT_EQ(take(), "tb +b pb qb -b ");
}

TEST_F(InputTest, OnlyAClaimantFollowsAndASwallowingOneEndsTheSearch) {
    const auto low = add(bench.stage(), "low"), high = add(bench.stage(), "high");
    listen(*high, "refuses", false);
    listen(*high, "shares", true, false);
    listen(*low, "takes");
    // Never asked, since `takes` on the same node has swallowed the touch.
    listen(*low, "never");
    bench.press({1, 1});
    // Far from the start, yet those who claimed the touch still follow it.
    bench.move({900, 900});
    bench.release();
    EXPECT_EQ(take(), "refusesb sharesb takesb sharesm takesm sharese takese ");

    bench.press({1, 1}, 0);
    bench.press({2, 2}, 1); // fingers are tracked separately
    take();
    bench.move({3, 3}, 1);
    bench.cancel(0);
    EXPECT_EQ(take(), "sharesm takesm sharesc takesc ");
    // Finger 0 is already cancelled, so the background cancels only finger 1.
    Engine::shared().enterBackground();
    EXPECT_EQ(take(), "sharesc takesc ");
    Engine::shared().enterForeground();
}

TEST_F(InputTest, TouchesTellWhereTheFingerWas) {
    const auto node = add(bench.stage(), "n");
    Vec2 moved;
    Node* bound = nullptr;
    node->listenTouches({.began = [](const Touch&) { return true; },
                         .moved =
                             [&](const Touch& touch) {
                                 moved = touch.movement();
                                 bound = touch.node;
                             }});
    bench.press({10, 10});
    bench.move({15, 10});
    bench.move({18, 14});
    // Measured from the last event, 18 - 15 and 14 - 10, and not from where the finger came down.
    EXPECT_EQ(moved, (Vec2{3, 4}));
    EXPECT_EQ(bound, node);
}

TEST_F(InputTest, ClippedPartsTakeNoNewTouches) {
    const auto view = bench.show(Window::create());
    view->setContentSize({100, 100});
    view->setPosition(50, 50);
    // The row has no size of its own and would hear a touch anywhere. Only the view's area, from
    // 50 to 150, limits it.
    listen(*add(*view, "row"), "row");
    bench.tap({140, 160});
    EXPECT_EQ(take(), "");
    bench.press({140, 140});
    // Outside the area now, but the touch began inside and goes on.
    bench.move({140, 160});
    EXPECT_EQ(take(), "rowb rowm ");
    bench.release();
    take();
    // At scale zero the area shrinks to nothing, and even a tap on the view's own position finds
    // no one.
    view->setScale(0);
    bench.tap({50, 50});
    EXPECT_EQ(take(), "");
}

TEST_F(InputTest, NodesThatGoDuringTheTouchHearNothingMore) {
    const auto low = add(bench.stage(), "low"), high = add(bench.stage(), "high");
    high->listenTouches({.began = [&](const Touch&) {
        // `low` would be asked next, but it is gone by then and must not be called.
        low->removeFromParent();
        return false;
    }});
    listen(*low, "low");
    bench.press({1, 1});
    bench.release();
    EXPECT_EQ(take(), "");

    const auto holder = add(bench.stage(), "holder");
    listen(*holder, "holder");
    bench.press({1, 1});
    // A node removed while it holds a touch is not even told of a cancel.
    holder->removeFromParent();
    bench.move({2, 2});
    bench.step();
    bench.release();
    EXPECT_EQ(take(), "holderb ");
}

TEST_F(InputTest, AButtonClosesItsPanel) {
    // Weak, because the panel holds the button and the button holds the callback. A strong pointer
    // there would close the circle, and the panel would never go.
    const Weak<Node> panel = bench.show(Node::create());
    const auto close = MenuItem::create(Label::create("Close", "", 30));
    close->setCallback([panel](MenuItem&) { panel->removeFromParent(); });
    panel->add(Menu::create({close}));
    EXPECT_EQ(bench.texts(), std::vector<std::string>{"Close"});
    // A button scaled to nothing can't be hit, so the panel stays.
    close->setScale(0);
    bench.tap({320, 480});
    EXPECT_TRUE(panel);
    close->setScale(1);
    bench.tap("Close");
    bench.step();
    EXPECT_FALSE(panel);
}

// Puts a listener on the stage and another on a window that isn't shown yet. The extra listener
// with `isWindow` marks the node as one whose coming and going ends a run of taps.
struct TapRunTest : InputTest {
    TapRunTest() {
        listen(bench.stage(), "low");
        listen(*window, "window");
        window->listenTouches({.isWindow = true});
    }
    // Waits first and then taps, so `pause` is the time since the last finger lifted. An empty
    // `heardBy` means that the tap must reach nobody.
    void expectTap(Vec2 place, float pause, const std::string& heardBy) {
        bench.run(pause);
        bench.press(place);
        bench.release();
        EXPECT_EQ(take(), heardBy.empty() ? "" : heardBy + "b " + heardBy + "e ");
    }

    const std::shared_ptr<Node> window = Node::create();
    // `near` is 60 from `here` and still belongs to the same run, while `there` is 200 away and
    // doesn't.
    const Vec2 here{100, 100}, near{160, 100}, there{300, 100};
};

TEST_F(TapRunTest, AWindowThatComesOrGoesEndsTheRun) {
    expectTap(here, 0, "low");
    expectTap(near, 0.1f, "low");
    bench.show(window);
    expectTap(near, 0.3f, "");
    expectTap(there, 0.1f, "window");
    // The tap at `there` did not end the run at the old place. The ignored tap 0.3 seconds ago
    // kept it going, though the last one that was heard is 0.6 seconds old.
    expectTap(near, 0.2f, "");
    // Half a second without a tap ends the run, and the window hears again.
    expectTap(here, 0.5f, "window");
    window->removeFromParent();
    expectTap(here, 0.3f, "");
    expectTap(here, 0.5f, "low");
}

TEST_F(TapRunTest, ATouchIsOverWhenTheFingerLifts) {
    bench.press(here);
    bench.run(2);
    bench.show(window);
    bench.release();
    take();
    // Counted from the lifting, 0.3 seconds is too soon. Counted from the press, more than 2
    // seconds would have passed.
    expectTap(here, 0.3f, "");
    bench.press(there, 1); // a second thumb
    EXPECT_EQ(take(), "windowb ");
}

TEST_F(TapRunTest, WhoDragsOnDidNotTap) {
    expectTap(here, 0, "low");
    bench.show(window);
    Vec2 way;
    // Lies above the window and adds up the movement without swallowing, so the window hears the
    // same touch.
    bench.show(Node::create(), 1)
        ->listenTouches({.began = [](const Touch&) { return true; },
                         .moved = [&](const Touch& touch) { way = way + touch.movement(); },
                         .swallows = false});
    // Held back at first, as it could be one more tap of the run.
    bench.press(here);
    bench.move({120, 100});
    EXPECT_EQ(take(), "");
    // 60 from the start is far enough for a drag. The window now gets the beginning it missed,
    // followed by this move.
    bench.move(near);
    bench.move(there);
    EXPECT_EQ(take(), "windowb windowm windowm ");
    EXPECT_EQ(way, there - here) << "the drag begins where the finger came down";
}

TEST_F(TapRunTest, AWindowMayLetItGoOnOrTakeNoTouchAtFirst) {
    expectTap(here, 0, "low");
    bench.show(window);
    // Lets the window hear the very next tap, though it comes only 0.1 seconds later at the same
    // place.
    TapRuns::carryOn();
    expectTap(here, 0.1f, "window");
    TapRuns::end();
    expectTap(here, 0.1f, "");
    // Now even a distant tap after half a second is lost. It doesn't prolong the wait, so the next
    // one is heard 0.3 seconds later.
    TapRuns::rest();
    expectTap(there, 0.5f, "");
    expectTap(there, 0.3f, "window");
}

TEST_F(InputTest, KeysReachAllUntilOneStopsThem) {
    const auto low = add(bench.stage(), "low"), high = add(bench.stage(), "high");
    bool stops = false;
    low->listenKeys([&](KeyEvent&) { log += "low "; });
    // `high` was added last and is asked first. It takes `stops` by reference, so the test can
    // switch it between two presses.
    high->listenKeys([&](KeyEvent& key) {
        log += "high" + std::to_string(key.code) + " ";
        key.stopped = stops;
    });
    bench.back();
    stops = true;
    bench.back();
    high->removeFromParent();
    bench.back();
    // The first press reaches both, the second stops at `high`, and the third finds only `low`.
    EXPECT_EQ(take(), "high6 low high6 low ");
}
