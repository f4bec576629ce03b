/*
 * Plays whole runs in the game itself, from the first tap to the panels after a crash, in several
 * window sizes. An empty run gets its things one by one through send, so a test decides what the
 * ball meets, while the seeded runs let the game choose. After a crash the path leads through the
 * revive panel or straight to the game over panel, and then to the title. Ads, the quit dialog and
 * the mine around the game may interrupt at each of these points, and the tests check that nothing
 * moves, pays or sounds while it should not.
 */
#include "balljump/chests/PGBoard.h"
#include "balljump/run/RevivePanel.h"
#include "engine/nodes/Skeleton.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/tree/Random.h"
#include "host/ads/HostAds.h"
#include "minigames/MinigameLauncher.h"
#include "support/BallJumpGame.h"
#include "support/TestWindows.h"

#include <gtest/gtest.h>

#include <span>

// Doesn't wait as `look` does: a run takes taps even right after a window has closed.
static void jumpAt(BallJumpGame& game, Vec2 thumb) {
    // The count must rise on the press itself, before another frame has run.
    const int before = game.state().jumps;
    game.press(thumb);
    game.release();
    EXPECT_EQ(game.state().jumps, before + 1);
}

TEST(BallJumpRun, TheBallJumpsThreeTimesFromTheNextFrameOnAndEveryTapScores) {
    for (const TestWindow& window : kTestWindows) {
        SCOPED_TRACE(window.name);
        BallJumpGame game({.window = window.size, .safeArea = window.safeArea});
        game.startEmptyRun();
        const float rest = game.ball().position().y;
        EXPECT_NEAR(game.ball().toWindow({}).y, window.safeArea.center().y - 52 * game.app.deviceScale, 0.5);
        EXPECT_EQ(game.played("land.mp3"), 0) << "the first landing is silent";

        game.player.tap();
        game.step();
        EXPECT_GT(game.ball().position().y, rest + 10);
        for (int jump = 1; jump <= 3; ++jump) {
            // Each further tap waits until the ball stops rising. The jumps then add their full
            // height of 140, and the tops lie at 140, 280 and 420 above the rest.
            while (game.ball().body()->velocity().y > 0)
                game.step();
            EXPECT_NEAR(game.ball().position().y, rest + 140 * jump, 5);
            game.player.tap();
        }
        EXPECT_LE(game.ball().body()->velocity().y, 0) << "there is no fourth jump";
        game.run(1);
        // Four taps were made, and the last one scores although it is no jump.
        EXPECT_TRUE(game.label("4"));
        for (const char* sound : {"jump.mp3", "jump2.mp3", "jump3.mp3", "land.mp3"})
            EXPECT_EQ(game.played(sound), 1) << sound;
        game.player.tap();
        EXPECT_EQ(game.played("jump.mp3"), 2);
    }
}

// title/obstacles.csv and `SpawnRules::kKinds` must name the same heights.
TEST(BallJumpRun, EachObstacleStandsOnTheRoadAndEndsARunWithoutATouch) {
    BallJumpGame game({.window = {720, 1280}});
    game.app.deviceScale = 1;
    game.startEmptyRun();
    // The table begins with the obstacles and the ring is the last of them, so the span takes it
    // in and leaves out what follows.
    for (const SpawnKind& kind : std::span(SpawnRules::kKinds).first(SpawnRules::kRing + 1)) {
        SCOPED_TRACE(kind.name);
        game.send(kind.name);
        ASSERT_TRUE(game.player.hasCrashed());
        Node& thing = *game.ball().parent()->childNamed(kind.name);
        const std::vector<Vec2>& corners = thing.body()->shapes().at(0).corners;
        // The first two corners of the shape are its lower edge, and their middle is where the
        // thing stands.
        const Vec2 foot = thing.position() + (corners[0] + corners[1]) * 0.5f - game.ball().position();
        // The road rises by 2 for every 7 across. Taking that out leaves the same -48 wherever the
        // thing met the ball: 70 to the right, the foot has to be at -28.
        EXPECT_NEAR(foot.y - foot.x * 2 / 7, -48, 1);

        thing.removeFromParent();
        // The crash has already scheduled the end of the run. It is cancelled before the revive,
        // or it would end the run while the next obstacle is on its way.
        JumpGameScene::sharedManager()->cancel("gameOverCall");
        JumpGameScene::sharedManager()->revive();
        // 42 steps of 0.05 seconds are 2.1 seconds, time for the revived ball to come to rest on
        // the road.
        for (int i = 0; i < 42; ++i)
            game.step(0.05f);
    }
    EXPECT_EQ(PhysicsWorld::of(game.ball()).bodyCount(), 3) << "the ring's back half has reached the sweeper";
}

