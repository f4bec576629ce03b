/*
 * Tests the loading scene's two conditions for handing over to the main scene: a bar that fills in
 * five seconds and start-up work that has ended. The fixture keeps the work back, so a test
 * decides when it runs and on which thread, and counts the hand-overs.
 */
#include "app/IntroScene.h"
#include "app/GameNode.h"
#include "core/PlayQueue.h"
#include "engine/nodes/Progress.h"
#include "support/WholeGame.h"

#include <gtest/gtest.h>

#include <thread>

namespace {

// The loading scene, with a start-up that waits until the test lets it work.
class Loading : public testing::Test {
protected:
    Loading() {
        // Nothing is started here; the job is just kept. Both hooks must be set before launch().
        game.app.startWorker = [this](std::function<void()> given) { work = std::move(given); };
        game.app.createMainScene = [this] { return ++handOvers, GameNode::createScene(); };
        game.launch();
        game.step();
    }

    WholeGame game{{.skipsLoading = false}};
    std::function<void()> work;
    int handOvers = 0;
};

} // namespace

TEST_F(Loading, FillsTheBarBesideTheWorkerAndHandsOverAfterFiveSeconds) {
    bool hostWasHeard = false;
    // Posted before the game node exists; it passes only if the queue holds it back until then.
    PlayQueue::post([&] { hostWasHeard = game.app.gameNode != nullptr; });
    game.run(0.5f);
    std::thread worker(work);
    game.run(2);
    worker.join();
    // Half a second and two more are half of five.
    EXPECT_NEAR(game.all<Progress>().at(0)->percentage(), 50, 1);
    game.run(2.4f);
    EXPECT_EQ(handOvers, 0);
    for (int frame = 0; frame < 12; ++frame) {
        game.step();
        EXPECT_FALSE(game.label("Play"));
        EXPECT_TRUE(game.label("Loading...") || game.app.gameNode->isRunning()) << "an empty frame";
    }
    EXPECT_EQ(handOvers, 1);
    EXPECT_FALSE(IntroScene::sharedManager());
    EXPECT_TRUE(hostWasHeard);
}

TEST_F(Loading, OffersPlayWhileASlowStartUpLasts) {
    game.run(5.1f);
    EXPECT_EQ(game.texts(), std::vector<std::string>{"Play"});
    EXPECT_TRUE(game.all<Progress>().empty());
    game.tap("Play");
    game.run(3);
    EXPECT_EQ(game.texts(), std::vector<std::string>{"Loading..."});
    EXPECT_EQ(handOvers, 0);
    // Play was tapped long ago, so finishing the work is enough.
    work();
    game.run(1);
    EXPECT_EQ(handOvers, 1);
}

TEST_F(Loading, HandsOverOnceWhenWorkerAndBarEndInTheSameFrame) {
    while (!game.label("Play"))
        game.step();
    // No frame passes between the full bar and this call.
    work();
    game.run(1);
    EXPECT_EQ(handOvers, 1);
}
