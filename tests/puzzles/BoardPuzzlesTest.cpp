/*
 * Plays three board puzzles, match three, its mine variant and minesweeper, from launch to result.
 * Boards opens a game on the gallery's stage, and its BoardPuzzlePlayer swipes, sweeps, wins or
 * loses there. The parameterised tests ask the same of all three games: counted wins, retries,
 * missing files and other titles. The rest probe the touch handling and timing of one game.
 * Several of them depend on fractions of a second, so a changed delay in a game can fail a test
 * here.
 */
#include "engine/nodes/Progress.h"
#include "engine/nodes/ScrollView.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "engine/tree/Random.h"
#include "host/gallery/Gallery.h"
#include "minigames/MinigameLauncher.h"
#include "minigames/hub/PlayerSelection.h"
#include "puzzles/match/MatchThree.h"
#include "puzzles/minematch/MineMatchThree.h"
#include "puzzles/sweeper/MineSweeperBoard.h"
#include "support/BoardPuzzlePlayer.h"
#include "support/TestWindows.h"
#include "ui/Objects.h"
#include "ui/ProductBody.h"

namespace {

struct BoardGame {
    const char* name;
    int hubId;
    StoredCounter level;
    // The level stored after levelCount wins: the two match games start over at 1, and the cellar
    // ends at 6.
    int levelCount, afterLast;

    // The test library finds this function through the argument's type and prints the name instead
    // of the object's bytes.
    friend void PrintTo(const BoardGame& game, std::ostream* out) { *out << game.name; }
};
constexpr BoardGame kSmithy{"matchThree", HubId::kMatchThree, MatchThree::kLevel, 10, 1},
    kMine{"mineMatch", HubId::kMineMatchThree, MineMatchThree::kLevel, 10, 1},
    kCellar{"minesweeper", HubId::kMineSweeper, MineSweeperBoard::kLevel, 6, 6};

// Plays on the gallery's empty stage, since a mine would slow the tests down.
struct Boards : WholeGame {
    explicit Boards(const TestWindow& window = kTestWindows[1])
        : WholeGame({.window = window.size,
                     .safeArea = window.safeArea,
                     .scene = Gallery::createStage,
                     .ads = {{"consent", ""}}}) {}

    // Clears the hud first, so that lookups with at(0) find the new game and not the last one.
    // Without a level the stored one is played, which lets a test go on where its last win has
    // led. A failed launch leaves only this method, not the test.
    void open(const BoardGame& game, std::optional<int> level = {}) {
        app.hud->removeAllChildren();
        if (level)
            Settings::setInt(game.level.key, *level);
        ASSERT_TRUE(MinigameLauncher::startByCard(game.hubId));
        step();
    }

    // Opens match three with a board that has no line yet. Swapping gems 2 and 3 lines up gold.
    void openSmithy(int level) {
        // The board has rows of 6, filled from the bottom. The lowest row 2 2 0 2 0 1 becomes 2 2
        // 2 0 0 1 by the swap. The other 24 gems alternate like a chessboard, 1 0 1 0 1 0 and then
        // 0 1 0 1 0 1, so they form no line.
        std::deque<std::uint32_t> rolls{2, 2, 0, 2, 0, 1};
        for (int index = 6; index < 30; ++index)
            rolls.push_back((index + index / 6) % 2);
        // Has to come before the launch, because the board draws its gems while it is being
        // opened.
        Random::script(rolls);
        open(kSmithy, level);
    }

    BoardPuzzlePlayer::Gems gems() const { return player.gemsOf(*all<MatchBoard>().at(0)); }
    // Gives null instead of an empty list, so a test can ask for absence directly. This member
    // hides the MainScreen function of the same name, hence the qualified call.
    Node* named(std::string_view name) const {
        const auto nodes = MainScreen::named(*this, name);
        return nodes.empty() ? nullptr : nodes[0];
    }

    // Goes on playing where the result's button has just come up. These touches must not press the button.
    void playOnOver(const char* button) {
        // The drag starts 20 units beside the button's middle and ends on it. The check of
        // result() asks only whether there is one, so it holds after a loss as well.
        const Vec2 place = middle(*MainScreen::named(*this, button).at(0));
        drag(place - Vec2{20, 0}, place);
        tap(place);
        EXPECT_TRUE(player.result());
    }

    // Gets a reference to the whole game, whose WholeGame part is already built when this member
    // is.
    BoardPuzzlePlayer player{*this};
};

} // namespace

class BoardPuzzle : public testing::TestWithParam<BoardGame> {};
INSTANTIATE_TEST_SUITE_P(Games, BoardPuzzle, testing::Values(kSmithy, kMine, kCellar));