TEST(BallJumpRun, InAWideWindowThingsComeToTheBallAsOnATablet) {
    std::optional<float> onTablet;
    for (const Size window : {Size{1536, 2048}, {1800, 2880}, {2048, 2732}}) {
        SCOPED_TRACE(window.width);
        BallJumpGame game({.window = window});
        game.startEmptyRun();
        game.send("menuCoin");
        EXPECT_EQ(game.state().coins, 1);
        game.send("small");
        ASSERT_TRUE(game.player.hasCrashed());
        const Vec2 way = game.ball().parent()->childNamed("small")->position() - game.ball().position();
        const float height = way.y - way.x * 2 / 7;
        // The first window has nothing to compare with and passes against itself. Each later one
        // is compared with the window before it.
        EXPECT_NEAR(height, onTablet.value_or(height), 1);
        onTablet = height;
    }
}

TEST(BallJumpRun, AGoodPlayerGetsThrough) {
    BallJumpGame game;
    // The seed is set after the game is built and before the run, so that the same things come
    // each time.
    Random::seed(3);
    game.startRun();
    EXPECT_TRUE(BallJumpPlayer(game, 1 / 30.0f).play(60));
}

TEST(BallJumpRun, GoodRunsBringTheBoardTwiceAndThenTheBoxes) {
    BallJumpGame game({.adsReady = true});
    Random::seed(4);
    for (int run = 1; run <= 3; ++run) {
        game.player.playOnce(25);
        ASSERT_TRUE(game.label("Tri Hop"));
        EXPECT_EQ(game.played("box-open.mp3"), run);
        // The first two good runs bring the board and the third brings the boxes, so the event is
        // expected 0, 0 and then 1 time.
        EXPECT_EQ(game.sent("HtxgameendFreegiftshow"), run == 3);
    }
    game.player.useKeys();
    EXPECT_EQ(PGBoard::getUnlockedKeysAmount(), 0);
}

TEST(BallJumpRun, ShieldAndBoostProtectForTheirTime) {
    BallJumpGame game({.settings = {{"puzzleGameUnlockedKeysAmount", "1"}}});
    game.startEmptyRun();
    game.send("menuKey");
    game.send("menuCoin");
    EXPECT_EQ(PGBoard::getUnlockedKeysAmount(), 2);
    EXPECT_EQ(game.state().score, 1);

    game.send("shield");
    EXPECT_EQ(game.state().ball, RunState::Ball::Shielded);
    game.send("small");
    EXPECT_EQ(game.state().ball, RunState::Ball::Blinking);

    // A boost that is caught during the blink outlasts it and ends in its own time.
    game.ball().collitionResponse(RunTag::kBoost);
    game.run(3);
    // The blink is over and the ball is fully visible, but the boost must still protect it from
    // the next obstacle.
    EXPECT_EQ(game.all<Skeleton>().back()->opacity(), 255);
    game.send("large");
    EXPECT_EQ(game.state().ball, RunState::Ball::Boosted);
    EXPECT_EQ(game.state().speed(), 36);
    game.run(2);
    // Normal speed is back by now, and two seconds later the protection has gone as well.
    EXPECT_EQ(game.state().speed(), 12);
    game.run(2);
    EXPECT_EQ(game.state().ball, RunState::Ball::Plain);

    game.send("small");
    ASSERT_TRUE(game.player.hasCrashed());
    game.player.tap();
    // The ball still answers each touch with true after the crash, so the values below are what
    // show that nothing was gained.
    for (const int tag : {RunTag::kBoost, RunTag::kShield, RunTag::kCoin, RunTag::kKey})
        EXPECT_TRUE(game.ball().collitionResponse(tag));
    EXPECT_EQ(game.state().speed(), 0);
    EXPECT_EQ(game.state().score, 1);
    EXPECT_EQ(PGBoard::getUnlockedKeysAmount(), 2);
}

