/*
 * Opens the chest board and the reward boxes from the places that lead to them, and checks keys,
 * videos, payouts and the events that are sent. On the board a chest costs a key, a completed
 * video brings three keys, and one more key comes free after a wait. Of the three boxes the first
 * is free and the others cost a video each. Most tests start from 100 gems and pass through an ad
 * that is completed, closed early or missing, since the reward must follow only the completed one.
 */
#include "balljump/chests/PGBoard.h"
#include "battle/result/FightWinLoose.h"
#include "data/DailyTaskData.h"
#include "data/MapData.h"
#include "engine/tree/Clock.h"
#include "support/BallJumpGame.h"
#include "support/DailyPlayer.h"
#include "support/PromoPlayer.h"
#include "ui/HudLayers.h"

#include <gtest/gtest.h>

namespace {

void openBoard(BallJumpGame& game) {
    MainScreen::tapButton(game, "btnFreeRewards");
    game.run(0.6f);
}

// Ends a good run. Turn 0 brings the chest board, turn 2 the boxes.
void endRun(int turn) {
    Settings::setInt("htxGameEndPanelNum", turn);
    JumpTitleScene::prepareGame();
    // A score of 20 is the lowest that counts as a good run, so the stored turn decides which
    // pop-up comes.
    Universal::SCORE = 20;
    JumpGameOver::createGameOverScene();
}

} // namespace

TEST(ChestBoard, NineChestsPayFiftyGemsForThreeKeysAndTwoVideos) {
    BallJumpGame game({.adsReady = true});
    openBoard(game);
    const std::vector<ChestSlot*> slots = game.all<ChestSlot>();
    game.tap(*slots[8]);
    const int first = game.gems() - 100;
    EXPECT_TRUE(first > 0 && first < 15)
        << "paid at the tap, and the last chest does not hold the last prize";
    game.run(1.2f);
    // After 1.2 seconds the last chest is still opening, so this tap on another one is lost. The
    // tap 0.2 seconds later hits the chest that was already paid for. Neither uses a key, which
    // the six ad icons below confirm: 9 chests less 3 opened.
    game.tap(*slots[0]);
    game.run(0.2f);
    game.tap(*slots[8]);
    EXPECT_EQ(game.played("tap-reward.mp3"), 1) << "no tap counts while a chest opens, or on an open one";

    game.player.openChest();
    game.player.openChest();
    EXPECT_EQ(MainScreen::named(game, "adIcon").size(), 6u);
    // Closing the ad early brings no keys but still counts as a click. With the two completed
    // videos that makes three clicks and two completions, and 3 + 2 * 3 keys open the nine chests.
    game.tap("Get 3");
    game.closeAd();
    EXPECT_EQ(PGBoard::getUnlockedKeysAmount(), 0);
    while (game.player.openChest()) {
    }
    EXPECT_EQ(game.gems(), 150);
    EXPECT_EQ(game.sent("gaeIdle_RWBtnClicked_PGBoard_GameHud"), 3);
    EXPECT_EQ(game.sent("gaeIdle_AllRwAdWatchCompleted"), 2);

    game.run(3);
    EXPECT_TRUE(game.label("150"));
    EXPECT_FALSE(game.label("Get 3"));
    game.tap("OK");
    EXPECT_FALSE(game.shows<PGBoard>());
}

TEST(ChestBoard, TheFreeKeyCountsFromTheTapByTheWallClockAndOverARestart) {
    const TemporaryFolder folder;
    int tapped = 0;
    {
        BallJumpGame game(
            {.saveSql = ";", .settings = {{"puzzleGameUnlockedKeysAmount", "1"}}, .folder = folder.path});
        openBoard(game);
        // These 500 seconds pass before the key is used. If the wait counted from the start of the
        // game, the free key would already be due at the tap.
        Clock::advance(500);
        tapped = Clock::now();
        game.tap(*game.all<ChestSlot>().at(0));
        game.player.close();
    }
    BallJumpGame game({.folder = folder.path});
    Clock::fix(tapped + 60);
    openBoard(game);
    EXPECT_TRUE(game.label("1 key in 02:00s") || game.label("1 key in 01:59s"));
    // 60 + 118 seconds and the short runs come to about 179 of the 180 seconds, so the video is
    // still offered. The three seconds that follow carry the clock past the end.
    Clock::advance(118);
    game.run(0.5f);
    EXPECT_TRUE(game.label("Get 3"));
    game.run(3);
    EXPECT_TRUE(game.label("Select a Chest"));
    EXPECT_EQ(PGBoard::getUnlockedKeysAmount(), 1);
    EXPECT_TRUE(MainScreen::named(game, "adIcon").empty());
}