TEST_P(BoardPuzzle, EveryLevelIsWonInItsTurnAndCountedOnce) {
    Boards game(kTestWindows[0]);
    // A negative level has to play as the first one, or the wins below would not end at afterLast.
    Settings::setInt(GetParam().level.key, -3);
    for (int i = 0; i < GetParam().levelCount; ++i) {
        game.open(GetParam());
        ASSERT_TRUE(game.player.win()) << "game " << i;
        game.playOnOver("BtnClaim");
    }
    // Reads the settings again, so that the counter is checked as it was saved.
    Settings::reload();
    EXPECT_EQ(Settings::getInt(GetParam().level.key), GetParam().afterLast);
    EXPECT_EQ(PlayerSelection::getMinigameProgress(), 1 + GetParam().levelCount);
}

TEST_P(BoardPuzzle, ALossIsTriedAgainAtTheSameLevel) {
    for (const TestWindow& window : kTestWindows) {
        SCOPED_TRACE(window.name);
        Boards game(window);
        game.open(GetParam(), 5);
        const auto texts = game.texts();
        ASSERT_TRUE(game.player.lose());
        game.playOnOver("BtnRetry");
        MainScreen::tapButton(game, "BtnRetry");
        // Equal texts show that counters such as the moves left are back at their start.
        EXPECT_EQ(game.texts(), texts);
        EXPECT_EQ(GetParam().level.read(), 5);
        EXPECT_EQ(PlayerSelection::getMinigameProgress(), 1);
    }
}

TEST_P(BoardPuzzle, CanBeWonWithoutAnyOfItsFiles) {
    Boards game;
    const TemporaryFolder nothing;
    // Comes after the start of the app but before the launch, so the puzzle itself finds an empty
    // folder.
    Files::setAssetFolder(nothing.path);
    game.open(GetParam());
    EXPECT_TRUE(game.player.win());
}

TEST_P(BoardPuzzle, CanBeWonInTheOtherTitles) {
    Boards game(kTestWindows[0]);
    game.app.isDerudiTitle = false;
    // One of the three flags is on in each round and is cleared before the next.
    for (bool* title : {&game.app.isWaterTitle, &game.app.isSeaTitle, &game.app.isBoneTitle}) {
        *title = true;
        game.open(GetParam());
        EXPECT_TRUE(game.player.win());
        *title = false;
    }
}

// -- match three

TEST(MatchThree, OnlyASwipeOfOneFingerFarEnoughAndOnTheBoardIsAMove) {
    Boards game;
    game.openSmithy(10);
    const auto gems = game.gems();
    // Gem 7 lies one column to the right and one row above gem 0, so cell is a diagonal step.
    const Vec2 corner = Bench::middle(*gems[0]), cell = Bench::middle(*gems[7]) - corner;
    const auto swipe = [&](Vec2 from, Vec2 way) {
        game.press(from);
        game.move(from + way);
        game.release();
    };
    // Too short, then off the board, then begun outside it. None of the three may cost a move.
    swipe(corner, cell * 0.5f);
    swipe(corner, cell * -1);
    swipe(corner - cell, cell * 2);
    // This finger goes far enough, yet the cancel undoes it, so a move is decided by the release
    // and not by the way.
    game.press(corner);
    game.move(corner + cell);
    game.cancel();
    EXPECT_EQ(game.player.movesLeft(), 30);

    // A diagonal swipe counts as a sideways one, and the second finger changes nothing.
    game.press(*gems[6]);
    game.press(*gems[20], 1);
    game.move(Bench::middle(*gems[21]), 1);
    game.release(1);
    game.move(Bench::middle(*gems[13]));
    game.release();
    game.run(0.3f);
    // The swap makes no line and still stays, at the price of one move.
    auto swapped = gems;
    std::swap(swapped[6], swapped[7]);
    EXPECT_EQ(game.gems(), swapped);
    EXPECT_EQ(game.player.movesLeft(), 29);
}

TEST(MatchThree, TheTimerTakesALineAlsoFromUnderAFingerAndATapOnAFallingGemIsNoMove) {
    Boards game;
    game.openSmithy(5);
    const auto gems = game.gems();
    // Gem 24 is the top of the column that stands on gem 0, so it falls when the line is taken.
    const Vec2 taken = Bench::middle(*gems[0]), top = Bench::middle(*gems[24]);
    game.player.swipe(gems, {2, 3});
    // The line goes between 1.05 and 1.2 seconds after the swipe, as this test and the next one
    // show. The press below therefore comes just before it.
    game.run(1.05f);
    EXPECT_FALSE(game.label("3/5"));
    game.press(taken);
    while (!game.label("3/5"))
        game.step();
    game.move(top);
    game.release();
    game.tap(top);
    // Level 5 starts with 20 moves, so only the first swipe has counted.
    EXPECT_EQ(game.player.movesLeft(), 19);
}

