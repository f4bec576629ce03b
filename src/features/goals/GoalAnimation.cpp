#include "features/goals/GoalAnimation.h"

#include "core/Localized.h"
#include "core/TagManager.h"
#include "data/Goal.h"
#include "engine/nodes/ScrollView.h"
#include "engine/tree/Screen.h"
#include "features/goals/SpeakerPanel.h"
#include "mine/ControlNode.h"
#include "mine/builder/Human.h"
#include "mine/hud/GameHud.h"
#include "ui/BouncingArrow.h"
#include "ui/HudLayers.h"
#include "ui/Layout.h"
#include "ui/PathArrows.h"

#include <algorithm>

namespace {

// A target on the HUD: `at` is a fraction of the HUD's bottom edge, and `shift` leads from there to the
// target's place. The arrow dips below that place.
struct ArrowSpot {
    int target;
    float at;
    Vec2 shift;
};
constexpr ArrowSpot kArrowSpots[] = {
    {Goal::AtUpgradeButton, 1, {-85, 160}},
    {Goal::AtBattleButton, 0, {85, 120}},
    // Nothing in this title sets the targets below. Some of their numbers are also goal types; that is a
    // coincidence.
    {17, 0.5f, {54, 100}},
    {32, 0.5f, {54, 100}},
    {203, 0.5f, {54, 100}},
    {2006, 0.5f, {54, 100}},
    {34, 0.5f, {-54, 200}},
    {45, 0.5f, {0, 100}},
    {2003, 0.5f, {0, 100}},
    {205, 0.5f, {-54, 100}},
    {302, 0.5f, {-54, 100}},
    {2002, 0.5f, {-54, 100}},
};
constexpr float kArrowDip = 15;

constexpr int kPathZ = 1000; // in the mine's column, below the builder

std::optional<Vec2> placeOnHud(Node& overlay, int target) {
    const ArrowSpot* const spot = std::ranges::find(kArrowSpots, target, &ArrowSpot::target);
    if (spot == std::end(kArrowSpots))
        return {};
    const Vec2 place = Layout(overlay).point({spot->at, 0}, spot->shift);
    const GameHud* const hud = GameHud::sharedManager();
    if (target == Goal::AtBattleButton && !(hud && hud->hasBattleButton()))
        return {};
    return place - Vec2{0, Screen::safeArea().y}; // the bottom row stands on the window's edge
}

} // namespace

bool GoalAnimation::init() {
    setContentSize({Screen::safeArea().width, Screen::safeArea().height});
    guideArrow = add(
        BouncingArrow::create(Folders::kReplaceGoal + "btn-goal-arrow.png", BouncingArrow::Pointing::Down));
    guideArrow->setVisible(false);
    eachFrame("followMine", [this] { followMine(); });
    return true;
}

void GoalAnimation::removeFromParentAndCleanup(bool cleanup) {
    for (Node* const part : std::initializer_list<Node*>{speakerPanel, pathArrows})
        if (part)
            part->removeFromParent();
    mineGuide.removeArrows();
    Node::removeFromParentAndCleanup(cleanup);
}

void GoalAnimation::setAnimation() {
    if (isSpeaking())
        return;
    const int target = startSpeech() ? Goal::NoTarget : Goal::sharedManager()->guideTarget();
    arrowAnimation(placeOnHud(*this, target));
    loadBuilderToCircle(mineGuide.pointAt(target));
}

// The thing to use next can change even while the builder stands still: creatures come, carriers return and
// boxes fill. A goal that the player has chosen from the list keeps its first path.
void GoalAnimation::followMine() {
    if (isSpeaking())
        return;
    const Goal& goals = *Goal::sharedManager();
    const auto pathEnd = mineGuide.pointAt(goals.guideTarget());
    if (!goals.guidedGoals.empty())
        loadBuilderToCircle(pathEnd);
}

bool GoalAnimation::isSpeaking() const {
    return speakerPanel && speakerPanel->parent();
}

// The remote setting's name says the opposite of what it does: only 0 lets the guide speak.
bool GoalAnimation::startSpeech() {
    const Goal& goals = *Goal::sharedManager();
    const GoalData& goal = *goals.currentGoal.front();
    const DBGoalInfo& info = *goal.goalInfo;
    if (info.goalId == lastSpokenGoalId || info.goalGuide == 0 || info.goalSpeech.empty() ||
        goals.guideTarget() == Goal::NoTarget || TagManager::isGoalSpeakerEnable() != 0)
        return false;
    lastSpokenGoalId = info.goalId;
    const std::string speech = localized(info.goalSpeech);
    speakerPanel =
        parent()->add(SpeakerPanel::create(Goal::getStringForGoal(goal, speech)), HudLayers::kMine);
    return isSpeaking();
}

void GoalAnimation::arrowAnimation(std::optional<Vec2> place) {
    if (std::exchange(arrowPlace, place) == place)
        return;
    guideArrow->setVisible(place.has_value());
    const float dip = kArrowDip * deviceScale();
    place ? guideArrow->pointAt(*place - Vec2{0, dip}, deviceScale(), dip) : guideArrow->stopActions();
}

void GoalAnimation::loadBuilderToCircle(std::optional<Vec2> end) {
    const ControlNode* const mine = ControlNode::sharedManager();
    if (!mine)
        return;
    if (!pathArrows) {
        pathArrows = mine->scrollView->add(PathArrows::create(deviceScale()), kPathZ);
        pathArrows->blink();
    }
    end ? pathArrows->lead(mine->builder->position(), *end) : pathArrows->clear();
}