TEST(ChestBoard, EachOpenerHasItsPlacementAndTheGiftsBringThreeKeys) {
    const struct {
        const char* placement;
        void (*open)(BallJumpGame&);
        int keys;
    } cases[] = {
        {"HTXEnd", [](BallJumpGame&) { endRun(0); }, 3},
        {"Campaign_Battle",
         [](BallJumpGame& game) {
             MapData::setCompleteMapDataToBattle(3);
             game.app.hud->add(FightWinLoose::create({1, 1, 4, "1,100", false, nullptr}, true),
                               HudLayers::kPanel);
         },
         3},
        {"BallShop", [](BallJumpGame&) { PGBoard::loadPGBoardPanel(PGBoard::CallFrom::BallShop); }, 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.placement);
        BallJumpGame game({.settings = {{"puzzleGameUnlockedKeysAmount", "0"}},
                           .adsReady = true,
                           .ads = {{"interstitial", "failed 0"}}});
        c.open(game);
        // The board may come only after an interstitial has failed or a panel has played out, so
        // the loop waits for it, with a limit that keeps a broken opener from hanging the test.
        for (int i = 0; i < 2000 && !game.shows<PGBoard>(); ++i)
            game.step();
        game.closeAd();
        game.run(0.6f);
        EXPECT_EQ(PGBoard::getUnlockedKeysAmount(), c.keys);
        // One chest more than there are keys, so that the last one needs a video and sends the
        // placement once. With three keys that is the fourth chest, with none the first.
        for (int i = 0; i <= c.keys; ++i)
            game.player.openChest();
        EXPECT_EQ(game.sent(std::string("gaeIdle_RWBtnClicked_PGBoard_") + c.placement), 1);
        game.player.close();
        EXPECT_EQ(game.label("Market") != nullptr, c.placement == std::string("BallShop"));
        // When the game over panel is still there below the board, it must show the gems won on
        // the board as well.
        EXPECT_TRUE(!game.shows<JumpGameOver>() || game.label(std::to_string(game.gems())));
    }
}

// The game stands still under a network's ad, but keeps running under its own ad, which is a panel.
TEST(ChestBoard, TheOwnAdBringsKeysTooAndStartsNoRunBelow) {
    BallJumpGame game;
    endRun(0);
    game.run(0.6f);
    // The three keys have to be used up first, because the video is offered only without keys.
    for (int i = 0; i < 3; ++i)
        game.player.openChest();
    game.tap("Get 3");
    ASSERT_TRUE(game.shows<OwnAdPanel>());
    PromoPlayer::watchAnyAd(game);
    EXPECT_EQ(PGBoard::getUnlockedKeysAmount(), 3);
    // The event counts completed ads of the networks, so an own ad brings the keys without it.
    EXPECT_EQ(game.sent("gaeIdle_AllRwAdWatchCompleted"), 0);
    EXPECT_TRUE(game.label("Select a Chest"));
    EXPECT_FALSE(JumpGameScene::sharedManager());
}

