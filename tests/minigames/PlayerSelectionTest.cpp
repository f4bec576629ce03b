/*
 * Plays the minigame hub as a user would, from the order of the creature cards to locked games,
 * video unlocks and the first session of a new player. Each test but the first builds a
 * Fairground, whose options set remote values, stored settings and ads from the outset. The tests
 * then touch the window through it or through its player, and read the outcome from named nodes,
 * labels and a few game values. Window y grows upwards, so an upward drag brings lower rows into
 * view.
 */
#include "Fairground.h"

#include "data/Goal.h"
#include "data/records/DBProductInfo.h"
#include "features/goals/GoalHud.h"
#include "minigames/hub/MinigameTable.h"
#include "ui/ProductBody.h"

#include <gtest/gtest.h>

using MainScreen::named;
using MainScreen::tapButton;

namespace {

// To the lower end of the hub.
void scrollDown(Fairground& game) {
    // Three drags of 600 units each reach the end of the hub, and the wait lets the scrolling come
    // to rest before a test measures places.
    for (int i = 0; i < 3; ++i)
        game.drag({320, 200}, {320, 800});
    game.player.wait(3);
}

} // namespace

// With a reach of 5, the levels 1, 3 and 5 come first in falling order, as 5, 3, 1. Those out of
// reach follow in rising order, as 7, 9.
TEST(PlayerSelection, CardsWithinReachComeFirstTheLatestInFront) {
    PlayerSelection::Creatures all;
    for (const int level : {1, 3, 5, 7, 9}) {
        const auto info = std::make_shared<DBProductInfo>();
        info->level = level;
        all.push_back(info);
    }
    std::vector<int> levels;
    for (const auto& info : PlayerSelection::inOrderOfCards(all, 5))
        levels.push_back(info->level);
    EXPECT_EQ(levels, (std::vector{5, 3, 1, 7, 9}));
}

TEST(PlayerSelection, TheChosenCreaturePlaysAlsoWhenItIsASkeleton) {
    Fairground game({.settings = {{"Minigame_Product_Id_", "8202"}}});
    game.player.openHub();
    EXPECT_TRUE(named(game, "highlight").empty()) << "8202 is an effect, not a creature";
    EXPECT_EQ(game.all<ProductBody>().at(0)->productId, 2808);

    ASSERT_TRUE(game.player.pickCreature("Willow"));
    EXPECT_EQ(named(game, "highlight").size(), 1u);
    game.tap("PLAY");
    // The cast to a reference throws if the creature has any other kind of body, so the test fails
    // then too instead of reading a wrong id.
    EXPECT_EQ(dynamic_cast<ProductBody&>(game.player.creature().bodyNode()).productId, 2864);
    EXPECT_TRUE(game.player.win(PowerFightPlayer::Way::Drag));
}

TEST(PlayerSelection, ASwipeMovesRowOrHubAndStartsNoGame) {
    Fairground game;
    game.player.openHub();
    const auto card = [&](const char* name) { return named(game, name).back()->toWindow({}); };
    // Moves the finger in 30 small steps with a frame after each, so {0, 4} makes 120 units
    // upwards and {-3, 0} makes 90 to the left. The bounds of 100 and 80 below leave some slack.
    // The finger starts on a card, so a release taken for a tap would start a game.
    const auto creep = [&](Vec2 from, Vec2 step) {
        game.press(from);
        for (int i = 1; i <= 30; ++i) {
            game.move(from + step * i);
            game.step();
        }
        game.release();
        game.player.wait(2);
    };
    const Vec2 first = card("btnMinigame1");
    // No row can go back yet; after the sideways swipe exactly one can.
    EXPECT_TRUE(named(game, "btnLeft").empty());
    creep(first, {0, 4});
    ASSERT_TRUE(game.player.isInHub());
    const Vec2 raised = card("btnMinigame1");
    EXPECT_EQ(raised.x, first.x);
    EXPECT_GT(raised.y, first.y + 100);
    creep(raised, {-3, 0});
    ASSERT_TRUE(game.player.isInHub());
    EXPECT_LT(card("btnMinigame1").x, first.x - 80);
    EXPECT_EQ(named(game, "btnLeft").size(), 1u);

    scrollDown(game);
    const Node& last = *named(game, "btnMinigame9").back();
    EXPECT_GE(last.toWindow({}).y, last.scaledSize().height / 2);
    tapButton(game, "btnRight", 2);
    game.player.wait(1);
    EXPECT_EQ(named(game, "btnRight").size(), 2u) << "the last row is at its end";
}

