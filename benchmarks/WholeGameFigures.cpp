#include "Figure.h"
#include "engine/draw/Texture.h"
#include "host/HostTable.h"
#include "mine/ControlNode.h"
#include "support/PreparedSaves.h"
#include "support/Tour.h"

#include <chrono>

namespace {

double shareOfMineFrame(WholeGame& game) {
    constexpr int kFrames = 1200;
    BoostsPlayer::hireAssistant(game);
    for (const auto watch : {BoostsPlayer::watchFourHours, BoostsPlayer::watchHundredfold}) {
        watch(game);
        BoostsPlayer::tapOutside(game);
    }
    const auto start = std::chrono::steady_clock::now();
    for (int frame = 0; frame < kFrames; ++frame)
        game.step();
    const std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
    return time.count() / kFrames / Engine::kNominalFrame;
}

double mineStepsUnderAGame(WholeGame& game) {
    PowerFightPlayer player(game);
    player.openHub();
    const auto steps = [&] {
        game.step(0);
        return static_cast<double>(Engine::shared().drawList().steps.size());
    };
    const double withMine = steps();
    ControlNode::sharedManager()->setVisible(false);
    const double without = steps();
    ControlNode::sharedManager()->setVisible(true);
    player.closeHub();
    return withMine - without;
}

struct Census {
    double bytes, things;
};

// `things` is the lowest count of a minute: clouds and coins come and go.
Census census(WholeGame& game) {
    const Engine& engine = Engine::shared();
    int things = std::numeric_limits<int>::max();
    for (int second = 0; second < 60; ++second) {
        game.wait(1);
        things = std::min(things, engine.nodeCount() + engine.timerCount() + engine.actionCount());
    }
    return {static_cast<double>(Texture::liveBytes()), static_cast<double>(things)};
}

Census afterTour(WholeGame& game) {
    for (const Tour::Visit& visit : Tour::visits()) {
        visit.play(game);
        game.wait(3);
    }
    ASSERT(!testing::Test::HasFailure(), "the tour gets through");
    BoostsPlayer::stayInBackground(game, 24 * 3600); // every offer can be had again
    return census(game);
}

std::vector<Figure> wholeGameFigures() {
    WholeGame game({.saveSql = preparedSave("late"), .adsReady = true});
    HostTable::record(false);
    const Census before = census(game);
    const Census first = afterTour(game);
    const Census second = afterTour(game);
    const double steps = mineStepsUnderAGame(game), frame = shareOfMineFrame(game);
    return {
        {"A frame of the late mine with every button, boost and the assistant, in frames", frame, 0.03},
        {"Draw steps of the mine under a full screen", steps, 0},
        {"Bytes of pictures after every feature was visited, against before", first.bytes / before.bytes,
         1.3},
        {"Nodes, timers and actions after a second round, against the first", second.things / first.things,
         1.05},
    };
}

const FigureArea area("whole-game", wholeGameFigures);

} // namespace
