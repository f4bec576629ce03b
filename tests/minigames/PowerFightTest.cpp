/*
 * Plays the power fights by simulated touches, at all their levels and with awkward input such as
 * second fingers, cancelled drags and missing pictures. The parameterised tests run once for every
 * entry of kPowerFights, and the tests after them pin down what is peculiar to the tower, pillar
 * or rescue game. Enemies are addressed by their power, so the numbers in a test have to match the
 * level's table. Places are looked up late, since a won fight can make a tower sink or the columns
 * scroll.
 */
#include "Fairground.h"

#include "engine/system/Files.h"
#include "engine/tree/Random.h"
#include "support/TestWindows.h"

#include <gtest/gtest.h>

#include <filesystem>

using Way = PowerFightPlayer::Way;
using MainScreen::named;

namespace {

// Keeps the order of enemies(). The retry test searches the result with lower_bound, which needs
// the numbers in rising order.
std::vector<int> numbersOf(const PowerFightPlayer& player) {
    std::vector<int> numbers;
    for (const auto& enemy : player.enemies())
        numbers.push_back(enemy.power);
    return numbers;
}

float distance(Vec2 a, Vec2 b) {
    return std::hypot(a.x - b.x, a.y - b.y);
}

// Fights in the given order, which has to be a route that the growing power can win. Each enemy is
// looked up just before his fight, because the one before may have moved him. A failed ASSERT
// leaves only this helper, and the calling test goes on.
void beat(PowerFightPlayer& player, std::initializer_list<int> powers) {
    for (const int power : powers)
        ASSERT_TRUE(player.fight(player.enemy(power), Way::Drag)) << power;
}

} // namespace

class EachPowerFight : public testing::TestWithParam<PowerFight> {};

// PrintToStringParamName names each test after its printed fight, so the print has to be unique
// and made of letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(Minigames, EachPowerFight, testing::ValuesIn(kPowerFights),
                         testing::PrintToStringParamName());

TEST_P(EachPowerFight, IsWonAtEveryLevelFromTheHub) {
    const PowerFight& fight = GetParam();
    Fairground game;
    PowerFightPlayer& player = game.player;
    for (int level = 1; level <= fight.levelCount; ++level) {
        SCOPED_TRACE(level);
        player.openHub();
        ASSERT_TRUE(player.startGame(fight.hubId));
        // The sum binds before the comparison, so a hand or a text alone counts as a tutorial.
        // Fights with more than three levels teach in the first three, shorter ones only in the
        // first.
        EXPECT_EQ(named(game, "tutorialHand").size() + named(game, "tutorialText").size() > 0,
                  level <= (fight.levelCount > 3 ? 3 : 1));
        // Even levels are won by tapping where the fight allows it, so one run covers both ways.
        ASSERT_TRUE(player.win(fight.takesTaps && level % 2 == 0 ? Way::Tap : Way::Drag));
        EXPECT_EQ(Settings::getInt(fight.levelKey), level + 1);
        player.leaveResult();
        // The minigame progress starts at 1, so the win at level n leaves it at n + 1. Every
        // fourth value leads to the mine instead of the hub: level 3 gives 4, level 7 gives 8.
        EXPECT_EQ(player.isInHub(), (level + 1) % 4 != 0);
    }
}

TEST_P(EachPowerFight, ALossIsRetriedAtTheSameLevel) {
    const PowerFight& fight = GetParam();
    Fairground game({.window = kTestWindows[1].size, .safeArea = kTestWindows[1].safeArea});
    PowerFightPlayer& player = game.player;
    fight.open(game, fight.largestLevel);
    // The search below takes the first enemy at least as strong as the player, or at least 100
    // stronger in the tower. With a power of 20 it would start at 20, or at 120. The level has to
    // contain such an enemy.
    const auto numbers = numbersOf(player);
    const int power = player.power();
    // In the pillar and rescue games the chosen enemy is only as strong as the player: a tie is a loss.
    const int stronger = *std::ranges::lower_bound(numbers, power + (fight.hubId == HubId::kTower ? 100 : 0));
    EXPECT_FALSE(player.fight(player.enemy(stronger), Way::Drag));
    ASSERT_TRUE(player.result() && !player.result()->isWin());
    EXPECT_FALSE(game.app.isGameScreenOpen);

    game.tap("RETRY");
    EXPECT_TRUE(game.app.isGameScreenOpen);
    EXPECT_EQ(player.power(), power);
    EXPECT_EQ(numbersOf(player), numbers);
    // A loss is not counted; 1 is the value that a fresh game starts with.
    EXPECT_EQ(PlayerSelection::getMinigameProgress(), 1);
    EXPECT_TRUE(player.win(Way::Drag));
}

