#include "engine/nodes/TableView.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Input.h"
#include "engine/tree/MakeNode.h"
#include "support/Bench.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

constexpr int kRows = 40;
constexpr float kRowHeight = 50;

// A panel that shows a list of buttons and is its own data source, as most are.
class ListPanel : public Node, public TableViewDataSource {
public:
    static std::shared_ptr<ListPanel> create(int rows = kRows) { return makeNode<ListPanel>(rows); }
    bool init(int count) {
        rows = count;
        table = add(TableView::create(this, {200, 400}));
        return true;
    }

    int numberOfCellsInTableView(TableView&) override { return rows; }
    Size cellSizeForTable(TableView&) override { return {200, kRowHeight}; }
    std::shared_ptr<TableCell> tableCellAtIndex(TableView& view, int index) override {
        ++filled;
        auto cell = view.dequeueCell();
        if (cell)
            cell->removeAllChildren();
        else
            cell = TableCell::create();
        auto picture = Sprite::create();
        picture->setContentSize({60, 40});
        auto item = MenuItem::create(picture);
        item->setCallback([this, index](MenuItem&) {
            tapped.push_back(index);
            table->updateCellAtIndex(index);
        });
        auto menu = Menu::create({item});
        menu->setPosition(100, kRowHeight / 2);
        cell->add(menu);
        return cell;
    }

    Weak<TableView> table;
    std::vector<int> tapped;
    int rows = 0, filled = 0;
};

TEST(TableView, BuildsOnlyTheCellsInViewFromTheTop) {
    Bench bench;
    auto list = ListPanel::create();
    EXPECT_EQ(list->filled, 8);
    EXPECT_TRUE(list->table->cellAtIndex(0));
    EXPECT_EQ(list->table->cellAtIndex(0)->boundingBox().top(), list->table->scrollSize().height);
    EXPECT_FALSE(list->table->cellAtIndex(20));

    list->table->showCell(20);
    EXPECT_TRUE(list->table->cellAtIndex(20));
    EXPECT_FALSE(list->table->cellAtIndex(0));

    auto few = ListPanel::create(2);
    EXPECT_EQ(few->table->toWindow({0, 0}), (Vec2{0, 0}));
    EXPECT_EQ(few->table->cellAtIndex(0)->toWindow({0, kRowHeight}).y, 400) << "few rows hang from the top";
}

TEST(TableView, RebuildsARowInTheCallbackOfItsOwnButton) {
    Bench bench;
    auto list = ListPanel::create();
    bench.show(list);
    list->table->setOffset({0, -500});
    Vec2 before = list->table->offset();
    int index = -1;
    for (int i = 0; i < kRows && index < 0; ++i)
        if (auto* cell = list->table->cellAtIndex(i); cell && cell->toWindow({0, 0}).y > 150)
            index = i;
    for (int i = 0; i < 3; ++i) {
        bench.tap(*list->table->cellAtIndex(index));
        bench.step();
    }
    EXPECT_EQ(list->tapped, std::vector<int>(3, index));
    EXPECT_EQ(list->table->offset(), before);
}

TEST(TableView, OffersTouchesOnlyInsideItsView) {
    Bench bench;
    auto list = ListPanel::create();
    bench.show(list);
    list->setPosition(100, 300);
    list->table->setOffset({0, list->table->minimumOffset().y + 25}); // half of the first row is hidden
    bench.tap(Vec2{200, 705});
    EXPECT_TRUE(list->tapped.empty());
    bench.tap(Vec2{200, 695});
    EXPECT_EQ(list->tapped, std::vector<int>{0});
}

TEST(ScrollView, FollowsTheFingerRunsOutAndTellsItsEndOnce) {
    Bench bench;
    auto view = ScrollView::create({200, 400});
    view->setScrollSize({200, 2000});
    view->setOffset({0, -800});
    bench.show(view);
    int ends = 0;
    view->setScrolled([&](ScrollView& scrolled) {
        ++ends;
        scrolled.scrollTo({0, -100}, 0.25f); // a scroll by the program must not be reported
    });
    bench.tap({100, 200});
    bench.run(1);
    EXPECT_EQ(ends, 0);
    EXPECT_EQ(view->offset().y, -800) << "a finger that rolls during a tap does not drag";
    bench.drag({100, 100}, {100, 300});
    EXPECT_NEAR(view->offset().y, -600, 0.1);
    bench.run(5);
    EXPECT_EQ(ends, 1);
    EXPECT_NEAR(view->offset().y, -100, 0.01);

    view->setScrolled(nullptr);
    view->setOffset({0, 0});
    bench.drag({100, 100}, {100, 300}); // beyond the edge
    EXPECT_NEAR(view->offset().y, 80, 0.1);
    bench.run(3);
    EXPECT_EQ(view->offset(), (Vec2{0, 0}));
}

