#include "mine/shaft/Elevator.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "core/TagManager.h"
#include "data/Goal.h"
#include "data/IdleItemData.h"
#include "data/Lists.h"
#include "data/records/DBIdleItemLevelUp.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Input.h"
#include "mine/ControlNode.h"
#include "mine/LoadBar.h"
#include "mine/MineBooks.h"
#include "mine/MineLook.h"
#include "mine/MineReports.h"
#include "mine/builder/GuideArrow.h"
#include "mine/hud/GameHud.h"
#include "mine/shaft/ProductionCell.h"
#include "mine/surface/TopCell.h"
#include "ui/Layout.h"

using namespace MineParts;
using Big = ClickerCalculation;

namespace {

// In the cabin's units.
constexpr Size kCabinSize{110, 195};
constexpr float kAmountSize = 21, kLongAmountSize = 18;
constexpr std::size_t kLongAmount = 5;
constexpr float kBarScale = 0.9f;
constexpr TextSpot kFull{.fontSize = 20, .at = {0.5f, 1}, .shift = {0, -32}, .z = 10, .outline = 2};
constexpr Place kArrowTip{{1, 0.5f}, {30, 15}};

// A stack of coins in the cabin. It shows when the load exceeds `percentage` of the capacity, and stands on
// `onStacks` other stacks.
struct Stack {
    float percentage, onStacks, lift;
};
constexpr Stack kStacks[] = {{-1, 0, 20}, {30, 1, 5}, {60, 2, -15}};
constexpr int kStackZ = -2;

constexpr float kOpenDoorSeconds = 0.1f;

Weak<Elevator> current;

} // namespace

Elevator* Elevator::sharedManager() {
    return current;
}

bool Elevator::init() {
    current = this;
    look = ControlNode::sharedManager()->look;
    loadStorageInfo(false);
    loadBG();
    loadLabels();
    listenTouches({.began = [this](const Touch& touch) {
        onTouchBegan(touch);
        return false;
    }});
    return true;
}

// -- values

bool Elevator::isAutomatic() const {
    return MineBooks::isAutomatic(MineBooks::storage());
}

void Elevator::loadStorageInfo(bool isBoosted) {
    strength = MineBooks::strengthOf(MineBooks::storage(), isBoosted);
    loadFloorTime();
}

void Elevator::loadFloorTime() {
    const IdleItemData& creature = MineBooks::elevatorCreature();
    floorTime = MineRules::floorTime(MineBooks::storage().getWalkingSpeed(),
                                     creature.levelUps.front()->walkingSpeed, MineBooks::levelOf(creature));
}

void Elevator::setWalkingSpeed() {
    loadFloorTime();
    if (GameHud* hud = GameHud::sharedManager())
        hud->loadSpeedUpText(GameApplication::sharedApplication()->creatureNoun + " Collector\nSpeed Up");
}

// -- the run

float Elevator::restY() const {
    return contentSize().height + look->elevator.restShift * ControlNode::sharedManager()->artScale;
}

float Elevator::floorY(int floor) const {
    const ControlNode& mine = *ControlNode::sharedManager();
    return restY() + look->elevator.floorShift * mine.artScale - mine.cellHeight * static_cast<float>(floor);
}

void Elevator::moveToGroundFloor(float y) {
    groundY = y;
    reloadElevatorAnim();
}

void Elevator::reloadElevatorAnim() {
    if (isAutomatic())
        start();
}

void Elevator::onTouchBegan(const Touch& touch) {
    if (!covers(touch.location))
        return;
    ControlNode::sharedManager()->spendTap(touch);
    if (isAutomatic() || (runState != State::Idle && runState != State::Unloading))
        return;
    if (GuideArrow::isUp(tutorialArrow) && ControlNode::getTutorialProgress() == ControlNode::TapElevator) {
        ControlNode::finishTutorialStep(ControlNode::TapElevator);
        if (TagManager::isTutorialFast() == 1)
            TopCell::sharedManager()->loadCartTutorial();
    }
    start();
    MineReports::elevatorTapped();
}

