#include "features/goals/GoalCompleteNotification.h"

#include "core/Localized.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "features/goals/GoalHud.h"
#include "features/goals/GoalParts.h"
#include "ui/FitText.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

constexpr PictureSpot kBanner{Folders::kReplaceGoal, "bg-goal-notification.png"};
constexpr Vec2 kBesideButton{60, 15}; // from the goal button's middle to the banner's left edge

// In the banner's own units.
constexpr Vec2 kLeft{0, 0.5f};
constexpr Vec2 kIconShift{66, 0};
constexpr float kIconWidth = 104;
constexpr TextSpot kTitle{.fontSize = 28, .at = kLeft, .shift = {128, 37}, .outline = 2};
constexpr TextSpot kText{.fontSize = 18, .at = kLeft, .shift = {128, 6}, .outline = 1};
constexpr Vec2 kRewardShift{128, -30};
constexpr float kRewardScale = 0.7f, kAmountSize = 32;
constexpr float kRoom = 275;

constexpr float kSlideSeconds = 0.5f, kRestSeconds = 3, kAfterSeconds = 0.75f;

Weak<GoalCompleteNotification> latest;

} // namespace

GoalCompleteNotification* GoalCompleteNotification::sharedManager() {
    return latest;
}

bool GoalCompleteNotification::init(GoalData::Pointer completed) {
    if (!StorePanel::init())
        return false;
    backgroundSprite = Layout(*this).picture(kBanner);
    if (!backgroundSprite)
        return false;
    goal = std::move(completed);
    latest = this;
    loadNotification();
    return true;
}

void GoalCompleteNotification::loadNotification() {
    if (GoalHud* const hud = GoalHud::sharedManager())
        hud->hideQuestAnimation();
    loadGoal();
    const Vec2 place = GoalHud::getGoalListPosition() + kBesideButton * deviceScale() +
                       Vec2{backgroundSprite->scaledSize().width / 2, 0};
    backgroundSprite->setPosition(place - Vec2{panelSize.width, 0});
    backgroundSprite->run(act::sequence({act::moveTo(kSlideSeconds, place), act::delay(kRestSeconds),
                                         act::call([this] { removeAnimation(); })}));
}

void GoalCompleteNotification::loadGoal() {
    backgroundSprite->removeAllChildren();
    const Layout layout(*backgroundSprite, Layout::Units::Own);
    layout.picture(GoalParts::iconFile(*goal), kIconWidth, kLeft, kIconShift);
    const std::string title = localized("GOAL COMPLETED!");
    for (Label* const label :
         {layout.text(kTitle, title), layout.text(kText, GoalParts::description(*goal))}) {
        label->setAnchor(kLeft);
        fitText(*label, kRoom);
    }
    const auto rewards = backgroundSprite->add(GoalParts::createRewards(*goal, kAmountSize));
    rewards->setPosition(layout.point(kLeft, kRewardShift));
    rewards->setScale(std::min(kRewardScale, kRoom / std::max(rewards->contentSize().width, 1.f)));
}

void GoalCompleteNotification::removeAnimation() {
    backgroundSprite->run(act::sequence(
        {act::moveBy(kSlideSeconds, {-panelSize.width, 0}), act::delay(kAfterSeconds), act::call([this] {
             removeFromParent();
             if (GoalHud* const hud = GoalHud::sharedManager())
                 hud->showQuestAnimation();
         })}));
}

void GoalCompleteNotification::loadNewNotification(GoalData::Pointer completed) {
    goal = std::move(completed);
    backgroundSprite->stopActions();
    backgroundSprite->run(act::sequence(
        {act::moveBy(kSlideSeconds, {-panelSize.width, 0}), act::call([this] { loadNotification(); })}));
}
