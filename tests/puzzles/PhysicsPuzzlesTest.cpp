/*
 * Plays the pin, lava and bridge puzzles in the whole game, through touches and simulated time,
 * and checks who wins, what is stored and what is left on the stage. `Puzzles` opens a game by its
 * game-over id at a stored level, or by its card in the hub. Its `player` then makes the moves and
 * reads the result, which stays empty while the game is undecided. Levels live in the settings, so
 * a test sets the key before it opens the game and reads it again after the end.
 */
#include "engine/system/Audio.h"
#include "engine/system/Settings.h"
#include "host/gallery/Gallery.h"
#include "minigames/MinigameLauncher.h"
#include "minigames/hub/PlayerSelection.h"
#include "puzzles/lava/LavaRules.h"
#include "support/BallJumpGame.h"
#include "support/PhysicsPuzzlePlayer.h"
#include "support/TestWindows.h"
#include "ui/Objects.h"
#include "ui/ProductBody.h"

#include <cmath>

namespace {

// The spelling matters: the tests store levels under these keys for the games to read.
constexpr char kPinKey[] = "Pull_The_Pin_Levels_Level", kLavaKey[] = "Lava_Rescue_Level",
               kBridgeKey[] = "BridgeCroossLevel";

// On the gallery's empty stage, since a running mine would slow the tests down.
struct Puzzles : WholeGame {
    explicit Puzzles(const TestWindow& window = kTestWindows[1])
        : WholeGame({.window = window.size,
                     .safeArea = window.safeArea,
                     .scene = Gallery::createStage,
                     .ads = {{"consent", ""}}}) {}

    // Without a key the level is the stored one.
    void open(int gameOverId, const char* key = nullptr, int stored = 0) {
        // What the game before has left on the HUD must go first, since one test opens many games
        // in the same world.
        app.hud->removeAllChildren();
        if (key)
            Settings::setInt(key, stored);
        // A failure here leaves only `open`; the calling test goes on.
        ASSERT_TRUE(MinigameLauncher::retry(gameOverId));
        player.wait(1);
    }

    bool winFromCard(int hubId) {
        app.hud->removeAllChildren();
        return MinigameLauncher::startByCard(hubId) && player.win();
    }

    // From the panel of a lost game.
    void retry() {
        player.wait(2);
        MainScreen::tapButton(*this, "BtnRetry");
        player.wait(1);
    }

    // Positions are in the parent's coordinates and in the order of the node tree. Lists from two
    // calls can be compared entry by entry as long as no such node comes or goes between them.
    std::vector<Vec2> places(std::string_view name) const {
        std::vector<Vec2> found;
        for (const Node* node : all<Node>())
            if (node->name() == name)
                found.push_back(node->position());
        return found;
    }

    PhysicsPuzzlePlayer player{*this};
};

bool hasABrickFallen(const Bench& game) {
    // Goes by the body and the height, not by the name: whatever has a physics body and lies below
    // -50 counts.
    return std::ranges::any_of(game.all<Node>(),
                               [](const Node* node) { return node->body() && node->position().y < -50; });
}

// The keys must come in ascending order, as the loop ends at the last permutation. "ABC" gives all
// six, from "ABC" itself to "CBA".
std::vector<std::string> ordersOf(std::string keys) {
    std::vector<std::string> orders;
    do
        orders.push_back(keys);
    while (std::ranges::next_permutation(keys).found);
    return orders;
}

} // namespace

// The parameter is an index into `kTestWindows`, here 0 to 2.
class PhysicsPuzzlesInWindow : public testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(Windows, PhysicsPuzzlesInWindow, testing::Range(0, 3));