void Elevator::start() {
    if (runState != State::Idle || !groundY || !strength.canWork() || !shaftToServe())
        return;
    remove(tutorialArrow);
    playSound(look->elevator.startSound);
    moveDown();
}

// A shaft without a creature ends the descent, even if shafts below it have one.
ProductionCell* Elevator::shaftToServe() const {
    ProductionCell* shaft = entryAt(ControlNode::sharedManager()->cells, currentFloor - 1);
    return shaft && !shaft->miners.empty() && Big::isSmaller(elevatorLoad, strength.capacity) ? shaft
                                                                                              : nullptr;
}

void Elevator::moveDown() {
    progressBar->finish();
    ProductionCell* shaft = shaftToServe();
    if (!shaft)
        return climb();
    runState = State::Descending;
    pose(look->elevator.descending.at(isLoaded()));
    runLeg(*this, act::moveTo(floorTime, {position().x, floorY(currentFloor)}), [this] { arriveAtFloor(); });
}

void Elevator::arriveAtFloor() {
    runState = State::Collecting;
    loadAtStop = elevatorLoad;
    progressBar->setVisible(true);
    pose(look->elevator.atFloor.at(isLoaded()));
    runLeg(*this, act::delay(kOpenDoorSeconds), [this] { updateTotalResourceOnce(); });
}

void Elevator::updateTotalResourceOnce() {
    ProductionCell& shaft = *ControlNode::sharedManager()->cells.at(currentFloor - 1);
    const MineRules::Step step = MineRules::elevatorTake(strength, elevatorLoad, shaft.boxAmount());
    if (!Big::isNumberZero(step.amount)) {
        shaft.takeForElevator(step.amount);
        elevatorLoad = Big::addition(elevatorLoad, step.amount);
        showLoad();
        pose(look->elevator.loading);
    }
    const BigNumber toCome =
        MineRules::smaller(shaft.boxAmount(), MineRules::rest(strength.capacity, elevatorLoad));
    progressBar->runTo(MineRules::percentDone(MineRules::rest(elevatorLoad, loadAtStop), toCome),
                       step.seconds);
    // A floor at which the cabin is too full, because a boost has ended, does not count as served.
    if (step.isLast && !Big::isSmaller(strength.capacity, elevatorLoad))
        ++currentFloor;
    runLeg(*this, act::delay(step.seconds),
           [this, isDone = step.isLast] { isDone ? moveDown() : updateTotalResourceOnce(); });
}

// Takes as long as a climb from `currentFloor`, the floor below the last one served.
void Elevator::climb() {
    runState = State::Climbing;
    pose(look->elevator.climbing.at(isLoaded()));
    fullLabel->setVisible(isLoaded());
    runLeg(*this, act::moveTo(floorTime * static_cast<float>(currentFloor), {position().x, *groundY}),
           [this] { land(); });
}

// From here on the load is saved as the storage's, although it is still to be handed over.
void Elevator::land() {
    std::vector<BigNumber> taken;
    for (ProductionCell* shaft : ControlNode::sharedManager()->cells)
        taken.push_back(shaft->handOverTaken());
    MineBooks::land(taken);

    runState = State::Unloading;
    currentFloor = 1;
    loadAtStop = elevatorLoad;
    fullLabel->setVisible(false);
    progressBar->setVisible(true);
    transferResourceToStorage();
}

void Elevator::transferResourceToStorage() {
    const MineRules::Step step = MineRules::unloadStep(strength.perStep, elevatorLoad);
    if (isLoaded()) {
        TopCell& surface = *TopCell::sharedManager();
        elevatorLoad = MineRules::rest(elevatorLoad, step.amount);
        surface.storageAmount = Big::addition(surface.storageAmount, step.amount);
        surface.updateStorageResource();
        if (look->elevator.throwsCoins)
            surface.coinFlyToStorage();
        showLoad();
    }
    progressBar->runTo(MineRules::percentDone(MineRules::rest(loadAtStop, elevatorLoad), elevatorLoad),
                       step.seconds);
    // An unloading counts for goals only if its last step is smaller than a full one.
    const bool countsForGoal = Big::isSmaller(step.amount, strength.perStep);
    runLeg(*this, act::delay(step.seconds), [this, isDone = step.isLast, countsForGoal] {
        pose(look->elevator.unloading.at(isLoaded()));
        isDone ? finishUnloading(countsForGoal) : transferResourceToStorage();
    });
}

