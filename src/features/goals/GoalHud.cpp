#include "features/goals/GoalHud.h"

#include "core/GameApplication.h"
#include "core/Localized.h"
#include "core/Numbers.h"
#include "core/TagManager.h"
#include "data/Goal.h"
#include "data/MapData.h"
#include "data/records/DBProductJoint.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/system/Settings.h"
#include "engine/tree/Action.h"
#include "features/goals/GoalAnimation.h"
#include "features/goals/GoalList.h"
#include "ui/FitText.h"
#include "ui/HudLayers.h"
#include "ui/Layout.h"
#include "ui/Objects.h"
#include "ui/ProductBody.h"

namespace {

// The goals start this late so that the HUD can offer the offline earnings first. It offers them only while
// there is no guided goal.
constexpr float kStartSeconds = 0.1f;

// Above the buttons that the guide points at.
constexpr int kGuideLayer = HudLayers::kButtons + 1;

constexpr PictureSpot kButton{Folders::kReplaceButton, "btn-goal-scorebar.png", {}, {}, HudLayers::kButtons};
// The button lies higher while the free-gems button, or the guide's arrow at the battle button, needs room.
constexpr float kButtonHeight = 200, kRaisedButtonHeight = 273, kRaiseSeconds = 0.2f;
constexpr float kButtonMargin = 10, kMarginBesideMinigames = 30; // the battle button has the same margins

// In the button's own units.
constexpr TextSpot kCaption{.fontSize = 24, .at = {0.5f, 0}, .shift = {0, 20}, .outline = 2};
constexpr float kCaptionMargin = 5;
constexpr int kMarkerRig = 6769, kMarkerZ = 10;
constexpr Vec2 kMarkerAt{1, 0}, kMarkerShift{50, 0};

Weak<GoalHud> current;

bool isButtonShown() {
    return Goal::sharedManager()->guidedGoals.empty() && TagManager::isGoalListEnable() != 1 &&
           Settings::getBool(Goal::kIsListEnabledKey, true) && MapData::checkEnableLevel();
}

// The free-gems button needs the goal button's usual place only when there is a battle button below.
bool isPlaceTaken() {
    return TagManager::isFightEnable() == 1 && (TagManager::isFreeGemsBtnOff() != 1 ||
                                                Goal::sharedManager()->guideTarget() == Goal::AtBattleButton);
}

} // namespace

void GoalHud::addToHud() {
    Node* const hud = GameApplication::sharedApplication()->hud;
    if (hud && !hud->hasChild(current))
        current = hud->add(makeNode<GoalHud>(), HudLayers::kPanel);
}

GoalHud* GoalHud::sharedManager() {
    return current;
}

bool GoalHud::init() {
    News<GoalListener>::listen(this);
    once("findGoal", kStartSeconds, [this] {
        hasStarted = true;
        Goal::sharedManager()->findGoal();
    });
    return true;
}

// -- the guide

void GoalHud::guideWanted() {
    if (!parent() || Goal::sharedManager()->currentGoal.empty())
        return;
    hideQuestAnimation();
    if (!guideOverlay)
        guideOverlay = parent()->add(GoalAnimation::create(), kGuideLayer);
    guideOverlay->setAnimation();
    moveButton();
}

void GoalHud::guidanceEnded() {
    if (GoalAnimation* const overlay = std::exchange(guideOverlay, nullptr))
        overlay->removeFromParent();
    moveButton();
}

// -- the button

void GoalHud::goalListsRebuilt(bool show) {
    if (show)
        loadGoalListBtn();
}

void GoalHud::loadGoalListBtn() {
    if (!hasStarted || !parent())
        return;
    const bool isShown = isButtonShown();
    if (isShown && !goalListButton)
        addButton();
    if (goalListButton)
        goalListButton->parent()->setVisible(isShown);
}

Vec2 GoalHud::getGoalListPosition() {
    const float margin = TagManager::isMinigameButtonEnabled() == 1 ? kMarginBesideMinigames : kButtonMargin;
    const float width = Sprite::measure(kButton.folder + kButton.file).width;
    return Vec2{margin + width / 2, isPlaceTaken() ? kRaisedButtonHeight : kButtonHeight} * deviceScale();
}

void GoalHud::moveButton() {
    if (!goalListButton)
        return;
    Node& menu = *goalListButton->parent();
    menu.stopActions();
    if (const Vec2 place = getGoalListPosition(); place != menu.position())
        menu.run(act::moveTo(kRaiseSeconds, place));
}

void GoalHud::addButton() {
    goalListButton =
        Layout(*parent()).button(kButton, [this](MenuItem& sender) { loadGoalListBtnCallBack(&sender); });
    goalListButton->setName("btnGoal");
    goalListButton->parent()->setPosition(getGoalListPosition());
    const auto caption = Layout(*goalListButton, Layout::Units::Own).text(kCaption, localized("GOAL"));
    caption->setName("lblLowerText");
    fitText(*caption, goalListButton->contentSize().width - 2 * kCaptionMargin);
    loadQuestAnimation();
}

void GoalHud::loadGoalListBtnCallBack(MenuItem*) {
    Audio::playEffect(Folders::kReplaceSound + "goal-button.mp3");
    hideQuestAnimation();
    parent()->add(GoalList::create(), HudLayers::kButtons);
}

void GoalHud::loadQuestAnimation() {
    const auto marker = goalListButton->add(
        ProductBody::create(kMarkerRig, Objects::kYoung, false, Folders::kReplaceSkeletalAnimationOther),
        kMarkerZ);
    if (!marker)
        return;
    marker->startNewAnimation(0);
    const int percent = Numbers::toInt(DBProductJoint::create(kMarkerRig, "a")->scale);
    const float scale = percent == 0 ? 1 : static_cast<float>(percent) / 100;
    marker->setScale(-scale, scale);
    marker->setPosition(Layout(*goalListButton, Layout::Units::Own).point(kMarkerAt, kMarkerShift));
    questMarker = marker;
    showQuestAnimation();
}

void GoalHud::showQuestAnimation() {
    if (questMarker)
        questMarker->setVisible(TagManager::isQuestArrowEnable() != 1 &&
                                Goal::sharedManager()->guidedGoals.empty());
}

void GoalHud::hideQuestAnimation() {
    if (questMarker)
        questMarker->setVisible(false);
}