TEST(BallJumpRun, ARunThatIsRevivedTwiceIsCountedAndPaidOnce) {
    BallJumpGame game({.remote = {{"bannerAdType", "3"}}, .adsReady = true});
    game.run(1);
    game.startEmptyRun();
    EXPECT_TRUE(HostAds::isBannerShown());
    for (int life = 1; life <= 3; ++life) {
        game.send("menuCoin");
        game.send("small");
        game.player.crash();
        // The scores are 1, 3 and 5: the first life has just its coin, and each later one adds the
        // jump after the revive and another coin.
        const std::string score = std::to_string(2 * life - 1); // each life's coin and each revive's jump
        EXPECT_TRUE(game.label("SCORE: " + score) && game.label("BEST: " + score));
        EXPECT_FALSE(HostAds::isBannerShown());
        const Vec2 ring = game.middle(*MainScreen::named(game, "btnRevive").at(0));
        // One tap in the first life, two in the second and three in the third, all on the same
        // spot.
        for (int tap = 0; tap < life; ++tap) // hasty taps bring only one ad
            game.tap(game.look(ring));
        if (life == 3)
            break;
        game.watchAd();
        EXPECT_FALSE(game.shows<RevivePanel>());
        // The thumb is still where the button was, and the tap there must already be a jump.
        jumpAt(game, ring);
        game.run(2.1f);
        EXPECT_NEAR(game.ball().position().y, 480 - 52, 0.5);
    }
    game.closeAd();
    // Ten seconds are longer than the whole countdown, so a countdown that still ran would have
    // ended the run and paid the coins.
    game.step(10);
    game.step();
    EXPECT_EQ(game.gems(), 100) << "a video that was closed early leaves the countdown stopped";
    game.tap("Skip");
    game.closeAd();
    EXPECT_EQ(game.sent("gaeHTX_ShowInterstitial"), 1);
    // The three coins, one from each life, are paid as gems once, when the run really ends.
    EXPECT_EQ(game.gems(), 103);
    EXPECT_TRUE(game.label("103"));
    EXPECT_EQ(Universal::getGamesPlayed(), 1);

    // In the next run the world moves again. This time the countdown for the revive runs out.
    game.player.tap();
    game.send("small");
    game.player.crash();
    game.step(4.4f);
    EXPECT_FALSE(game.label("Skip"));
    // 4.4 + 1.7 = 6.1 seconds without a tap are enough to end the run. No coin was caught, so the
    // gems stay at 103, and the best score of 5 stands.
    game.step(1.7f);
    game.closeAd();
    EXPECT_TRUE(game.shows<JumpGameOver>());
    EXPECT_EQ(game.gems(), 103);
    EXPECT_EQ(Universal::getGamesPlayed(), 2);
    EXPECT_EQ(Universal::getHighScore(), 5);
}

TEST(BallJumpRun, NoneStartsWhileTheInterstitialAfterTheLastOneIsUnderWay) {
    BallJumpGame game({.adsReady = true, .ads = {{"interstitial", "failed 999"}}}); // does not come
    JumpTitleScene::prepareGame();
    JumpGameOver::createGameOverScene();
    game.run(1);
    game.player.tap();
    EXPECT_FALSE(JumpGameScene::sharedManager());
    // One second after the end the tap is still held back. By 3.5 seconds the game has given up on
    // an ad that does not come, so a missing ad cannot block the next run for good.
    game.run(2.5f);
    game.player.tap();
    EXPECT_TRUE(JumpGameScene::sharedManager());
}

TEST(BallJumpRun, StandsStillUnderTheQuitDialog) {
    BallJumpGame game({.adsReady = true});
    game.run(1);
    game.startEmptyRun();
    Vec2 no;
    const auto lookAtTheDialog = [&] {
        game.back();
        // Eight seconds are enough for the obstacle to reach the ball, and longer than the
        // countdown for the revive. Either would show if time went on under the dialog.
        game.run(8);
        no = game.middle(*game.label("No"));
        game.tap(no);
        game.step();
    };
    SpawnManager::sharedManager()->addObstacle(SpawnRules::kKinds[0]);
    lookAtTheDialog();
    jumpAt(game, no);
    EXPECT_FALSE(game.player.hasCrashed());
    game.player.crash();
    ASSERT_TRUE(game.shows<RevivePanel>());
    lookAtTheDialog();
    EXPECT_TRUE(game.shows<RevivePanel>());
    // The countdown goes on once the dialog is closed, and now the panel does run out.
    game.run(6);
    EXPECT_FALSE(game.shows<RevivePanel>());
}

TEST(BallJumpRun, TheMineIsHiddenAndSilentFromTheTitleToTheCross) {
    BallJumpGame game({.ads = {{"load", "failed 0"}}});
    const std::string mineMusic = "bg-music-idle-games.mp3";
    const long before = game.played(mineMusic);
    ASSERT_TRUE(MinigameLauncher::start(HubId::kBallJump));
    game.step();
    game.player.tap();
    game.player.crash();
    ASSERT_TRUE(game.shows<JumpGameOver>()) << "without a video there is no revive";
    MainScreen::tapButton(game, "btnShop");
    // Back has to close the shop and return to the title. The quit dialog would show up among the
    // texts.
    game.back();
    game.step();
    EXPECT_TRUE(game.shows<JumpTitleScene>());
    EXPECT_EQ(game.texts(), std::vector<std::string>{"Tap to play"})
        << "nothing of the HUD, and no quit dialog";
    EXPECT_TRUE(game.app.isGameScreenOpen);
    EXPECT_EQ(game.played(mineMusic), before);

    game.player.close();
    EXPECT_FALSE(game.app.isGameScreenOpen);
    // The music of the mine starts once more, and only after the cross was tapped.
    EXPECT_EQ(game.played(mineMusic), before + 1);
    EXPECT_TRUE(game.label("Tri Hop"));
    // A body left behind would stay in the physics world of the HUD after the game is gone.
    EXPECT_EQ(PhysicsWorld::of(*game.app.hud).bodyCount(), 0);
}