void Elevator::finishUnloading(bool countsForGoal) {
    runState = State::Idle;
    progressBar->finish();
    pose(isAutomatic() ? look->elevator.goingOn : look->elevator.waiting);
    reloadElevatorAnim();
    if (countsForGoal)
        MineReports::goalProgress(Goal::LoadUnloaded, MineBooks::storage());
}

// -- looks

void Elevator::loadBG() {
    const MineLook::Lift& lift = look->elevator;
    cabin = add(createGround(lift.cabin.at(MineBooks::levelOf(MineBooks::storage())), kCabinSize));
    cabin->setScale(ControlNode::sharedManager()->cellHeight /
                    measure(lift.rail, MineLook::kRailSize).height);
    cabin->setAnchor({});
    setContentSize(cabin->scaledSize());
    setAnchor({0.5f, 0.5f});

    addPicture(*cabin, lift.back);
    for (std::size_t i = 0; i < coinStacks.size(); ++i) {
        coinStacks[i] = addHiddenPicture(*cabin, {lift.coinStack, {{0.5f, 0}, {}, kStackZ}, 1, {0.5f, 0}});
        if (Sprite* stack = coinStacks[i])
            stack->setY(kStacks[i].onStacks * stack->contentSize().height + kStacks[i].lift);
    }
    managerAnim = addFigure(*cabin, lift.creature);
    addPicture(*cabin, lift.shadow);
}

void Elevator::loadLabels() {
    const Place& amount = look->elevator.amount;
    const Layout layout(*cabin, Layout::Units::Own);
    loadLabel = layout.text({kAmountSize, amount.at, amount.shift, amount.z}, "");
    fullLabel = layout.text(kFull, "Full");
    fullLabel->setVisible(false);
    progressBar = LoadBar::addTo(*cabin, look->elevator.bar, kBarScale);
    showLoad();
}

bool Elevator::isLoaded() const {
    return !Big::isNumberZero(elevatorLoad);
}

void Elevator::showLoad() {
    const std::string amount = Big::getAbbreviationForValue(elevatorLoad);
    loadLabel->setText(amount);
    StorePanel::setLabelFontSize(*loadLabel, amount.size() < kLongAmount ? kAmountSize : kLongAmountSize);
    loadLabel->setOutline(kBlack, kAmountOutline);
    loadLabel->setVisible(isLoaded());
    const float percentage = Big::getPercentage(elevatorLoad, strength.capacity);
    for (std::size_t i = 0; i < coinStacks.size(); ++i)
        setShown(coinStacks[i], isLoaded() && percentage > kStacks[i].percentage);
}

void Elevator::pose(const char* animation) {
    if (managerAnim && animation && managerAnim->playing() != animation)
        managerAnim->play(animation, true);
}

void Elevator::updateElevatorImage() {
    shine(*cabin, Folders::kImagesIdleGame + "elevator-shine.png");
    cabin->setPicture(look->elevator.cabin.at(MineBooks::levelOf(MineBooks::storage())));
}

// The pointer has to come from the right, so its parent is mirrored.
GuideArrow* Elevator::loadTutorial() {
    if (!waitsForTap())
        return nullptr;
    if (!GuideArrow::isUp(tutorialArrow)) {
        const auto mirror = Node::create();
        mirror->setScale(-1, 1);
        mirror->add(ControlNode::loadTutorialArrow(0, 0, 1));
        tutorialArrow = GuideArrow::addFor(*cabin, kArrowTip.in(*cabin), mirror);
    }
    return tutorialArrow;
}

void Elevator::removeTutorial() {
    remove(tutorialArrow);
}
