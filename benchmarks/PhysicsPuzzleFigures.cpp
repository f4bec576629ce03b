/*
 * Measures the physics minigames: the time of a frame while everything falls, the files read by
 * later taps, and what the games leave behind. Each measurement opens its game afresh on an empty
 * hud, because the taps of the one before have used up its pins or keys. The tap points are the
 * middles of nodes found by name. physicsPuzzleFigures takes its timings first and plays all five
 * games twice at the end, where only the second pass counts.
 */
#include "Figure.h"
#include "FileReads.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/system/Settings.h"
#include "host/gallery/Gallery.h"
#include "minigames/MinigameLauncher.h"
#include "support/PhysicsPuzzlePlayer.h"

#include <chrono>

namespace {

constexpr int kFrames = 45;

// Lets the game run for a second before returning, so that its start does not fall into the
// caller's measurement.
void open(WholeGame& game, int gameOverId) {
    game.app.hud->removeAllChildren();
    ASSERT(MinigameLauncher::retry(gameOverId), "the game has its row");
    game.run(1);
}

// Makes all the taps at once, so that everything moves.
double shareOfFrame(WholeGame& game, const std::vector<Vec2>& taps) {
    for (const Vec2 tap : taps)
        game.tap(tap);
    std::vector<double> seconds(kFrames);
    for (double& time : seconds) {
        const auto start = std::chrono::steady_clock::now();
        game.step();
        time = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    }
    std::ranges::sort(seconds);
    // With 45 frames the index is 45 * 9 / 10 = 40, so four slower frames are passed over. The
    // result is a share of a frame of 1/60 second: 0.25 stands for about 4.2 ms.
    return seconds[kFrames * 9 / 10] * 60;
}

// Keeps the order of the names, which becomes the order of the taps. A name shared by several
// nodes gives a point for each, and one without a node gives none.
std::vector<Vec2> middles(const WholeGame& game, std::initializer_list<const char*> names) {
    std::vector<Vec2> points;
    for (const char* name : names)
        for (const Node* node : MainScreen::named(game, name))
            points.push_back(Bench::middle(*node));
    return points;
}

// Timers need no count, as each ends with its node.
double leftAfterEachGame(WholeGame& game) {
    game.app.hud->removeAllChildren();
    game.step();
    const int nodes = Engine::shared().nodeCount();
    int left = 0;
    for (const int id : {GameOverId::kPullThePinLevels, GameOverId::kPullThePin,
                         GameOverId::kPullTheDerudiOut, GameOverId::kBridgeCross, GameOverId::kLavaRescue}) {
        open(game, id);
        ASSERT(PhysicsPuzzlePlayer(game).win(), "the player knows the way");
        game.app.hud->removeChild(game.all<MinigameGameOver>().at(0));
        game.step();
        left += Engine::shared().nodeCount() - nodes + PhysicsWorld::of(*game.app.hud).bodyCount();
    }
    return left;
}

std::vector<Figure> physicsPuzzleFigures() {
    WholeGame game({.scene = Gallery::createStage});
    // Has to be set before the game opens, as the figure is meant for level 3.
    Settings::setInt("Pull_The_Pin_Levels_Level", 3);
    open(game, GameOverId::kPullThePinLevels);
    const double tower = shareOfFrame(game, middles(game, {"pin"}));
    // The first round of taps, made for the timing, may read files. This fresh start lets the same
    // taps be made again, and now their reads are counted.
    open(game, GameOverId::kPullThePinLevels);
    const double reads = fileReads([&] {
                             for (const Vec2 pin : middles(game, {"pin"}))
                                 game.tap(pin);
                         }).size();
    open(game, GameOverId::kPullTheDerudiOut);
    // The points are all found before the first tap, so nothing that moves afterwards can shift
    // them.
    const double cave = shareOfFrame(game, middles(game, {"keyC", "keyA", "keyB"}));
    leftAfterEachGame(game); // the first result panel creates nodes that stay, such as the score bar
    return {
        {"Pin level 3 while gold and rocks fall, share of a frame", tower, 0.25},
        {"The cave while stone and coins fall, share of a frame", cave, 0.25},
        {"Files read by taps on pins after the first", reads, 0},
        {"Nodes and bodies left after the five physics games", leftAfterEachGame(game), 0},
    };
}

} // namespace

static const FigureArea area("physics-puzzles", physicsPuzzleFigures);
