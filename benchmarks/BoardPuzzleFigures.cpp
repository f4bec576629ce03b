#include "Figure.h"
#include "FileReads.h"
#include "engine/system/Settings.h"
#include "host/gallery/Gallery.h"
#include "minigames/MinigameLauncher.h"
#include "puzzles/match/MatchThree.h"
#include "puzzles/minematch/MineMatchThree.h"
#include "puzzles/sweeper/MineSweeperBoard.h"
#include "support/BoardPuzzlePlayer.h"

namespace {

// Level 10 asks for diamonds only, so swapping these ores never wins it.
const std::set<int> kHarmless{static_cast<int>(Ore::Gold), static_cast<int>(Ore::Sapphire)};

void open(WholeGame& game, int gameOverId, const StoredCounter& key, int level) {
    game.app.hud->removeAllChildren();
    Settings::setInt(key.key, level);
    ASSERT(MinigameLauncher::retry(gameOverId), "the game has its row");
    game.step();
}

double readsOfSwaps(WholeGame& game, int gameOverId, const StoredCounter& key) {
    open(game, gameOverId, key, 10);
    BoardPuzzlePlayer player(game);
    std::map<std::string, int> reads;
    for (int move = 0; move < 6; ++move) {
        auto now = fileReads([&] { player.swapFor(kHarmless); });
        if (move > 0)
            reads.merge(now);
        player.wait(2);
    }
    return reads.size();
}

// Counts the repeated reads of pictures and sounds.
double readsOfBlocks(WholeGame& game) {
    open(game, GameOverId::kMineSweeper, MineSweeperBoard::kLevel, 5);
    double again = 0;
    for (const auto& [file, count] : fileReads([&] { BoardPuzzlePlayer(game).sweep(); }))
        again += file.ends_with(".png") || file.ends_with(".mp3") ? count - 1 : 0;
    return again;
}

double growthOfMine(WholeGame& game) {
    open(game, GameOverId::kMineMatchThree, MineMatchThree::kLevel, 10);
    BoardPuzzlePlayer player(game);
    int most[5] = {};
    for (int second = 0; second < 300; ++second) {
        if (second % 20 == 0)
            player.swapFor(kHarmless);
        for (int frame = 0; frame < 4; ++frame) {
            game.step(0.25f);
            most[second / 60] = std::max(most[second / 60], Engine::shared().nodeCount());
        }
    }
    ASSERT(!player.result(), "the game has lasted");
    return static_cast<double>(most[4]) / most[0];
}

double leftAfterEachGame(WholeGame& game) {
    const auto census = [&] {
        game.app.hud->removeAllChildren();
        game.step();
        const Engine& engine = Engine::shared();
        return engine.nodeCount() + engine.timerCount() + engine.actionCount();
    };
    const int before = census();
    int left = 0;
    for (const auto& [id, key] : {std::pair{GameOverId::kMatchThree, MatchThree::kLevel},
                                  {GameOverId::kMineMatchThree, MineMatchThree::kLevel},
                                  {GameOverId::kMineSweeper, MineSweeperBoard::kLevel}}) {
        open(game, id, key, 2);
        ASSERT(BoardPuzzlePlayer(game).win(), "the player knows the way");
        left += census() - before;
    }
    return left;
}

std::vector<Figure> boardPuzzleFigures() {
    WholeGame game({.window = {1080, 2340}, .scene = Gallery::createStage, .ads = {{"consent", ""}}});
    const double swaps = readsOfSwaps(game, GameOverId::kMatchThree, MatchThree::kLevel) +
                         readsOfSwaps(game, GameOverId::kMineMatchThree, MineMatchThree::kLevel);
    const double blocks = readsOfBlocks(game), growth = growthOfMine(game);
    leftAfterEachGame(game); // the first round creates what stays, such as the score bar
    return {
        {"Files read by swaps after the first", swaps, 0},
        {"Files read by revealed blocks after the first of their kind", blocks, 0},
        {"Most nodes in the 5th minute of the mine match, against the 1st", growth, 1.2},
        {"Nodes, timers and actions left after the three board games", leftAfterEachGame(game), 0},
    };
}

} // namespace

static const FigureArea area("board-puzzles", boardPuzzleFigures);
