/*
 * Lists the gallery entries for goals, daily tasks, jigsaw, wheel and walk mode, each a name with
 * a function that makes the node. Building the list runs none of these functions, so the saved
 * state that a sample needs is written only when its entry is opened. Where a sample takes an
 * argument, a lambda fixes it, so one function can serve several names.
 */
#include "data/RewardQueue.h"
#include "engine/system/Settings.h"
#include "features/RewardCollectPanel.h"
#include "host/gallery/Gallery.h"
#include "host/gallery/GiftSamples.h"
#include "host/gallery/GoalSamples.h"

namespace {

std::shared_ptr<Node> queuedRewards() {
    // The four pairs go into the settings before the panel is created, because create() takes no
    // argument through which the rewards could be handed over.
    Settings::setText(RewardQueue::kSettingsKey, "1,500;3,20;2,150;-2,2866");
    return RewardCollectPanel::create();
}

} // namespace

std::vector<Gallery::Entry> Gallery::featuresScreens() {
    return {
        {"goal-button", GoalSamples::button},
        {"goal-list", GoalSamples::list},
        {"goal-list-other-types", GoalSamples::listOfOtherTypes},
        {"goal-speech", GoalSamples::speech},
        {"goal-banner", GoalSamples::banner},
        {"daily-tasks", [] { return GoalSamples::dailyTasks(GoalSamples::Day::Open); }},
        {"daily-tasks-locked", [] { return GoalSamples::dailyTasks(GoalSamples::Day::Locked); }},
        {"daily-tasks-waiting", [] { return GoalSamples::dailyTasks(GoalSamples::Day::Waiting); }},
        {"daily-tasks-collected", [] { return GoalSamples::dailyTasks(GoalSamples::Day::Collected); }},
        {"daily-tasks-break", [] { return GoalSamples::dailyTasks(GoalSamples::Day::Break); }},
        {"queued-rewards", queuedRewards},
        {"jigsaw-pop-up", [] { return GiftSamples::jigsawPopUp(3); }},
        {"jigsaw-pop-up-gems", [] { return GiftSamples::jigsawPopUp(0); }},
        {"jigsaw", [] { return GiftSamples::jigsawWithKeys(2); }},
        {"jigsaw-video", [] { return GiftSamples::jigsawWithKeys(0); }},
        {"jigsaw-gems", GiftSamples::jigsawWithGems},
        {"jigsaw-boards", GiftSamples::jigsawBoards},
        {"countdown-buttons", GiftSamples::countdownButtons},
        {"wheel", [] { return GiftSamples::wheel(true); }},
        {"wheel-paid", [] { return GiftSamples::wheel(false); }},
        {"walk", GiftSamples::walk},
        {"walk-plots", GiftSamples::walkPlots},
    };
}
