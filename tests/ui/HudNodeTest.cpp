/*
 * Puts panels and plain nodes into a HUD and looks at what a panel that covers the main screen
 * does to its neighbours. The first test follows who is shown and who gets a tap, before and after
 * the cover leaves. The second plays a row of covering panels, each with its own large picture,
 * and counts the textures that stay alive.
 */
#include "ui/HudNode.h"

#include "engine/draw/Texture.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Files.h"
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
        // Returning true claims the touch, so one tap raises the count by one although several
        // buttons listen.
        button->listenTouches({.began = [&](const Touch&) { return ++taps > 0; }});
        return button;
    };
    const auto mine = addButton(HudLayers::kMine);
    const auto game = hud->add(makeNode<StorePanel>(), HudLayers::kButtons);
    game->coverMainScreen();
    // Nodes that join after the cover are judged too: plain ones on these layers stay hidden,
    // while a second panel on the same layer shows.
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

TEST_F(Cover, LetsGoOfThePicturesOfEarlierGames) {
    const auto hud = bench.show(HudNode::create(), 1);
    const auto play = [&](const std::string& picture) {
        const auto game = hud->add(makeNode<StorePanel>());
        game->coverMainScreen();
        game->add(Sprite::create(picture));
        game->removeFromParent();
        bench.step();
    };
    bench.writePicture("white.png", 2048, 1024); // 8 MB
    // One file under six names makes six separate textures, 48 MB if all of them stayed.
    const std::string file = Files::readText("white.png");
    for (const char* picture : {"1.png", "2.png", "3.png", "4.png", "5.png", "6.png"}) {
        bench.writeAsset(picture, file);
        play(picture);
    }
    const int pictures = Texture::liveCount();
    EXPECT_LE(pictures, 3);
    // The last but one picture must still be held, so playing it again leaves the count as it was.
    play("5.png");
    EXPECT_EQ(Texture::liveCount(), pictures) << "a game played lately keeps its picture";
}
