#include "ui/HudNode.h"

#include "ui/HudLayers.h"
#include "ui/Stage.h"
#include "ui/StorePanel.h"

#include <gtest/gtest.h>

using Cover = Stage;

TEST_F(Cover, KeepsTheMainScreenUnseenAndUntouchedUntilItCloses) {
    const auto hud = bench.show(HudNode::create(), 1);
    int taps = 0;
    const auto addButton = [&](int z) {
        const auto button = hud->add(Node::create(), z);
        button->listenTouches({.began = [&](const Touch&) { return ++taps > 0; }});
        return button;
    };
    const auto mine = addButton(HudLayers::kMine);
    const auto game = hud->add(makeNode<StorePanel>(), HudLayers::kButtons);
    game->coverMainScreen();
    const auto lateButton = addButton(HudLayers::kButtons), guide = addButton(HudLayers::kPanel);
    const auto result = hud->add(makeNode<StorePanel>(), HudLayers::kButtons);
    const auto notice = hud->add(Node::create(), HudLayers::kOverlay);

    bench.tap(Vec2{10, 10});
    EXPECT_EQ(taps, 0);
    EXPECT_FALSE(mine->isShown() || lateButton->isShown() || guide->isShown());
    EXPECT_TRUE(game->isShown() && result->isShown() && notice->isShown());

    game->removeFromParent();
    bench.tap(Vec2{10, 10});
    EXPECT_EQ(taps, 1);
    EXPECT_TRUE(mine->isShown());
}