// The pins start at level 1 and are won six times, which stores 7. The bridge counts from 0 and
// reaches 5 with five wins, while the lava game comes round from 5 to 1.
TEST_P(PhysicsPuzzlesInWindow, EveryLevelIsWonInItsTurnAndCountedOnce) {
    Puzzles game(kTestWindows[GetParam()]);
    // The games take turns in one world.
    for (int level = 1; level <= 5; ++level)
        for (const int card : {HubId::kPullThePin, HubId::kBridgeCross, HubId::kLavaRescue})
            ASSERT_TRUE(game.winFromCard(card)) << "card " << card << ", level " << level;
    EXPECT_TRUE(game.winFromCard(HubId::kPullThePin));
    game.open(GameOverId::kPullTheDerudiOut);
    EXPECT_TRUE(game.player.win());

    Settings::reload();
    const std::pair<const char*, int> stored[] = {
        {kPinKey, 7},    {"Pull_The_Pin_Levels_Tutorial", 6}, {"Pull_The_Pin_Level_", 2},
        {kBridgeKey, 5}, {"BridgeCross_Minigame_Level_", 5},  {kLavaKey, 1},
    };
    for (const auto& [key, value] : stored)
        EXPECT_EQ(Settings::getInt(key), value) << key;
    // The progress starts at 1. The loop adds 15 wins, the sixth pin game and the cave one each.
    EXPECT_EQ(PlayerSelection::getMinigameProgress(), 1 + 17);
}

// A chamber is given as left, bottom, width and height: the first one reaches from -208 to 208 and
// from 24 to 104.
TEST_P(PhysicsPuzzlesInWindow, CoinsSettleInTheirChamberAndStayThere) {
    const struct {
        int game;
        const char* key;
        int level;
        Rect chamber;
    } cases[] = {
        {GameOverId::kPullThePinLevels, kPinKey, 1, {-208, 24, 416, 80}},
        {GameOverId::kPullThePinLevels, kPinKey, 2, {21, -380, 187, 110}},
        {GameOverId::kPullThePinLevels, kPinKey, 3, {-160, 105, 320, 120}},
        {GameOverId::kPullThePinLevels, kPinKey, 4, {-160, 10, 320, 130}},
        {GameOverId::kPullThePinLevels, kPinKey, 5, {-208, -380, 416, 110}},
        {GameOverId::kPullThePin, nullptr, 0, {-131, 19, 145, 250}},
        {GameOverId::kPullTheDerudiOut, nullptr, 0, {125, 620, 115, 140}},
        {GameOverId::kLavaRescue, kLavaKey, 5, {-80, 870, 160, 80}},
    };
    Puzzles game(kTestWindows[GetParam()]);
    for (const auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.game) + ", level " + std::to_string(c.level));
        game.open(c.game, c.key, c.level);
        game.player.wait(6); // the slowest heap takes this long to run flat
        const auto before = game.places("cash.png");
        game.player.wait(3);
        const auto after = game.places("cash.png");
        // Without this check a level that has no coins would pass, as the loop below would have
        // nothing to look at.
        ASSERT_GE(after.size(), 10u);
        for (std::size_t i = 0; i < after.size(); ++i) {
            EXPECT_TRUE(c.chamber.contains(after[i])) << after[i].x << ", " << after[i].y;
            // A coin may still tremble, but in these three seconds it must end less than 3 units
            // from where it was.
            EXPECT_LT(std::hypot(after[i].x - before[i].x, after[i].y - before[i].y), 3);
        }
    }
}

TEST(PinLevels, AWrongOrderLosesAndTheRetryPlaysTheSameLevel) {
    // In "012" the second pull has lost the game before the third one could win it.
    const std::pair<int, const char*> cases[] = {{3, "1"},   {3, "01"}, {3, "20"},
                                                 {3, "012"}, {4, "0"},  {5, "01"}};
    Puzzles game;
    for (const auto& [level, order] : cases) {
        SCOPED_TRACE(order);
        game.open(GameOverId::kPullThePinLevels, kPinKey, level);
        game.player.pullPins(order);
        // The result is an optional, and an empty one doesn't equal false. So this asks for a game
        // that is lost, not just for one that isn't won.
        EXPECT_EQ(game.player.result(), false);
        game.retry();
        // Exactly one game may be there after the retry: the lost one has to be gone when the new
        // one opens.
        EXPECT_EQ(game.all<PullThePinLevels>().size(), 1u);
        EXPECT_EQ(Settings::getInt(kPinKey), level);
    }
    // Six losses and retries have left the progress at its starting value.
    EXPECT_EQ(PlayerSelection::getMinigameProgress(), 1);
}