TEST(PlayerSelection, ALockedCardNamesItsMineAndWantsAsManyVideos) {
    const struct {
        // Gates are pairs of a mine's number and the level it needs, parted by semicolons, and the
        // first pair counts for the tower. A null message means that the card is open. For a mine
        // the videos are the part above 3000, so 3005 wants 5 and 3002 wants 2, be the gate open
        // or not. The other cases want 1.
        const char *gates, *message;
        int videos;
    } cases[] = {
        {"3005,1", "You have to unlock mine 5.", 5},
        {"3002,7;3001,1", "You have to update mine 2 to level 7.", 2},
        {"2001,5", "This game is Locked.", 1},
        {"3002,1", nullptr, 2},
        {"nonsense", nullptr, 1},
        {";;", nullptr, 1},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.gates);
        // A fresh game for each case keeps a minigame started by one case out of the next.
        Fairground game({.remote = {{"MingamesUnlockLevel", c.gates}}});
        game.player.openHub();
        EXPECT_EQ(game.player.startGame(HubId::kTower), !c.message);
        // The label is looked up only when there is a message, so the null pointer never reaches
        // the search.
        EXPECT_TRUE(!c.message || game.label(c.message));
        EXPECT_EQ(MinigameTable::getTotalNumberOfAdsNeed(HubId::kTower), c.videos);
    }
}

TEST(PlayerSelection, TheLastVideoUnlocksACardAndOneClosedEarlyBlocksNothing) {
    Fairground game(
        {.remote = {{"MingamesUnlockLevel", "3002,9;3005,9"}, {"isMinigameUnlockWithAdEnabled", "1"}},
         .settings = {{"Minigame_isShownAtFirstSession", "1"}},
         .adsReady = true});
    game.player.openHub();
    game.tap("PLAY");
    game.tap("OK");
    game.drag({60, 300}, {60, 400});
    game.player.wait(3);

    // An ad closed early counts as no video: the loop below still finds 0/2 and a button that
    // works.
    tapButton(game, "btnUnlock1");
    ASSERT_TRUE(game.closeAd());
    for (const char* seen : {"0/2", "1/2"}) {
        EXPECT_TRUE(game.label(seen) && !named(game, "imgLocked1").empty());
        for (const char* button : {"btnUnlock1", "btnUnlock2"}) // the second tap starts nothing
            game.tap(named(game, button).at(0)->toWindow({}));
        ASSERT_TRUE(game.watchAd());
    }
    EXPECT_TRUE(named(game, "imgLocked1").empty());
    HostTable::setRemote("isMinigameUnlockWithAdEnabled", "0"); // what was unlocked stays so
    tapButton(game, "btnMinigame1");
    // The player's power can be read only in a fight, so the 3 shows that the tap opened the game
    // instead of asking for a video.
    EXPECT_EQ(game.player.power(), 3);
}

TEST(PlayerSelection, ANewPlayerMayBeginInTheHubAndGetsHisGoalsOnce) {
    // Runs once with the setting there from the start and once with it arriving later. The late
    // value must not open the hub any more, and the player then has his goals at once instead of
    // after the first win.
    for (const bool isSettingLate : {false, true}) {
        Fairground game(
            {.remote = {{"loadMinigameAtStart", isSettingLate ? "0" : "1"}}, .hasOpenGoals = true});
        const auto goalNodes = [&] {
            return std::ranges::count_if(game.app.hud->children(),
                                         [](const auto& child) { return dynamic_cast<GoalHud*>(&*child); });
        };
        HostTable::setRemote("loadMinigameAtStart", "1");
        EXPECT_EQ(game.player.isInHub(), !isSettingLate);
        // The bool stands for a count: no goals while the hub is open, one GoalHud without it.
        EXPECT_EQ(goalNodes(), isSettingLate);
        game.player.openHub();
        EXPECT_FALSE(game.label("All Minigames"));

        game.tap("PLAY");
        ASSERT_TRUE(game.player.win(PowerFightPlayer::Way::Tap));
        EXPECT_EQ(goalNodes(), 1);
        game.player.leaveResult();
        EXPECT_TRUE(game.label("All Minigames"));
    }
}

TEST(PlayerSelection, WhoClosesTheFirstHubIsGuidedInTheMine) {
    Fairground game({.remote = {{"loadMinigameAtStart", "1"}}, .hasOpenGoals = true});
    ASSERT_TRUE(game.player.isInHub());
    game.player.closeHub();
    game.run(0.5f);
    EXPECT_FALSE(Goal::sharedManager()->currentGoal.empty());
}
