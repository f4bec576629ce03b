#include "mine/surface/TopCell.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "core/TagManager.h"
#include "data/Goal.h"
#include "data/IdleItemData.h"
#include "data/records/DBIdleItem.h"
#include "data/records/DBIdleMyItem.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Input.h"
#include "mine/ControlNode.h"
#include "mine/MineBooks.h"
#include "mine/MineReports.h"
#include "mine/builder/BuilderCircle.h"
#include "mine/builder/GuideArrow.h"
#include "mine/hud/IdleScoreBar.h"
#include "mine/shaft/Elevator.h"
#include "mine/shaft/ElevatorAssistant.h"
#include "mine/surface/Cart.h"
#include "ui/Layout.h"

#include <algorithm>

using namespace MineParts;

namespace {

// In design points.
struct Circle {
    BuilderCircle::Look look;
    Vec2 fromBottomMiddle;
    GuideArrow::Bounce arrow;
};
constexpr Circle kUpgradeCircle{{"human-topcell-update", {160, 110}}, {0, 70}, {{0, 10}, 1, 20}};
constexpr Circle kDeliverCircle{{"human-deliver-coin", {160, 110}}, {200, 10}, {{0, -12}, 1, 20}};
constexpr int kCircleZ = 3; // in front of the castle

constexpr int kAssistantZ = 10;
constexpr float kDrainSeconds = 0.1f;

Weak<TopCell> current;

// True while the 4-hour boost runs; asked anew each time that cash is credited.
bool isCashDoubled() {
    return IdleScoreBar::sharedManager()->isBoostRunning();
}

// In claim mode, deliveries wait in the castle until their coins have flown to the counter.
bool isClaimMode() {
    return TagManager::getIsResourceClaimEnabled() == 1;
}

bool isDeliveryGoal(const GoalData& goal, const IdleItemData& item) {
    return goal.goalInfo->goalType == Goal::LoadUnloaded &&
           Numbers::toInt(goal.goalInfo->goalKey) == item.item->idleItemId;
}

} // namespace

TopCell* TopCell::sharedManager() {
    return current;
}

bool TopCell::init() {
    current = this;
    look = ControlNode::sharedManager()->look;
    // After a restart, what was on the cart or in the landed elevator is back in the storage.
    storageAmount = MineBooks::storage().myItem->getBoxAmount();

    setContentSize(ControlNode::sharedManager()->skySize);
    loadBG();
    loadStorage();
    loadWarehouse();
    loadTransporter();
    add(ElevatorAssistant::create(), kAssistantZ);
    loadBoostButtons();
    loadHumanCircle();
    setAllStorageVisible(false);
    News<GoalListener>::listen(this);
    if (ControlNode::getTutorialProgress() == ControlNode::TapCart)
        loadCartTutorial();
    listenTouches({.began = [this](const Touch& touch) {
        onTouchBegan(touch);
        return false;
    }});
    return true;
}

// -- the way of the coins

void TopCell::onTouchBegan(const Touch& touch) {
    if (!cart->covers(touch.location) &&
        !(warehouseNode->covers(touch.location) && TagManager::getIsCastleTouchEnabled() == 1))
        return;
    ControlNode::sharedManager()->spendTap(touch);
    if (!cart->waitsForTap())
        return;
    cart->transporterAnimation();
    ControlNode::finishTutorialStep(ControlNode::TapCart);
    playSound("tap-button.mp3");
    MineReports::cartTapped();
}

void TopCell::loadCart(const BigNumber& amount) {
    storageAmount = MineRules::rest(storageAmount, amount);
    updateStorageResource();
    coinFlyToWarehouseDerudi();
}

void TopCell::unloadCart(const BigNumber& amount) {
    if (isClaimMode())
        MineBooks::unloadIntoCastle(amount);
    else
        MineBooks::unloadIntoCash(amount, isCashDoubled());
    coinFlyToCastle();
}

// Coins in the castle are paid even if the claim mode has been switched off since their delivery.
void TopCell::openCastleDoor() {
    const bool hasCoins = !ClickerCalculation::isNumberZero(MineBooks::warehouse().myItem->getBoxAmount());
    const bool hasDoor = !look->castle.door.file.empty();
    if (hasDoor || hasCoins)
        playSound(hasDoor ? "castle-door-sound.mp3" : "castle-coin-collect.mp3");
    if (castleDoor) {
        castleDoor->play("2", false);
        castleDoor->setCompletion([this, hasCoins](Skeleton&) {
            if (hasCoins)
                coinFlyAnimation();
        });
    } else if (hasCoins) {
        coinFlyAnimation();
    }
}

void TopCell::coinFlyAnimation() {
    run(act::sequence({act::delay(flyCoinsOutOfCastle()), act::call([this] {
                           IdleScoreBar::sharedManager()->animateScoreBarCoinIcon();
                           addToIdleResourcesWithAnimation();
                       })}));
}

void TopCell::addToIdleResourcesWithAnimation() {
    if (MineBooks::drain(cart->strength.perStep, isCashDoubled()))
        once("drain", kDrainSeconds, [this] { addToIdleResourcesWithAnimation(); });
}

// -- builder and guide

void TopCell::loadHumanCircle() {
    const auto addCircle = [this](const Circle& circle) {
        const auto node = add(BuilderCircle::create(circle.look), kCircleZ);
        node->setScale(deviceScale());
        node->setPosition(Place{{0.5f, 0}, circle.fromBottomMiddle * deviceScale()}.in(*this));
        return node;
    };
    upgradeCircle = addCircle(kUpgradeCircle);
    deliverCircle = addCircle(kDeliverCircle);
}

void TopCell::setWarehouseSelected() {
    upgradeCircle->fillBar([] { ControlNode::sharedManager()->openUpgrades(); });
}

GuideArrow* TopCell::loadTutorialArrow(BuilderCircle& circle) {
    GuideArrow::keepOn(guideArrow, circle,
                       (&circle == deliverCircle ? kDeliverCircle : kUpgradeCircle).arrow);
    return guideArrow;
}

void TopCell::removeTutorialArrow() {
    remove(guideArrow);
    Elevator::sharedManager()->removeTutorial();
    cart->removeTutorialArrow();
}

void TopCell::loadCartTutorial() {
    cart->loadTutorialArrow();
}

void TopCell::setAllStorageVisible(bool show) {
    if (show || TagManager::getCartPreview() == 0)
        showCarriers(show, show);
}

void TopCell::setStorageWarhouseVisible() {
    const Goal& goals = *Goal::sharedManager();
    const auto isShown = [&](const IdleItemData& item) {
        const auto isItsGoal = [&](const GoalData::Pointer& goal) { return isDeliveryGoal(*goal, item); };
        return goals.currentGoal.empty() || isItsGoal(goals.currentGoal.front()) ||
               std::ranges::none_of(goals.guidedGoals, isItsGoal) || TagManager::getCartPreview() != 0;
    };
    showCarriers(isShown(MineBooks::storage()), isShown(MineBooks::warehouse()));
}

void TopCell::showCarriers(bool showsElevator, bool showsCart) {
    Elevator::sharedManager()->setVisible(showsElevator);
    cart->setVisible(showsCart);
    setShown(warehouseManagerSkeleton, showsCart && look->castle.isManagerShown);
}