TEST(PinLevels, ABlockedPinOnlyWigglesAndTheClearPartOfAPictureIsNoPin) {
    Puzzles game;
    game.open(GameOverId::kPullThePinLevels, kPinKey, 2);
    const auto home = game.places("pin");
    // The hint tells whether a pin was touched. It outlasts this tap, which falls on the clear
    // part of the picture, and goes with the pulls after it.
    game.tap(MainScreen::named(game, "pin").at(0)->toWindow({5, 200}));
    EXPECT_TRUE(game.label("Pins can block each other"));
    game.player.pullPins("10");
    EXPECT_FALSE(game.label("Pins can block each other"));
    // Gives a wiggle time to end, so that the pins are compared at rest.
    game.player.wait(1);
    EXPECT_EQ(game.places("pin"), home);
    game.player.pullPins("1");
    EXPECT_EQ(game.player.result(), true);
}

// The win at 9999 stores 0, and 0 stands for the special game. Opening that game already stores 1,
// before anybody has won or lost it.
TEST(PinLevels, TheCounterComesRoundToTheSpecialGameWhichIsPassedOnAsItOpens) {
    Puzzles game;
    Settings::setInt(kPinKey, 9999);
    EXPECT_TRUE(game.winFromCard(HubId::kPullThePin));
    // The default of -1 tells a stored 0 from a key that is missing.
    EXPECT_EQ(Settings::getInt(kPinKey, -1), 0);
    EXPECT_TRUE(PullThePin::loadPullThePinLevel());
    EXPECT_EQ(game.all<PullThePin>().size(), 1u);
    EXPECT_EQ(Settings::getInt(kPinKey), 1);
}

// None of the losing orders pulls key 2. The winning one is "241", and it has to win at long time
// steps as well as at short ones.
TEST(PinChute, OnlyTheBombBeforeTheGateWinsAndPoursTheCoinsIntoTheCart) {
    Puzzles game;
    for (const char* order : {"1", "3", "43", "31", "14", "341", "413"}) {
        game.open(GameOverId::kPullThePin);
        game.player.pullKeys(order);
        EXPECT_EQ(game.player.result(), false) << order;
    }
    for (const float frames : {60, 25, 10}) {
        SCOPED_TRACE(frames);
        // Hides the fixture's player for this round, to play with steps of 1/60, 1/25 or 1/10 of a
        // second. `open` still waits with the fixture's own.
        PhysicsPuzzlePlayer player(game, 1 / frames);
        game.open(GameOverId::kPullThePin);
        player.pullKeys("241");
        // The coins are counted at this moment, before the result is asked for: at least 8 must
        // have their middle within the cart.
        player.wait(1.1f);
        const Node& cart = *MainScreen::named(game, "cart").at(0);
        const auto isInCart = [&](const Node* coin) { return cart.covers(Bench::middle(*coin)); };
        EXPECT_GE(std::ranges::count_if(MainScreen::named(game, "cash.png"), isInCart), 8);
        EXPECT_EQ(player.result(), true);
    }
}

TEST(PinCave, EveryOrderOfTheKeysEnds) {
    Puzzles game;
    for (const std::string& order : ordersOf("ABC")) {
        game.open(GameOverId::kPullTheDerudiOut);
        game.player.pullKeys(order);
        const auto result = game.player.result();
        // Asks only that there is a result, be it won or lost. An order that leaves the game
        // undecided fails here.
        ASSERT_TRUE(result) << order;
        // "BCA" and "CBA" let the coins out early, and may end either way.
        if (order.find('A') < order.find('C') || order == "CAB") {
            EXPECT_EQ(*result, order == "CAB") << order;
        }
    }
}