TEST_P(EachPowerFight, TheDragBelongsToItsFingerAndGoesHomeWhenCancelled) {
    Fairground game;
    PowerFightPlayer& player = game.player;
    GetParam().open(game, 1);
    const Vec2 home = player.creature().toWindow({}), target = player.enemies()[0].chest;
    const int power = player.creature().power;

    // Finger 0 holds the creature over the enemy while finger 1 presses, moves and lifts. Nothing
    // that finger 1 does may move the creature or drop it into a fight.
    player.grab(0);
    game.move(target, 0);
    game.press(target, 1);
    game.move({5, 5}, 1);
    game.release(1);
    game.step();
    EXPECT_LT(distance(player.creature().toWindow({}), target), 0.1f);
    game.cancel(0);
    EXPECT_LT(distance(player.creature().toWindow({}), home), 0.1f);

    // A drop where no enemy stands takes the creature home and leaves its power alone.
    player.attack({320, 955}, Way::Drag);
    EXPECT_LT(distance(player.creature().toWindow({}), home), 0.1f);
    EXPECT_EQ(player.creature().power, power);

    game.tap(target);
    // The creature's own power grows with the touch itself, while player.power() still reads the
    // old number.
    EXPECT_EQ(player.creature().power > power, GetParam().takesTaps);
    EXPECT_EQ(player.power(), power) << "the number follows later";
}

TEST_P(EachPowerFight, TheOwnNumberMeansTheOwnCreatureWhoeverStandsBehindIt) {
    Fairground game;
    PowerFightPlayer& player = game.player;
    GetParam().open(game, 3);
    const Label& number = player.creature().number();
    const Size size = number.contentSize();
    // The points lie 2 units outside either end of the text and a third of the font size above its
    // middle.
    for (const float x : {-2.f, size.width + 2}) { // on the outline
        const Vec2 aside{320, 955};
        game.press(number.toWindow({x, size.height / 2 + number.fontSize() / 3}));
        game.move(aside);
        ASSERT_LT(distance(player.creature().toWindow({}), aside), 0.1f) << x;
        game.cancel();
    }
}

// Most useful under the address sanitizer.
TEST_P(EachPowerFight, TwoRestlessFingersGetOneResultForEachRound) {
    Fairground game;
    PowerFightPlayer& player = game.player;
    for (int round = 0; round < 8; ++round) {
        GetParam().open(game, Random::between(1, GetParam().levelCount));
        const int progress = PlayerSelection::getMinigameProgress();
        // A round ends with its first result, won or lost. 5000 frames of 0.05 seconds are 250
        // seconds of play, and a round still open by then counts as stuck.
        for (int frame = 0; !player.result(); ++frame) {
            ASSERT_LT(frame, 5000);
            const auto enemies = player.enemies();
            // The creature and the first enemy are among the places so that many touches hit
            // something. The list is read anew in each frame, as it can be empty between the last
            // fight and the result.
            const Vec2 places[] = {{Random::unit() * 640, Random::unit() * 960},
                                   player.creature().toWindow({0, 30}),
                                   enemies.empty() ? Vec2{} : enemies[0].chest};
            const Vec2 place = places[Random::below(3)];
            const int finger = Random::below(2), deed = Random::below(7);
            // Of seven deeds two press, two move, two release and one cancels. They come in any
            // order, so a finger also moves or lifts without having pressed.
            deed < 2   ? game.press(place, finger)
            : deed < 4 ? game.move(place, finger)
            : deed < 6 ? game.release(finger)
                       : game.cancel(finger);
            game.step(0.05f);
        }
        // Both fingers are taken away and three more seconds pass, which gives a second result the
        // time to appear.
        game.cancel(0);
        game.cancel(1);
        player.wait(3);
        EXPECT_EQ(
            std::ranges::count_if(game.app.hud->children(),
                                  [](const auto& child) { return dynamic_cast<MinigameGameOver*>(&*child); }),
            1);
        // The bool adds 1 for a win and 0 for a loss.
        EXPECT_EQ(PlayerSelection::getMinigameProgress(), progress + player.result()->isWin());
    }
}

TEST_P(EachPowerFight, CanBePlayedToItsEndWithoutAnyPicture) {
    Fairground game({.settings = {{"Minigame_Product_Id_", "17"}}});
    const TemporaryFolder bare;
    // The link has to be made before setAssetFolder, while assetFolder() still names the real
    // files. Both paths are joined without a separator, so each has to end in one.
    std::filesystem::create_directory_symlink(Files::assetFolder() + "fonts", bare.path + "fonts");
    Files::setAssetFolder(bare.path);
    testing::internal::CaptureStderr(); // hides the log's lines about the missing pictures
    GetParam().open(game, 2);
    EXPECT_TRUE(game.player.win(Way::Drag));
    game.tap("Claim");
    testing::internal::GetCapturedStderr();
    EXPECT_TRUE(game.player.isInHub());
}

