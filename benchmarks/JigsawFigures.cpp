/*
 * Measures what opening the jigsaw and claiming its pieces cost, and whether a turning wheel or a
 * walking figure makes nodes or reads files on the way. One game serves the whole area, so each
 * measurement starts from the state that the one before it left. The figures in the returned list
 * are computed from top to bottom, which makes their order part of the measurement. Helpers count
 * file reads and flushes around a piece of code, while nodes are compared before and after it.
 */
#include "Figure.h"
#include "FileReads.h"
#include "Flushes.h"
#include "engine/system/Settings.h"
#include "host/MineWords.h"
#include "support/JigsawPlayer.h"
#include "support/Steering.h"

#include <chrono>

namespace {

// An odd number, so that the sorted times have a true middle: index 21 / 2 = 10 has ten times
// below it and ten above.
constexpr int kOpenings = 21;

double picturesOfOpening(WholeGame& game) {
    const auto reads = fileReads([&] { JigsawPlayer::open(game); });
    JigsawPlayer::close(game);
    // Counts the files and not their reads, so a picture that is read twice still counts once.
    return std::ranges::count_if(reads, [](const auto& read) { return read.first.ends_with("-jigsaw.jpg"); });
}

// Returns the median in frames of 1/60 second, so 0.01 s gives 0.6. Closing the view again lies
// outside the timed span.
double framesOfOpening(WholeGame& game) {
    std::vector<double> seconds(kOpenings);
    for (double& time : seconds) {
        const auto start = std::chrono::steady_clock::now();
        JigsawMainNode::openFullView();
        time = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        JigsawPlayer::close(game);
    }
    std::ranges::sort(seconds);
    return seconds[kOpenings / 2] * 60;
}

// Covers free claims, paid ones and the one that solves the last puzzle.
double mostFlushesOfAClaim(WholeGame& game) {
    JigsawPlayer::open(game);
    const Vec2 button = Bench::middle(*MainScreen::named(game, "btnClaim").at(0));
    double most = 0;
    while (!JigsawProgress::isJigsawAllPuzzlesSolved()) {
        // Runs before the count starts, so whatever it causes is not charged to the claim.
        game.look(button);
        most = std::max(most, flushes([&] { game.tap(button); }));
    }
    JigsawPlayer::collect(game);
    return most;
}

// Counts new nodes even when as many old ones are removed.
double nodesAndFilesOfFrames(WholeGame& game, int frames) {
    const Engine& engine = Engine::shared();
    // Weak references do not keep the nodes alive, so a node that goes during the run turns empty
    // here and can be counted.
    std::vector<Weak<Node>> before;
    for (Node* node : game.all<Node>())
        before.push_back(node);
    const int nodes = engine.nodeCount();
    const auto reads = fileReads([&] { game.run(frames / 60.f); });
    const auto gone = std::ranges::count_if(before, [](const Weak<Node>& node) { return !node; });
    // If three old nodes go and three new ones come, the node count does not change, but gone is 3
    // and so is the result.
    return engine.nodeCount() - nodes + gone + std::ssize(reads);
}

double nodesAndFilesOfReel(WholeGame& game) {
    MineWords::wheel(1);
    MainScreen::tapButton(game, "btnFreeSpin");
    return nodesAndFilesOfFrames(game, 120);
}

double nodesAndFilesOfWalk(WholeGame& game) {
    MineWords::walk();
    game.step();
    game.press(Steering::home());
    // The press is not released, so the finger stays down, off its starting point, during the 180
    // counted frames.
    game.move(Steering::home() + Vec2{-200, -40});
    return nodesAndFilesOfFrames(game, 180);
}

std::vector<Figure> jigsawFigures() {
    WholeGame game({.saveSql = MainScreen::openShafts(3, 3) + MainScreen::wallets("0", 5000),
                    .remote = {{"jigsawClaimType", "0"}},
                    .ads = {{"consent", ""}}});
    // The pop-up at the start has already read the first puzzle's picture, so another puzzle is opened here.
    Settings::setInt(JigsawProgress::kPieceCountKey, 63);
    // Has to come before the piece count changes to 64 and before the list below, which opens the
    // jigsaw again and again.
    const double pictures = picturesOfOpening(game);
    Settings::setInt(JigsawProgress::kPieceCountKey, 64);
    return {
        {"Puzzle pictures read when the jigsaw opens", pictures, 1},
        {"Opening the jigsaw's 64 pieces again, share of a frame", framesOfOpening(game), 1},
        {"Flushes of the settings for one claim, at most", mostFlushesOfAClaim(game), 1},
        {"Nodes made and files read while the wheel turns", nodesAndFilesOfReel(game), 0},
        {"Nodes made and files read while the walker walks", nodesAndFilesOfWalk(game), 0},
    };
}

} // namespace

static const FigureArea area("jigsaw", jigsawFigures);