// A swing can decide by itself: on level 5 "RL-LL" loses and "RL-LR" wins, and they differ only in
// the last lever.
TEST(Lava, TheCoinsGoWhereTheLeversLeadThem) {
    const struct {
        int level;
        const char* levers;
        bool isWon;
    } cases[] = {
        {1, "L", false},     {2, "L", false},    {2, "RR", false},   {3, "L", false},    {3, "RR", false},
        {3, "RLL", false},   {4, "L", false},    {4, "RR", false},   {4, "RLL", false},  {4, "RLRR", false},
        {5, "L-L", false},   {5, "RR", false},   {5, "L-RR", false}, {5, "RL-R", false}, {5, "L-RLL", false},
        {5, "RL-LL", false}, {5, "RL-LR", true},
    };
    Puzzles game;
    for (const auto& c : cases) {
        game.open(GameOverId::kLavaRescue, kLavaKey, c.level);
        game.player.swingLevers(c.levers);
        EXPECT_EQ(game.player.result(), c.isWon) << c.level << " " << c.levers;
        // The one row that wins is on level 5, the last, so the counter comes round to 1. A loss
        // leaves the level as it was.
        EXPECT_EQ(Settings::getInt(kLavaKey), c.isWon ? 1 : c.level);
    }
}

// The coins are taken out of the simulation, so none can come down to decide the game. After "L"
// one lever is left and the game stays open; after "R" none is, and it is lost.
TEST(Lava, CoinsThatStayUpLoseOnlyOnceNoLeverIsLeft) {
    Puzzles game;
    game.open(GameOverId::kLavaRescue, kLavaKey, 1);
    for (const Node* coin : MainScreen::named(game, "cash.png"))
        coin->body()->setDynamic(false);
    game.player.swingLevers("L");
    EXPECT_EQ(game.player.result(), std::nullopt);
    game.player.swingLevers("R");
    EXPECT_EQ(game.player.result(), false);
}

// The two flaps hang on one bolt and differ in their anchors. A tap 5 to the left must turn the
// one anchored right of its middle, a tap 5 to the right the other.
TEST(Lava, ATapNextToTheBoltSwingsOnlyTheFlapOfThatSideAndOnlyOnce) {
    Puzzles game;
    for (const float beside : {-5, 5}) {
        game.open(GameOverId::kLavaRescue, kLavaKey, 1);
        const auto levers = MainScreen::named(game, "lever");
        const Vec2 spot = levers.at(0)->parent()->toWindow(levers[0]->position() + Vec2{beside, 10});
        game.tap(spot);
        game.player.wait(1);
        // Recording starts when the first swing is over. A second tap that did anything would be
        // heard.
        Audio::record(true);
        game.tap(spot);
        EXPECT_TRUE(Audio::recorded().empty()) << beside;
        for (const Node* lever : levers)
            EXPECT_EQ(lever->rotation() != 0, (lever->anchor().x > 0.5f) == (beside < 0)) << beside;
    }
}

TEST(Lava, TheRetryPlaysTheLostLevelAnew) {
    Puzzles game;
    game.open(GameOverId::kLavaRescue, kLavaKey, 3);
    const auto levers = game.places("lever");
    game.player.swingLevers("RR");
    ASSERT_EQ(game.player.result(), false);
    game.retry();
    EXPECT_EQ(game.places("lever"), levers);
    EXPECT_TRUE(game.player.win());
    EXPECT_EQ(Settings::getInt(kLavaKey), 4);
}

// A coin is down at a height of 0 or less, and the first such coin in the list decides alone. At x
// = -179 it wins, though a later one lies outside at 300; at -180 it is already outside and loses,
// though two later ones lie in the middle.
TEST(Lava, TheFirstCoinThatIsDownDecides) {
    EXPECT_EQ(LavaRules::outcome({{0, 1}, {300, 50}}), Outcome::Open);
    EXPECT_EQ(LavaRules::outcome({{300, 1}, {-179, 0}, {300, -90}}), Outcome::Won);
    EXPECT_EQ(LavaRules::outcome({{-180, 0}, {0, -90}, {0, -90}}), Outcome::Lost);
}

