#include "support/WalkPlayer.h"

#include "features/walk/ProductHabitat.h"
#include "host/MineWords.h"
#include "support/MainScreen.h"
#include "support/PreparedSaves.h"

using namespace WalkPlayer;
using Stage = GameView::Stage;

namespace {

struct WalkGame : WholeGame {
    explicit WalkGame(const GameSetup& setup = {}) : WholeGame(setup) { enter(); }

    void enter() {
        MineWords::walk();
        step();
    }
};

} // namespace

TEST(WalkMode, TheErrandGoesStopByStopAndLeavesTheMineAsItWas) {
    WalkGame game({.saveSql = preparedSave("running")});
    const auto mine = [&] {
        return MainScreen::cash() + MainScreen::gems() +
               game.saved("SELECT group_concat(box_cash) FROM idle_my_item");
    };
    const std::string before = mine();

    stopOn(game, *world().stash); // the walker crosses the plot without a stop
    EXPECT_EQ(world().stage(), Stage::GoToPlot);
    stopOn(game, *world().plot);
    EXPECT_FALSE(world().plot->isLocked());
    EXPECT_EQ(game.texts(), std::vector<std::string>{"100"});
    EXPECT_EQ(world().stage(), Stage::GoToStash);
    stopOn(game, *world().stash);
    stopOn(game, *world().plot);
    game.run(1.2f);
    EXPECT_TRUE(game.label("100"));
    game.run(3);
    EXPECT_EQ(game.texts(), std::vector<std::string>{"200"});
    EXPECT_TRUE(MainScreen::named(game, "pathArrow").empty());
    EXPECT_EQ(mine(), before);

    MainScreen::tapButton(game, "btnLeaveWalk");
    game.step();
    EXPECT_FALSE(GameScene::sharedManager());
    for (int i = 0; i < 30; ++i)
        game.step(0.5f);
    EXPECT_NE(mine(), before);
    game.enter();
    EXPECT_TRUE(world().plot->isLocked() && game.label("200"));
}

TEST(WalkMode, TwoFingersZoomWithinTheLimitsAndTheWalkerKeepsOffTheEdge) {
    WalkGame game;
    const struct {
        float from, to, zoom;
    } pinches[] = {{280, 240, 1.2f}, {0, 100, 1.2f}, {100, 0, 1.2f}, {200, 20, 1}, {50, 250, 1.4f}};
    for (const auto& p : pinches) {
        pinch(game, p.from, p.to);
        EXPECT_NEAR(world().getZoomScale(), p.zoom, 0.001f) << p.from << " to " << p.to;
    }

    game.press(Steering::home());
    game.move(Steering::home() - Vec2{200, 0});
    game.run(4);
    EXPECT_NEAR(world().player->position().x, 102, 2);
    EXPECT_NEAR(world().position().x, 0, 0.01f);
}