TEST(ChestBoard, TheDailyTaskOpensItAndCountsItsChests) {
    constexpr int kThreeChests = 5; // a task of the second day
    BallJumpGame game({.adsReady = true});
    DailyTaskData::unlockNewDailyData(1);
    Clock::advance(24 * 60 * 60);
    for (const int type : {DailyTaskData::MineLevelUp, DailyTaskData::BattleWon})
        DailyTaskData::currentDailyTaskComplete(type, true);
    DailyPlayer::open(game);
    DailyPlayer::showDay(game, 2);
    ASSERT_TRUE(DailyPlayer::press(game, "Play"));
    game.run(0.6f);
    // The count is read before each chest, so it goes 0, 1, 2, 3. The fourth chest finds no key
    // left and brings the single click on a video.
    for (int i = 0; i < 4; ++i) {
        EXPECT_EQ(DailyTaskData::getDailyTaskData(kThreeChests)->myTask->taskComplete, i);
        game.player.openChest();
    }
    EXPECT_EQ(game.sent("gaeIdle_RWBtnClicked_PGBoard_DailyTask"), 1);
}

TEST(RewardBoxes, ThreeCostTwoVideosAndTheEndPanelShowsWhatTheyGave) {
    BallJumpGame game({.adsReady = true, .ads = {{"interstitial", "failed 0"}}});
    endRun(2);
    game.press(Vec2{320, 300});
    // A second finger goes down on the shop button while the first still rests on the title, so
    // both paths to the screen below are tried at once.
    game.press(*MainScreen::named(game, "btnShop").at(0), 1);
    game.run(0.5f);
    game.release();
    game.release(1);
    game.tap(Vec2{320, 150});
    EXPECT_FALSE(JumpGameScene::sharedManager()) << "no touch starts a run under the boxes";

    game.player.openChest();
    const int afterFirst = game.gems();
    // A video that is closed early leaves the box shut and the gems as they were. It is the first
    // of three clicks; the two boxes that cost a video bring the others.
    game.tap("OPEN");
    game.closeAd();
    game.run(1);
    EXPECT_EQ(game.gems(), afterFirst);
    while (game.player.openChest()) {
    }
    EXPECT_EQ(game.sent("gaeIdle_RWBtnClicked_HTXGOBestReward"), 3);
    EXPECT_EQ(game.sent("gaeHTXGOBestReward_BestItemClicked"), 1);

    game.tap("OK");
    int shown = 0;
    // std::stoi accepts the leading plus sign, so "+12" adds 12. Gems and cash go into one sum,
    // which is compared with what both wallets gained over their first 100 and 1000.
    for (const std::string& text : game.texts())
        shown += text.starts_with("+") ? std::stoi(text) : 0;
    EXPECT_EQ(shown, game.gems() - 100 + std::stoi(MainScreen::cash()) - 1000);
    EXPECT_TRUE(game.label(MainScreen::gems()));
}

TEST(RewardBoxes, TheBoxWhoseTapStartedTheVideoOpens) {
    BallJumpGame game({.adsReady = true, .ads = {{"interstitial", "failed 0"}}});
    endRun(2);
    game.run(0.5f);
    game.player.openChest();
    std::vector<ChestSlot*> closed = game.all<ChestSlot>();
    std::erase_if(closed, [](const ChestSlot* box) { return !box->isClosed(); });
    // The first tap starts the video and the second must not change which box it is for.
    for (const ChestSlot* box : closed)
        game.tap(*box);
    game.watchAd();
    EXPECT_TRUE(!closed.at(0)->isClosed() && closed.at(1)->isClosed());
}

TEST(RewardBoxes, ASecondRewardForOneBoxOpensAnotherOrNothing) {
    BallJumpGame game({.adsReady = true, .ads = {{"interstitial", "failed 0"}}});
    endRun(2);
    game.run(0.5f);
    game.player.openChest();
    game.player.openChest();
    // Two boxes are open, so the first extra reward has only the third box to open and the second
    // finds none. Three item clicks in total show that no box paid twice.
    for (int i = 0; i < 2; ++i) {
        Settings::setBool("isAdWatchCompleted", true);
        game.all<JumpChestPopUp>().at(0)->provideContentForConditionalAd("");
    }
    game.run(1);
    EXPECT_EQ(game.sent("gaeHTXGOBestReward_ItemClicked"), 3);
    EXPECT_TRUE(game.label("OK"));
}