TEST(MatchThree, AGemThatFallsFromUnderARestingFingerIsNoMove) {
    Boards game;
    game.openSmithy(5);
    const auto gems = game.gems();
    game.player.swipe(gems, {2, 3});
    game.run(1.05f);
    // Gem 6 lies right above gem 0 and drops one row as the line under it goes. The finger itself
    // rests.
    game.press(*gems[6]);
    game.run(0.15f);
    ASSERT_TRUE(game.label("3/5"));
    game.release();
    EXPECT_EQ(game.player.movesLeft(), 19);
}

TEST(MatchThree, GemsComeToRestOnTheirCellsAndBurstsGo) {
    Boards game;
    game.open(kSmithy, 10);
    const auto places = [&] {
        std::vector<Vec2> found;
        for (const Node* gem : game.gems())
            found.push_back(Bench::middle(*gem));
        return found;
    };
    const std::vector<Vec2> cells = places();
    for (int move = 0; move < 25; ++move) {
        // At most 22, so the cell above, from + 6, is at most 28 and stays within the 30 cells.
        const int from = Random::below(23);
        game.press(cells[from]);
        game.move(cells[from + (move % 2 ? 1 : 6)]);
        game.release();
        // Too short for a swap or a fall to settle, so the next swipe meets moving gems.
        game.step(0.11f);
    }
    // Without the timers no further line is taken, and the second that follows is enough for the
    // last falls to end.
    game.all<MatchBoard>().at(0)->cancelTimers();
    game.run(1);
    EXPECT_EQ(places(), cells);
    // A burst left behind would be one child more than there are cells.
    EXPECT_EQ(game.all<MatchBoard>().at(0)->children().at(0)->children().size(), cells.size());
}

TEST(MatchThree, TheLastMoveLosesEvenWithItsLineAndTheCountStopsAtZero) {
    Boards game;
    game.openSmithy(1);
    game.run(1);
    const auto gems = game.gems();
    // Gems 28 and 29 form no line in either order, so these swipes only use up moves. The line of
    // gold is then made with the fifteenth and last move, and the swipe after it finds the count
    // at zero.
    for (int move = 0; move < 14; ++move)
        game.player.swipe(gems, {28, 29});
    game.player.swipe(gems, {2, 3});
    game.player.swipe(gems, {28, 29});
    game.run(0.2f);
    EXPECT_TRUE(game.label("3/3") && game.label("0"));
    EXPECT_EQ(game.player.awaitResult(), false);
}

TEST(MatchThree, AWinFreesTheCreatureAndItGrows) {
    Boards game;
    game.openSmithy(1);
    game.run(1);
    game.player.swipe(game.gems(), {2, 3});
    while (!game.label("3/3"))
        game.step();
    game.run(0.5f);
    EXPECT_EQ(game.all<ProductBody>().at(0)->level, Objects::kLegendary);
}

// -- the mine

TEST(MineMatchThree, OreScoresOnlyAfterElevatorAndCart) {
    Boards game;
    game.open(kMine, 1);
    const auto& bar = dynamic_cast<Progress&>(*game.named("progressFill"));
    const int gold = static_cast<int>(Ore::Gold);
    float time = 0;
    // Runs up to a moment counted from the opening. exchange stores the new moment and returns the
    // old one, so going from 6.9 to 8.3 runs 1.4 seconds.
    const auto runUntil = [&](float moment) { game.run(moment - std::exchange(time, moment)); };
    // Tries again every 0.3 seconds until a swap for gold succeeds. It has to do so within 5
    // seconds, well before the elevator returns.
    while (game.player.swapFor({gold}) != gold)
        runUntil(time + 0.3f);
    ASSERT_LT(time, 5);

    // The elevator is back after 7 seconds.
    const float home = game.named("cart")->position().x;
    runUntil(6.9f);
    EXPECT_EQ(game.named("cart")->position().x, home);
    runUntil(8.3f);
    EXPECT_LT(game.named("cart")->position().x, home / 2);
    EXPECT_TRUE(game.named("cartCoin"));
    // The cart has given up its coin by now, but the score follows only between 10.6 and 10.9.
    runUntil(10.6f);
    EXPECT_TRUE(game.label("0/3") && bar.percentage() == 0 && !game.named("cartCoin"));
    runUntil(10.9f);
    EXPECT_TRUE(!game.label("0/3") && bar.percentage() == 100);
    runUntil(12.6f);
    EXPECT_GT(game.named("jail")->toWindow({}).x, Screen::size().width);
    runUntil(12.9f);
    EXPECT_EQ(game.player.result(), true);
}

