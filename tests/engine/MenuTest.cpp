#include "engine/nodes/Menu.h"
#include "engine/nodes/Controls.h"
#include "engine/nodes/Sprite.h"
#include "support/Bench.h"

#include <gtest/gtest.h>

namespace {

std::shared_ptr<Sprite> picture(Size size) {
    auto sprite = Sprite::create();
    sprite->setContentSize(size);
    return sprite;
}

struct MenuTest : testing::Test {
    Bench bench;
    std::shared_ptr<MenuItem> item = MenuItem::create(picture({100, 40}), picture({100, 40}));
    int taps = 0;

    void SetUp() override {
        item->setCallback([this](MenuItem&) { ++taps; });
    }
};

TEST_F(MenuTest, CountsItsItemsFromItsPositionWhateverTheAnchor) {
    auto menu = bench.show(Menu::create({item}));
    item->setPosition(-320, -480);
    EXPECT_EQ(item->toWindow({50, 20}), (Vec2{0, 0}));
    menu->setAnchor({0.5f, 0.5f});
    menu->setPosition(0, 0);
    item->setPosition(10, 20);
    EXPECT_EQ(item->toWindow({50, 20}), (Vec2{10, 20}));
}

TEST_F(MenuTest, RunsTheCallbackOnlyWhenTheFingerIsReleasedOnTheItem) {
    auto menu = bench.show(Menu::create({item}));
    menu->setPosition(200, 200);
    bench.press({200, 200});
    EXPECT_TRUE(item->isSelected());
    bench.move({200, 300});
    EXPECT_FALSE(item->isSelected());
    bench.release();
    EXPECT_EQ(taps, 0);

    bench.press({200, 200});
    bench.move({200, 300});
    bench.move({210, 205});
    bench.release();
    EXPECT_EQ(taps, 1);

    bench.tap({248, 182}); // the finger rolls off the item's corner
    EXPECT_EQ(taps, 2);

    bench.press({200, 200});
    bench.cancel();
    EXPECT_EQ(taps, 2);
    EXPECT_FALSE(item->isSelected());

    item->setEnabled(false);
    bench.tap({200, 200});
    item->setEnabled(true);
    bench.press({200, 200});
    menu->parent()->setVisible(false); // under the finger
    bench.release();
    bench.tap({200, 200});
    EXPECT_EQ(taps, 2);
}

TEST_F(MenuTest, AFingertipThatTheGlassTakesForTwoPressesOnceAndReachesNothingBelow) {
    const auto menu = bench.show(Menu::create({item}));
    int below = 0;
    menu->parent()->listenTouches({.began = [&](const Touch&) { return ++below > 0; }});
    const Vec2 place = bench.middle(*item);
    for (const int firstToLift : {0, 1}) {
        taps = 0;
        bench.press(place, 0);
        bench.press(place + Vec2{15, 0}, 1);
        bench.release(firstToLift);
        bench.release(1 - firstToLift);
        EXPECT_EQ(taps, 1);
    }
    EXPECT_EQ(below, 0);
}

TEST_F(MenuTest, AnswersAgainAfterItWasTakenAwayUnderAFinger) {
    const auto menu = Menu::create({item});
    bench.show(menu);
    bench.press(*item);
    menu->removeFromParentAndCleanup(false);
    bench.release();
    bench.show(menu);
    EXPECT_FALSE(item->isSelected());
    bench.tap(*item);
    EXPECT_EQ(taps, 1);
}

TEST_F(MenuTest, OfTwoFingersOnTwoMenusOnlyTheFirstToLiftCounts) {
    const auto other = MenuItem::create(picture({100, 40}), picture({100, 40}));
    other->setCallback([this](MenuItem&) { taps += 10; });
    bench.show(Menu::create({item}));
    bench.show(Menu::create({other}))->setPosition(100, 100);
    bench.press(*item);
    bench.press(*other, 1);
    bench.release(1);
    EXPECT_FALSE(item->isSelected());
    bench.release();
    EXPECT_EQ(taps, 10);
    bench.tap(*item);
    EXPECT_EQ(taps, 11);
}

TEST_F(MenuTest, MayCloseItsOwnPanelAndGoOn) {
    auto panel = Node::create();
    auto menu = Menu::create({item});
    panel->addChild(menu);
    Weak<Node> open = bench.show(panel);
    item->setCallback([this, open](MenuItem& sender) {
        open->removeFromParent();
        taps += sender.tag();
    });
    item->setTag(7);
    panel.reset();
    menu.reset();
    item.reset();
    bench.tap({320, 480});
    EXPECT_EQ(taps, 7);
    bench.step();
    EXPECT_FALSE(open);
}

TEST_F(MenuTest, PassesColourAndOpacityToItsPicturesOnly) {
    auto label = picture({10, 10});
    item->add(label);
    item->setColor({150, 150, 150});
    item->setOpacity(64);
    EXPECT_EQ(item->normalPicture()->color(), (Color{150, 150, 150}));
    EXPECT_EQ(item->selectedPicture()->opacity(), 64);
    EXPECT_EQ(label->color(), kWhite);
    EXPECT_EQ(label->opacity(), 255);

    item->setNormalPicture(picture({60, 60}));
    EXPECT_EQ(item->children().back(), label) << "a new picture lies below the labels";
    EXPECT_EQ(item->contentSize(), (Size{60, 60}));
}

TEST_F(MenuTest, LaysItsItemsOutInRowsAndColumns) {
    auto second = MenuItem::create(picture({60, 20}));
    second->setScale(2);
    auto menu = Menu::create({item, second});
    menu->alignInRow(20);
    EXPECT_EQ(item->position(), (Vec2{-70, 0}));
    EXPECT_EQ(second->position(), (Vec2{60, 0}));
    menu->alignInColumn(10);
    EXPECT_EQ(item->position(), (Vec2{0, 25}));
    EXPECT_EQ(second->position(), (Vec2{0, -25}));
}

TEST_F(MenuTest, SwitchTellsOfTapsAndDragsButNotOfBeingSet) {
    const auto thumb = picture({56, 56});
    auto control = Switch::create(picture({130, 60}), picture({130, 60}), picture({130, 60}), thumb);
    control->setPosition(300, 300);
    bench.show(control);
    std::vector<bool> heard;
    control->setChanged([&](bool on) { heard.push_back(on); });
    control->setOn(false);
    control->setOn(true);
    EXPECT_TRUE(heard.empty());
    bench.tap({320, 300});
    bench.drag({270, 300}, {360, 300});
    bench.drag({330, 300}, {332, 300}); // too short a way for a drag: a tap
    EXPECT_EQ(heard, (std::vector<bool>{false, true, false}));

    for (const int contact : {0, 1}) // of one fingertip
        bench.press({300, 300}, contact);
    bench.release(0);
    bench.run(0.2f); // the thumb has arrived
    bench.move({260, 300}, 1);
    bench.release(1);
    EXPECT_TRUE(control->isOn());
    EXPECT_EQ(thumb->position().x, 102) << "at its end";
}

} // namespace