TEST(TowerMinigame, OneTowerSinksWhileTheOtherGrowsAndAPairsMainEnemyCanStillWin) {
    Fairground game;
    PowerFightPlayer& player = game.player;
    kTowerFight.open(game, 8);
    // 6 stands on top of 35, so the distance between their feet is the height of one cell.
    const float cell = player.enemy(6).feet.y - player.enemy(35).feet.y;
    const Vec2 below = player.enemy(35).feet, chosen = player.enemy(14).feet, top = player.enemy(81).feet;
    beat(player, {6});
    EXPECT_EQ(player.enemy(81).feet, top) << "the cleared cell stays until the next move";
    // Only this next move takes out the cell of 6. What stood above it, 14 and 81, comes down by
    // one cell, while 35 beneath it stays.
    beat(player, {14});
    EXPECT_EQ(player.enemy(35).feet, below);
    EXPECT_NEAR(player.enemy(81).feet.y, top.y - cell, 0.1f);
    EXPECT_NEAR(player.creature().toWindow({}).y, chosen.y - cell, 6);

    game.all<TowerMinigame>().at(0)->removeFromParent();
    kTowerFight.open(game, 9);
    // 18 is the main enemy of a pair whose other half has 2. The player's 13 grows to 15 by the
    // weaker one, which is not enough against 18, so the fight is lost.
    game.tap(player.enemy(18).chest);
    player.wait(2);
    EXPECT_EQ(player.power(), 13 + 2);
    ASSERT_TRUE(player.awaitResult());
    EXPECT_FALSE(player.result()->isWin());
}

TEST(PillarMinigame, TheBossStaysTheBossWhenHeFallsBeforeOthers) {
    Fairground game;
    PowerFightPlayer& player = game.player;
    kPillarFight.open(game, 5);
    // The boss, 59, falls while 45 still stands, so the last fight is against an ordinary enemy.
    beat(player, {6, 12, 17, 32, 59});
    // A copy from before the tap, because the comparisons below need his place after the fight has
    // begun.
    const auto last = player.enemy(45);
    game.tap(last.chest);
    EXPECT_NEAR(player.creature().toWindow({}).y, last.feet.y, 0.1f);
    EXPECT_LT(distance(player.creature().toWindow({}), last.feet), 60);
    EXPECT_TRUE(player.awaitResult() && player.result()->isWin());
}

TEST(PillarMinigame, ATapOnTheOwnHeadFightsNobodyThoughItReachesIntoOtherPillars) {
    Fairground game;
    kPillarFight.open(game, 9);
    PowerCreature& own = game.player.creature();
    const Vec2 home = own.position();
    game.tap(own.toWindow({-20, 120}));
    EXPECT_EQ(own.position(), home);
}

TEST(RescueMission, ScrollsOnceForEachColumnAndIsWonByTheCageAlone) {
    Fairground game;
    PowerFightPlayer& player = game.player;
    kRescueFight.open(game, 5);
    beat(player, {6, 12, 17});
    // The column of 32 has already scrolled into place here, so beating him as well must not move
    // the cage, 59, again.
    const Vec2 cage = player.enemy(59).feet;
    beat(player, {32});
    EXPECT_EQ(player.enemy(59).feet, cage);
    beat(player, {59});
    EXPECT_TRUE(player.awaitResult() && player.result()->isWin());

    kRescueFight.open(game, 9);
    beat(player, {12, 15, 27});
    const Vec2 next = player.enemy(78).feet;
    beat(player, {31});
    EXPECT_EQ(player.enemy(78).feet, next);
}

TEST(RescueMission, AGuardWhoIsBeingLeftBehindIsNotFought) {
    Fairground game;
    PowerFightPlayer& player = game.player;
    kRescueFight.open(game, 7);
    beat(player, {6, 12, 17, 32});
    const Vec2 before = player.enemy(45).chest;
    // The attack on 59 makes the view scroll. The loop waits until 45 has shifted, so the next tap
    // falls into the middle of that scroll.
    game.tap(player.enemy(59).chest);
    while (player.enemy(45).chest == before)
        game.step();
    game.tap(player.enemy(45).chest);
    player.wait(2);
    // Following the guard who is left behind would have carried the creature out of view.
    EXPECT_TRUE(Screen::safeArea().contains(player.creature().toWindow({})));
    EXPECT_TRUE(player.win(Way::Drag));
}

TEST(RescueMission, AGuardWhoseNumberIsNotYetInViewIsNotFought) {
    Fairground game({.window = kTestWindows[2].size});
    kRescueFight.open(game, 9);
    const Vec2 home = game.player.creature().position();
    game.tap(Vec2{1530, game.player.creature().toWindow({0, 60}).y});
    EXPECT_EQ(game.player.creature().position(), home);
}
