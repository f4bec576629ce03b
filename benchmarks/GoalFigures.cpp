#include "Figure.h"
#include "FileReads.h"
#include "SqlCounts.h"
#include "data/DailyTaskData.h"
#include "data/Goal.h"
#include "features/goals/GoalList.h"
#include "host/gallery/Gallery.h"
#include "support/DailyPlayer.h"
#include "support/MainScreen.h"
#include "support/PreparedSaves.h"
#include "support/Steering.h"
#include "ui/HudLayers.h"
#include "upgrades/IdleLevelUp.h"

#include <chrono>

namespace {

using namespace MainScreen;

constexpr int kFramesOfWalk = 90, kCompletions = 11, kDayChanges = 100;

// The builder walks away from the first shaft's circle and back; only the way back counts.
double workOfGuidedWalk() {
    WholeGame game({.hasOpenGoals = true});
    game.run(3);
    game.press(Steering::home());
    game.move(Steering::home() - Vec2{0, 200});
    game.run(kFramesOfWalk / 60.f);
    game.move(Steering::home() + Vec2{0, 200});
    ASSERT(named(game, "pathArrow").size() > 3, "the builder is on a path");

    double work = 0;
    for (int frame = 0; frame < kFramesOfWalk; ++frame) {
        // New nodes are recognised by their addresses. A node that is replaced lives until the frame's end,
        // so its successor can't get the same address.
        auto before = game.all<Node>();
        std::ranges::sort(before);
        const int nodes = Engine::shared().nodeCount();
        std::size_t files = 0;
        work += statements(*game.app.saveDatabase, [&] {
            work += statements(*game.app.contentDatabase,
                               [&] { files = fileReads([&] { game.step(); }).size(); });
        });
        work += files + std::max(Engine::shared().nodeCount() - nodes, 0);
        work += std::ranges::count_if(game.all<Node>(),
                                      [&](Node* node) { return !std::ranges::binary_search(before, node); });
    }
    return work;
}

// The goal is opened anew for each press, so every press completes it and rebuilds the lists and the guide.
double framesOfCompletion() {
    WholeGame game({.saveSql = preparedSave("running") + "DELETE FROM my_goal WHERE goal_id IN (6, 11);",
                    .hasOpenGoals = true});
    game.run(1.5f);
    const GoalData::Pointer goal = Goal::sharedManager()->guidedGoals.front();
    std::vector<double> seconds(kCompletions);
    for (double& time : seconds) {
        goal->myGoal->goalStatus = DBMyGoal::Active;
        goal->myGoal->goalCurrentStep = goal->goalInfo->goalTarget - 1;
        Goal::sharedManager()->findAllGoal(true);
        game.app.hud->add(IdleLevelUp::create(), HudLayers::kPanel);
        game.step();
        const Vec2 button = game.look(named(game, "btnLevelUp").at(0)->toWindow({}));
        const auto start = std::chrono::steady_clock::now();
        game.tap(button);
        time = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        ASSERT(goal->myGoal->goalStatus == DBMyGoal::Paid, "the press has completed the goal");
        game.step();
    }
    std::ranges::sort(seconds);
    return seconds[kCompletions / 2] * 60;
}

double readsOfSecondShowing(WholeGame& game) {
    const auto showAll = [&] {
        game.app.hud->add(GoalList::create(), HudLayers::kButtons)->removeFromParent();
        const auto panel = game.app.hud->add(DailyTaskPanel::create(), HudLayers::kPanel);
        panel->loadAllDailyTaskDetails(2, true);
        panel->removeFromParent();
    };
    showAll();
    game.run(60);
    return fileReads(showAll).size();
}

double leftOverByDayChanges(WholeGame& game) {
    const auto count = [&] {
        game.run(1);
        const Engine& engine = Engine::shared();
        return engine.nodeCount() + engine.timerCount() + engine.actionCount();
    };
    game.app.hud->add(DailyTaskPanel::create(), HudLayers::kPanel);
    DailyPlayer::showDay(game, 2);
    const int before = count();
    for (int change = 1; change <= kDayChanges; ++change)
        DailyPlayer::showDay(game, change % 2 == 1 ? 1 : 2);
    return count() - before;
}

std::vector<Figure> goalFigures() {
    const double walk = workOfGuidedWalk(), completion = framesOfCompletion();
    // Without a mine, whose timers would come and go.
    WholeGame game({.scene = Gallery::createStage, .hasOpenGoals = true});
    Goal::sharedManager()->findAllGoal(false);
    DailyTaskData::restoreDailyTaskData();
    return {
        {"Statements, files read and nodes made while a guided builder walks", walk, 0},
        {"A level-up that completes a goal in the window, share of a frame", completion, 1},
        {"Files read when goal list and daily tasks are shown again", readsOfSecondShowing(game), 0},
        {"Nodes, timers and actions left by 100 changes of the day", leftOverByDayChanges(game), 0},
    };
}

} // namespace

static const FigureArea area("goals", goalFigures);
