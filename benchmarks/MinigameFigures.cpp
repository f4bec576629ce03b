/*
 * Measures the minigames as a player meets them: dragging in a fight, swiping through the hub,
 * retrying a lost level and playing many rounds. One Fairground serves all four measurements,
 * which run in the order of the returned list, so each has to take its panels away before the next
 * begins. Times come from a steady clock and are given in frames of 1/60 second. The last
 * measurement compares a census of nodes, timers and actions before and after twenty won rounds.
 */
#include "Figure.h"
#include "FileReads.h"
#include "SqlCounts.h"
#include "mine/ControlNode.h"
#include "minigames/Fairground.h"

#include <chrono>

namespace {

using Way = PowerFightPlayer::Way;

constexpr double kFrameSeconds = 1.0 / 60;

template <class Action> double secondsOf(Action action) {
    const auto start = std::chrono::steady_clock::now();
    action();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// The mine has no creature, so whatever is counted comes from the drags.
double workOfDrags(Fairground& game) {
    double work = 0;
    for (const PowerFight& fight : kPowerFights) {
        fight.open(game, fight.largestLevel);
        game.step();
        game.player.grab();
        // Each counter plays the drag itself, so it runs three times per fight: for the save
        // database, for the content database and for file reads.
        const auto drag = [&] {
            for (int i = 0; i < 60; ++i) {
                game.move({100 + 8.f * i, 200 + 9.f * i});
                game.step(0); // no timer of the main screen comes due
            }
        };
        const std::size_t calls = HostTable::recorded().size();
        work += statements(*game.app.saveDatabase, drag) + statements(*game.app.contentDatabase, drag) +
                fileReads(drag).size() + (HostTable::recorded().size() - calls);
        // Ends the touch that grab began, before the panel under it is removed and the next fight
        // opens.
        game.cancel();
        game.all<StorePanel>().back()->removeFromParent();
    }
    return work;
}

// The slowest frame of the second swipe, apart from the slowest 1 % of its frames, which other programs may
// have delayed.
double frameOfSecondSwipe(Fairground& game) {
    game.player.openHub();
    const float height = Bench::middle(*game.label(game.app.creatureNoun)).y;
    std::vector<double> seconds;
    // The first pass swipes left and the second back to the right. Clearing the list at the start
    // of each pass leaves only the times of the way back, when the cards have been shown before.
    for (const float step : {-40.f, 40.f}) {
        seconds.clear();
        game.press({320, height});
        for (int i = 1; i <= 245; ++i)
            seconds.push_back(secondsOf([&] {
                game.move({320 + step * i, height});
                game.step();
            }));
        game.release();
        game.player.wait(2);
        // The label must be missing after the swipe to the left and present after the one to the
        // right. Otherwise the hub did not scroll and the times would mean nothing.
        ASSERT(!!game.label("Clinker") == (step > 0), "the first card leaves and comes back");
    }
    game.player.closeHub();
    std::ranges::sort(seconds);
    // With 245 times the index is 245 * 99 / 100 = 242, so the two slowest frames, 243 and 244,
    // are passed over.
    return seconds[seconds.size() * 99 / 100] / kFrameSeconds;
}

// Attacks the last enemy in the list and leaves the result panel open, which framesOfRetry needs
// for its button.
void lose(Fairground& game) {
    game.player.attack(game.player.enemies().back().number, Way::Drag);
    ASSERT(game.player.awaitResult() && !game.player.result()->isWin(), "the strongest wins");
}

// Takes the median of three retries for each fight and returns the slowest of these medians, so a
// single disturbed retry does not decide the figure.
double framesOfRetry(Fairground& game) {
    double slowest = 0;
    for (const PowerFight& fight : kPowerFights) {
        fight.open(game, fight.largestLevel);
        game.step();
        std::vector<double> seconds(3);
        for (double& time : seconds) {
            lose(game);
            const Vec2 button = game.look(Bench::middle(*game.label("RETRY")));
            // Times the tap together with the frame after it. Losing the fight and finding the
            // button are done before.
            time = secondsOf([&] {
                game.tap(button);
                game.step();
            });
        }
        // The third retry has started a new fight. Losing it ends that fight before the next one
        // opens, and after the last fight it leaves the panel that is removed below.
        lose(game);
        std::ranges::sort(seconds);
        slowest = std::max(slowest, seconds[1]);
    }
    game.app.hud->removeChild(game.player.result());
    return slowest / kFrameSeconds;
}

// Counts the node itself, its actions and its whole subtree: a node with two actions and one bare
// child gives 1 + 2 + 1 = 4.
int nodesAndActions(const Node& node) {
    int count = 1 + node.actionCount();
    for (const auto& child : node.children())
        count += nodesAndActions(*child);
    return count;
}

// Leaves out the mine view, whose clouds come and go.
double leftOverOfTwentyRounds(Fairground& game) {
    const auto census = [&] {
        // Gives passing effects of the last round time to end before anything is counted.
        game.player.wait(5);
        const Engine& engine = Engine::shared();
        return engine.nodeCount() + engine.timerCount() + engine.actionCount() -
               nodesAndActions(*ControlNode::sharedManager());
    };
    const int before = census();
    for (int round = 0; round < 20; ++round) {
        game.player.openHub();
        // Goes through the first five fights in turn, so twenty rounds play each of them four
        // times.
        ASSERT(game.player.startGame(kPowerFights[round % 5].hubId) && game.player.win(Way::Drag),
               "it is won");
        game.player.leaveResult();
    }
    game.player.closeHub();
    return census() - before;
}

std::vector<Figure> minigameFigures() {
    Fairground game;
    return {
        {"Statements, files read and host calls during drags", workOfDrags(game), 0},
        {"A frame of the hub's second swipe, share of a frame", frameOfSecondSwipe(game), 0.3},
        {"Retry of a largest level, in frames", framesOfRetry(game), 2},
        {"Nodes, timers and actions left by twenty rounds", leftOverOfTwentyRounds(game), 0},
    };
}

} // namespace

static const FigureArea area("minigames", minigameFigures);