TEST(MineMatchThree, AGemSwapsAndAllElseScrollsDownToTheLastBoard) {
    Boards game;
    game.open(kMine, 10);
    const ScrollView& view = *game.all<ScrollView>().at(0);
    const Vec2 top = view.offset(), rail{100, 300}, above{100, 2000};
    const auto gems = game.gems();
    // Finger 0 holds a gem while finger 1 drags beside the board. The view must not scroll, and
    // the gem's swap still counts as one move.
    game.press(*gems[0]);
    game.press(rail, 1);
    game.move(above, 1);
    game.release(1);
    game.move(Bench::middle(*gems[5]));
    game.release();
    EXPECT_EQ(view.offset(), top);
    EXPECT_EQ(game.player.movesLeft(), 29);

    for (int i = 0; i < 3; ++i)
        game.drag(rail, above);
    game.run(1);
    ASSERT_EQ(game.all<MatchBoard>().size(), 7u);
    game.player.swipe(game.player.gemsOf(*game.all<MatchBoard>().back()), {0, 1});
    // All boards draw on the same count, so a swap on the last one takes it from 29 to 28.
    EXPECT_EQ(game.player.movesLeft(), 28);
}

// -- minesweeper

TEST(MineSweeper, ALongPressFlagsAndASecondOrCancelledFingerDoesNothing) {
    Boards game;
    game.open(kCellar, 5);
    const auto blocks = game.player.blocks();
    // Holds block 0 with a second finger on block 80, whose press and release must not matter. The
    // limit for a long press lies between the 0.14 and 0.16 seconds used below.
    const auto hold = [&](float seconds) {
        game.press(*blocks[0]);
        game.press(*blocks[80], 1);
        game.step(seconds);
        game.release(1);
        game.release();
    };
    // Long enough for a flag, but the cancel prevents it, so the flag is set by the release.
    game.press(*blocks[0]);
    game.step(0.2f);
    game.cancel();
    EXPECT_FALSE(blocks[0]->isFlagged());
    hold(0.16f);
    EXPECT_TRUE(blocks[0]->isFlagged());
    // A short tap on a flagged block uncovers nothing and does not start the clock either.
    hold(0.14f);
    game.run(1.5f);
    EXPECT_TRUE(game.label("00:00"));
    EXPECT_EQ(std::ranges::count(blocks, true, &Block::isUncovered), 0);
    // The second long press takes the flag away, and only then does the short tap uncover the
    // block and start the clock.
    hold(0.16f);
    hold(0.14f);
    game.run(1.5f);
    EXPECT_TRUE(blocks[0]->isUncovered() && game.label("00:01"));
}

TEST(MineSweeper, NoTapLosesAClearedFieldAndOnlyABetterTimeIsKept) {
    Boards game;
    // The sweep takes a time of 2. That beats 500 but not 1, and a stored -5 counts as no record
    // at all.
    for (const auto& [before, isBeaten] : {std::pair{-5, true}, {1, false}, {500, true}}) {
        MineSweeperBoard::setBestScore(before);
        game.open(kCellar, 0);
        game.player.sweep();
        // Taps the mines too, after the field is cleared and before the result appears.
        for (const Block* block : game.player.blocks())
            game.tap(*block);
        ASSERT_EQ(game.player.awaitResult(), true);
        EXPECT_EQ(MineSweeperBoard::getBestScore(), isBeaten ? 2 : before);
    }
}

TEST(MineSweeper, TheHandShowsABlockThenTheRulesAndNeverAgain) {
    Boards game;
    game.open(kCellar, 5);
    // Looks the hand up for each tap, because it points to another place after the first one.
    const auto tip = [&] { return game.named("tutorialHand")->toWindow({0, 110}); };
    game.tap(tip());
    EXPECT_TRUE(game.player.blocks()[20]->isUncovered());
    game.tap(tip());
    EXPECT_TRUE(game.label("HOW TO PLAY"));
    EXPECT_FALSE(game.named("tutorialHand"));
    game.tap(Vec2{540, 100});
    EXPECT_FALSE(game.label("HOW TO PLAY"));
    // Opens the same stored level again, so the hand is missing because it has been shown and not
    // because of the level.
    game.open(kCellar);
    EXPECT_FALSE(game.named("tutorialHand"));
}
