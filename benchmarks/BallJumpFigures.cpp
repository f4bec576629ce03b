#include "Figure.h"
#include "FileReads.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/system/Files.h"
#include "support/BallJumpGame.h"

#include <chrono>

namespace {

constexpr int kSecondsBeforeRun = 180, kBoostedFrames = 241;
constexpr float kFrame = 1 / 30.0f;

double stepsOfMineFrame(BallJumpGame& game) {
    const PhysicsWorld& world = PhysicsWorld::of(*game.app.hud);
    const long before = world.stepCount();
    game.step();
    return world.stepCount() - before;
}

double framesOfBoostedFrame(BallJumpGame& game) {
    game.ball().collitionResponse(RunTag::kBoost);
    std::vector<double> seconds(kBoostedFrames);
    for (double& time : seconds) {
        const auto start = std::chrono::steady_clock::now();
        game.step();
        time = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    }
    std::ranges::sort(seconds);
    return seconds[kBoostedFrames / 2] * 60;
}

// Counts nodes and bodies. A shield that is caught again and again keeps the ball alive.
double mostAliveInMinute(BallJumpGame& game) {
    int most = 0;
    for (float time = 0; time < 60; time += kFrame) {
        if (game.state().ball == RunState::Ball::Plain || game.state().ball == RunState::Ball::Blinking)
            game.ball().collitionResponse(RunTag::kShield);
        game.step(kFrame);
        most = std::max(
            most, static_cast<int>(game.ball().parent()->children().size() + game.ball().children().size()) +
                      PhysicsWorld::of(game.ball()).bodyCount());
    }
    return most;
}

std::vector<Figure> ballJumpFigures() {
    BallJumpGame game({.ads = {{"load", "failed 0"}}});
    // The mine keeps working during a run. It reads pictures only in its first minutes, which pass here.
    for (int i = 0; i < kSecondsBeforeRun; ++i)
        game.step(1);
    const double stepsBefore = stepsOfMineFrame(game);
    MainScreen::tapButton(game, "btnTriHop");
    game.player.tap();

    double boosted = 0;
    std::vector<double> minutes;
    const auto reads = fileReads([&] {
        game.player.play(20);
        boosted = framesOfBoostedFrame(game);
        while (minutes.size() < 10)
            minutes.push_back(mostAliveInMinute(game));
        while (!game.player.hasCrashed())
            game.step();
    });
    const auto isAsset = [](const auto& read) {
        return read.first.find(Files::assetFolder()) != std::string::npos;
    };

    game.player.crash();
    while (game.app.isGameScreenOpen)
        game.player.close();
    return {
        {"A boosted frame of the ball jump, share of a frame", boosted, 0.25},
        {"Files read from a run's first frame to its crash",
         static_cast<double>(std::ranges::count_if(reads, isAsset)), 0},
        {"Most nodes and bodies in a run's 10th minute against its 2nd", minutes[9] / minutes[1], 1.2},
        {"Physics steps in a frame of the mine, before and after a run", stepsBefore + stepsOfMineFrame(game),
         0},
    };
}

} // namespace

static const FigureArea area("balljump", ballJumpFigures);