// In the first three cases the creature stays at -250 while the bricks fall. The bridge that tips
// over carries it as far as 0 first, so that case is looked at two seconds later.
TEST(Bridge, WhatIsNotWholeFallsAndCanBeBuiltAnew) {
    const struct {
        int level;
        std::vector<int> slots;
        bool tipsOver;
    } cases[] = {
        {1, {0, 0}, false}, // the second drop on a slot uses up the brick
        {3, {1, 1, 2, 3}, false},
        {4, {0, 1, 5, 3, 4}, false},
        {4, {0, 1, 2, 12, 4}, true},
    };
    Puzzles game;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.level);
        game.open(GameOverId::kBridgeCross, kBridgeKey, c.level);
        game.player.buildBridge(c.slots);
        game.player.wait(c.tipsOver ? 2.9f : 0.9f);
        EXPECT_TRUE(hasABrickFallen(game));
        EXPECT_EQ(game.places("creature").at(0).x, c.tipsOver ? 0 : -250);
        EXPECT_EQ(game.player.result(), false);
        game.retry();
        EXPECT_TRUE(game.player.win());
        // The retry must have kept the level, or the win would not store the next one.
        EXPECT_EQ(Settings::getInt(kBridgeKey), c.level + 1);
    }
}

TEST(Bridge, WhoHasCrossedItGrows) {
    Puzzles game;
    game.open(GameOverId::kBridgeCross, kBridgeKey, 1);
    game.player.buildBridge({0, 1});
    const auto isAdult = [](const ProductBody* body) { return body->level == Objects::kAdult; };
    // Looked at before the crossing too, so that an adult who was there from the start can't pass
    // for a grown one.
    EXPECT_TRUE(std::ranges::none_of(game.all<ProductBody>(), isAdult));
    game.player.wait(3);
    EXPECT_TRUE(std::ranges::any_of(game.all<ProductBody>(), isAdult));
}

// A ball run leaves the physics world without automatic steps.
TEST(Bridge, ItFallsAlsoAfterABallRunThatWasEndedBySkip) {
    BallJumpGame game({.adsReady = true});
    game.run(1);
    game.startEmptyRun();
    game.send("small");
    game.player.crash();
    game.wait(4.6f);
    game.tap("Skip");
    game.closeAd();
    game.run(0.6f);
    game.player.close();

    Settings::setInt(kBridgeKey, 1);
    ASSERT_TRUE(MinigameLauncher::start(HubId::kBridgeCross));
    PhysicsPuzzlePlayer builder(game);
    // The level, the drops and the wait are those of the first case in
    // `WhatIsNotWholeFallsAndCanBeBuiltAnew`, so only the ball run before them differs.
    builder.buildBridge({0, 0});
    builder.wait(0.9f);
    EXPECT_TRUE(hasABrickFallen(game));
}

// The first finger holds the card while a second one goes all the way to the slot and lets go.
// Then the first gets there too but is cancelled, and a last drag ends 100 above the slot.
TEST(Bridge, ASecondFingerACancelledTouchAndADropBesideTheSlotsUseNoBrick) {
    Puzzles game;
    game.open(GameOverId::kBridgeCross, kBridgeKey, 1);
    const std::size_t nodes = game.all<Node>().size();
    const auto [card, drop] = game.player.wayTo(0);
    game.press(card);
    game.press(card, 1);
    game.move(drop, 1);
    game.release(1);
    game.move(drop);
    game.cancel();
    game.drag(card, drop + Vec2{0, 100});
    // A brick that was placed, or one left over from a drag, would raise the number of nodes.
    EXPECT_EQ(game.all<Node>().size(), nodes);
    EXPECT_TRUE(game.label("2"));
    game.drag(card, drop);
    EXPECT_TRUE(game.label("1"));
}

// The first level is 1 for the pins and the lava but 0 for the bridge, so the wins store 2, 2 and
// 1. The lava table ends at 5, which makes 6 the nearest number outside it.
TEST(PhysicsPuzzles, AStoredLevelOutsideItsTableIsTheFirst) {
    Puzzles game;
    Settings::setInt(kPinKey, -3);
    Settings::setInt(kBridgeKey, -1);
    Settings::setInt(kLavaKey, 6);
    for (const int card : {HubId::kPullThePin, HubId::kBridgeCross, HubId::kLavaRescue})
        EXPECT_TRUE(game.winFromCard(card));
    EXPECT_EQ(Settings::getInt(kPinKey), 2);
    EXPECT_EQ(Settings::getInt(kBridgeKey), 1);
    EXPECT_EQ(Settings::getInt(kLavaKey), 2);
}
