#include "Figure.h"
#include "FileReads.h"
#include "SqlCounts.h"
#include "mine/shaft/Elevator.h"
#include "support/PreparedSaves.h"
#include "support/WholeGame.h"

#include <algorithm>

namespace {

constexpr int kFramesInMinute = 60 * 60;

// The highest counts within some minutes of play.
struct Peaks {
    double nodes = 0, actions = 0, timers = 0;
};

Peaks playMinutes(WholeGame& game, int minutes) {
    const Engine& engine = Engine::shared();
    Peaks peaks;
    for (int frame = 0; frame < minutes * kFramesInMinute; ++frame) {
        game.step();
        peaks = {std::max<double>(peaks.nodes, engine.nodeCount()),
                 std::max<double>(peaks.actions, engine.actionCount()),
                 std::max<double>(peaks.timers, engine.timerCount())};
    }
    return peaks;
}

// The elevator empties all boxes in one trip. At level 1 miners and cart wait for a tap, so the frame in
// which the elevator lands saves only the landing.
double commitsOfLanding() {
    WholeGame game({.saveSql = preparedSave("late") +
                               "UPDATE idle_my_item SET item_my_level=1 WHERE idle_item_id<>2001"});
    double count = 0;
    while (Elevator::sharedManager()->state() != Elevator::State::Unloading)
        count = commits(*game.app.saveDatabase, [&] { game.step(); });
    const bool hasServedAll =
        game.saved("SELECT count(*) FROM idle_my_item WHERE idle_item_id>3000 AND box_cash<>'0'") == "0";
    ASSERT(hasServedAll, "the elevator has emptied all boxes");
    return count;
}

std::vector<Figure> mineFigures() {
    const double landing = commitsOfLanding();

    WholeGame game({.saveSql = preparedSave("late")});
    // Each count covers two minutes: the elevator is under way for most of a minute, so a shorter count might
    // miss the moment when most is going on.
    playMinutes(game, 1);
    const Peaks early = playMinutes(game, 2);
    playMinutes(game, 5);
    Peaks late;
    double reads = 0;
    for (const auto& [file, count] : fileReads([&] { late = playMinutes(game, 2); }))
        reads += file.ends_with(".png") || file.ends_with(".json") || file.ends_with(".atlas") ? count : 0;

    return {
        {"Transactions of the elevator's landing with 24 shafts", landing, 1},
        {"Most nodes of the late mine in minutes 9 and 10, against 2 and 3", late.nodes / early.nodes, 1.05},
        {"Most actions of the late mine in minutes 9 and 10, against 2 and 3", late.actions / early.actions,
         1.05},
        {"Most timers of the late mine in minutes 9 and 10, against 2 and 3", late.timers / early.timers,
         1.05},
        {"Picture and skeleton files that it reads in minutes 9 and 10", reads, 0},
    };
}

const FigureArea area("mine", mineFigures);

} // namespace