// How far the list runs on after a finger has covered 120 units in `moving` seconds, rested and lifted.
// Touches come at a phone's pace, and reach the list between two frames.
float runOut(float frame, float moving, float resting) {
    Bench bench;
    auto view = ScrollView::create({200, 400});
    view->setScrollSize({200, 9000});
    view->setOffset({0, -4000});
    bench.show(view);
    constexpr float kTouch = 0.008f;
    float nextFrame = frame / 2;
    bench.press({100, 100});
    for (float time = kTouch; time < moving + resting; time += kTouch) {
        for (; nextFrame < time; nextFrame += frame)
            bench.step(frame);
        bench.move({100, 100 + 120 * std::min(time / moving, 1.f)});
    }
    bench.release();
    const float released = view->offset().y;
    bench.wait(5, frame);
    return view->offset().y - released;
}

TEST(ScrollView, GoesOnAtTheFingersSpeedWhateverTheFramesAre) {
    for (const float frames : {60, 25, 15, 10}) {
        SCOPED_TRACE(frames);
        for (const float flick : {0.06f, 0.1f, 0.2f}) {
            const float wanted = 120 / flick * 0.29f; // the distance that friction allows
            const float share = runOut(1 / frames, flick, 0) / wanted;
            EXPECT_TRUE(share > 0.5f && share < 1.5f) << flick << ": " << share;
        }
        EXPECT_LT(runOut(1 / frames, 0.3f, 0.2f), 10);
    }
}

TEST(ScrollView, ATouchThatStopsItPressesNothingUnlessItSeemsToStand) {
    Bench bench;
    auto view = ScrollView::create({200, 400});
    view->setScrollSize({200, 9000});
    bench.show(view);
    bool isPressed = false;
    view->add(Node::create())
        ->listenTouches({.began = [&](const Touch&) { return isPressed = true; },
                         .moved = [&](const Touch& touch) { isPressed &= !touch.isDrag; },
                         .swallows = false});

    const auto flick = [&] { bench.drag({100, 100}, {100, 300}); };
    const auto pullAndRest = [&] {
        bench.press({100, 100});
        bench.move({100, 300});
        bench.run(0.3f);
        bench.release();
    };
    const auto scroll = [&] { view->scrollTo({0, -4000}, 1); };
    const struct {
        const char* name;
        float from;
        std::function<void()> move;
        float seconds; // until the touch
        bool presses;
    } cases[] = {
        {"at rest", -8000, [] {}, 0.1f, true},
        {"after a flick", -8000, flick, 0.1f, false},
        {"still gliding", -8000, flick, 0.6f, false},
        {"nearly at rest", -8000, flick, 0.9f, true},
        {"on its way back from beyond the edge", 0, pullAndRest, 0.1f, false},
        {"scrolled by the program", -8000, scroll, 0.5f, false},
    };
    for (const auto& [name, from, move, seconds, presses] : cases) {
        view->setOffset({0, from});
        move();
        bench.run(seconds);
        bench.press({100, 200});
        EXPECT_EQ(isPressed, presses) << name;
        bench.release();
        bench.run(1);
    }
}

TEST(ScrollView, FollowsTheNewestFingerWhichPressesNothingWhileTheContentMoves) {
    Bench bench;
    auto view = ScrollView::create({200, 400});
    view->setScrollSize({200, 9000});
    bench.show(view);
    view->setOffset({0, -8000});
    bool isPressed = false;
    view->add(Node::create())
        ->listenTouches({.began = [&](const Touch&) { return isPressed = true; },
                         .moved = [&](const Touch& touch) { isPressed &= !touch.isDrag; },
                         .swallows = false});
    bench.press({100, 100}, 0);
    bench.move({100, 160}, 0);
    bench.step();
    bench.press({50, 100}, 1);
    EXPECT_FALSE(isPressed);
    bench.move({100, 200}, 0);
    EXPECT_EQ(view->offset().y, -7940);
    bench.move({50, 150}, 1);
    EXPECT_EQ(view->offset().y, -7890);
    bench.release(1);
    bench.move({100, 230}, 0);
    EXPECT_EQ(view->offset().y, -7860);

    bench.run(0.3f); // the finger rests
    bench.press({50, 100}, 1);
    EXPECT_TRUE(isPressed);
}

TEST(ScrollView, KeepsItsContentNodeAndLetsGoOfAFingerWhenItIsTakenAway) {
    Bench bench;
    auto view = ScrollView::create({200, 400});
    view->setScrollSize({200, 2000});
    view->add(Node::create())->setName("row");
    EXPECT_TRUE(view->childNamed("row"));
    view->removeAllChildren();
    EXPECT_FALSE(view->childNamed("row"));

    bench.show(view);
    bench.press({100, 300});
    view->removeFromParentAndCleanup(false);
    bench.release();
    bench.show(view);
    bench.drag({100, 300}, {100, 200});
    EXPECT_NEAR(view->offset().y, -100, 0.1);
}

TEST(ScrollView, ScrollsUnderAListenerThatDoesNotSwallow) {
    Bench bench;
    auto view = ScrollView::create({200, 400});
    view->setScrollSize({200, 2000});
    view->setOffset({0, -800});
    auto button = Node::create();
    int moves = 0;
    button->listenTouches({.began = [](const Touch&) { return true; },
                           .moved = [&](const Touch&) { ++moves; },
                           .swallows = false});
    view->addChild(button);
    bench.show(view);
    bench.drag({100, 100}, {100, 200});
    EXPECT_GT(moves, 0);
    EXPECT_GT(view->offset().y, -800);
}

} // namespace
