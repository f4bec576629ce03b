/*
 * Plays the ball shop by taps and drags and checks what a purchase costs, which page it lands on
 * and what a restart brings back. The helpers open the shop, turn a page and let a shuffle run
 * out. A press only begins a purchase; the gems are checked again when the shuffle ends, so
 * results are read after that wait.
 */
#include "balljump/BallShope.h"
#include "data/Resources.h"
#include "support/BallJumpGame.h"

#include <gtest/gtest.h>

namespace {

void openShop(BallJumpGame& game) {
    MainScreen::tapButton(game, "btnTriHop");
    MainScreen::tapButton(game, "btnShop");
}

void waitForShuffle(BallJumpGame& game) {
    for (int i = 0; i < 20; ++i)
        game.step(0.15f);
}

void turnPage(BallJumpGame& game) {
    game.press(Vec2{560, 420});
    // Eleven moves take the finger from 540 down to 140. It rests for 0.2 seconds before it lifts,
    // and the page then has 0.4 seconds to settle.
    for (float x = 540; x > 100; x -= 40)
        game.move({x, 420});
    game.run(0.2f);
    game.release();
    game.run(0.4f);
}

void tapSkin(BallJumpGame& game, int skinId) {
    game.tap(*game.all<ScrollableButton>().at(skinId - BallProperties::kFirstSkin)->picture());
}

} // namespace

TEST(BallShope, AllBallsCost5520GemsAndTheChosenOneOutlastsARestart) {
    const TemporaryFolder folder;
    {
        BallJumpGame game({.saveSql = MainScreen::wallets("0", 6000), .folder = folder.path});
        openShop(game);
        tapSkin(game, 7810);
        EXPECT_EQ(Universal::getSelectedBallCharacterId(), 7809) << "skin 7810 is locked";
        for (int page = 0; page < BallShope::kPages; ++page) {
            for (int i = 0; i < BallShope::kSkinsOnPage; ++i) {
                game.tap("Unlock any");
                waitForShuffle(game);
                EXPECT_EQ((Universal::selectedPngNo - 7809) / BallShope::kSkinsOnPage, page);
            }
            turnPage(game);
        }
        // One of the 24 balls is owned from the start. The other 23 cost 20, 40 and so on up to
        // 460, together 20 * (23 * 24 / 2) = 5520.
        EXPECT_EQ(game.gems(), 480);
        EXPECT_EQ(std::ranges::count(game.texts(), "480"), 2)
            << "the gems, and the next price, though no ball is left to buy";
        tapSkin(game, 7830);
    }
    BallJumpGame game({.folder = folder.path});
    game.startRun();
    EXPECT_EQ(Universal::getCurrentBall().skinId, 7830);
}

TEST(BallShope, AShuffleSurvivesAPressOnAFullPage) {
    BallJumpGame game;
    for (int skinId = 7817; skinId < 7825; ++skinId)
        Universal::setSkinOwned(skinId);
    openShop(game);
    game.tap("Unlock any");
    turnPage(game);
    game.tap("Unlock any");
    waitForShuffle(game);
    // Seven balls are locked on the first page, and their one shuffle makes all 15 sounds. The
    // press on the full page adds none and costs nothing: 100 - 20 = 80.
    EXPECT_EQ(game.played("suffle-derudi.mp3"), 2 * 7 + 1);
    EXPECT_EQ(game.gems(), 80);
    EXPECT_LT(Universal::selectedPngNo, 7817);
}

TEST(BallShope, APressWhileThePagesStillGlideBuysOnThePageThatIsShown) {
    BallJumpGame game;
    openShop(game);
    game.drag({600, 420}, {200, 420});
    game.tap("Unlock any");
    waitForShuffle(game);
    const int won = Universal::selectedPngNo - BallProperties::kFirstSkin;
    EXPECT_EQ(won / BallShope::kSkinsOnPage, 1);
    EXPECT_TRUE(Screen::safeArea().contains(game.all<ScrollableButton>().at(won)->toWindow({})));
}

TEST(BallShope, WithoutTheGemsNothingIsUnlocked) {
    BallJumpGame game;
    openShop(game);
    game.tap("Unlock any");
    // The press was accepted with 100 gems. Taking 81 during the shuffle leaves 19, one short of
    // the price at its end.
    Resources::sharedManager()->addResource(Resources::kGems, -81, true);
    waitForShuffle(game);
    EXPECT_TRUE(game.label("You do not have enough coins to purchase."));
    game.tap("OK");
    game.tap("Unlock any");
    waitForShuffle(game);
    EXPECT_TRUE(game.label("You do not have enough gems to purchase."));
    EXPECT_EQ(game.gems(), 19);
    EXPECT_EQ(Universal::getPurchasePrice(), 20);
}
