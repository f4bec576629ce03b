#include "mine/shaft/ElevatorAssistant.h"

#include "core/GameApplication.h"
#include "core/Localized.h"
#include "core/TagManager.h"
#include "data/IdleItemData.h"
#include "data/records/DBIdleItemLevelUp.h"
#include "engine/nodes/Skeleton.h"
#include "mine/ControlNode.h"
#include "mine/MineParts.h"
#include "mine/StoredLoad.h"
#include "mine/shaft/Elevator.h"
#include "mine/shaft/ProductionCell.h"
#include "mine/surface/TopCell.h"
#include "ui/FitText.h"
#include "ui/HudLayers.h"
#include "ui/Layout.h"
#include "upgrades/boosts/ElevatorAssistantPanel.h"

using namespace MineParts;
using Big = ClickerCalculation;

namespace {

constexpr char kStartKey[] = "ElevatorAssistantTimeTag";
constexpr StoredLoad kLoad{"assistant_coin", "assistant_coin_exp"};
constexpr int kRunSeconds = 600;
constexpr float kFirstStartSeconds = 2; // the shafts are built after the surface
constexpr float kAtFloorSeconds = 0.4f, kIdleSeconds = 1;
constexpr char kStartTimer[] = "startAssistant", kRunTimer[] = "updateTimeLeft";

// In design points.
constexpr Vec2 kStartPosition{70, -40};
constexpr int kSkeleton = 7786;
constexpr float kSkeletonScale = 0.1f;
constexpr Vec2 kFeet{0, -55};
constexpr char kEmptyHanded[] = "7", kWithSack[] = "1";
constexpr TextSpot kLoadText{.fontSize = 26, .at = {}, .shift = {0, 48}, .outline = kAmountOutline};
constexpr TextSpot kTimeText{.fontSize = 22, .at = {}, .shift = {0, -70}, .outline = kAmountOutline};

constexpr PictureSpot kHudButton{Folders::kImagesIdleGameStoreElevatorAssistantPanel,
                                 "btn-elevator-assistant-hud.png",
                                 {0, 0.5f},
                                 {65, -100},
                                 HudLayers::kButtons};
constexpr TextSpot kHudCaption{.fontSize = 20, .at = {0.5f, 0}, .shift = {0, 16}, .outline = 2};
constexpr float kHudCaptionRoom = 70;

Weak<ElevatorAssistant> current;

} // namespace

ElevatorAssistant* ElevatorAssistant::sharedManager() {
    return current;
}

bool ElevatorAssistant::init() {
    current = this;
    capacity = MineBooks::storage().getWorkerCapacity(1);
    floorTime = static_cast<float>(MineBooks::storage().getLevelUpData()->walkingSpeed);
    assistantLoad = kLoad.read();
    timeLeft = Countdown::stored(kStartKey, kRunSeconds);
    loadAssistant();
    once(kStartTimer, kFirstStartSeconds,
         [this] { startAssistant(Countdown::stored(kStartKey, kRunSeconds)); });
    return true;
}

void ElevatorAssistant::loadAssistant() {
    carrier = add(Node::create());
    carrier->setVisible(false);
    const Layout layout(*carrier);
    const float size = kSkeletonScale * layout.unit();
    carrierAnim = addFigure(
        *carrier, {figureFile(kSkeleton), {{}, kFeet * layout.unit(), -1}, {-size, size}, kEmptyHanded});
    loadLabel = layout.text(kLoadText, "");
    timeLabel = layout.text(kTimeText, "");
    showLoad();
}

void ElevatorAssistant::loadHudButton() {
    if (hudMenu || TagManager::isAssistantEnable() == 0 ||
        !IdleItemData::checkEnableLevel(TagManager::getAssistantEnableLevel()))
        return;
    const auto button = Layout(*GameApplication::sharedApplication()->hud).button(kHudButton, [](MenuItem&) {
        GameApplication::sharedApplication()->hud->add(ElevatorAssistantPanel::create(), HudLayers::kPanel);
    });
    button->setName("btnAssistant");
    fitText(*Layout(*button, Layout::Units::Own).text(kHudCaption, localized("Helper")), kHudCaptionRoom);
    hudMenu = button->parent();
    hudMenu->setVisible(!timeLeft.isRunning());
}

// -- the run

void ElevatorAssistant::hire() {
    cancel(kStartTimer);
    startAssistant(Countdown::begin(kStartKey, kRunSeconds));
}

void ElevatorAssistant::startAssistant(const Countdown& run) {
    updateStorageCoinData();
    timeLeft = run;
    stopLeg(*carrier);
    carrier->setPosition(kStartPosition * deviceScale());
    carrier->setVisible(timeLeft.isRunning());
    setShown(hudMenu, !timeLeft.isRunning());
    if (!timeLeft.isRunning())
        return cancel(kRunTimer);
    timeLabel->setText(StorePanel::getClockTimeStringSmall(timeLeft.left()));
    eachSecond(kRunTimer, [this] { updateTimeLeft(); });
    currentFloor = 1;
    moveDown();
}

void ElevatorAssistant::updateTimeLeft() {
    timeLeft.tick();
    timeLabel->setText(StorePanel::getClockTimeStringSmall(timeLeft.left()));
    if (!timeLeft.isRunning())
        startAssistant({});
}

// -- a trip

ProductionCell* ElevatorAssistant::shaftToServe() const {
    ProductionCell* const shaft = ControlNode::cellAt(currentFloor - 1);
    return shaft && shaft->level() > 0 ? shaft : nullptr;
}

void ElevatorAssistant::moveDown() {
    if (currentFloor == 1 && (!shaftToServe() || Big::isNumberZero(capacity)))
        return runLeg(*carrier, act::delay(kIdleSeconds), [this] { moveDown(); });
    if (!shaftToServe())
        return climb();
    const Vec2 floor{carrier->position().x, Elevator::sharedManager()->floorY(currentFloor)};
    runLeg(*carrier, act::moveTo(floorTime, floor), [this] { arriveAtFloor(); });
}

void ElevatorAssistant::arriveAtFloor() {
    if (Big::isSmaller(assistantLoad, capacity))
        runLeg(*carrier, act::delay(kAtFloorSeconds), [this] { takeBox(); });
    else
        climb();
}

void ElevatorAssistant::takeBox() {
    ProductionCell& shaft = *shaftToServe();
    const BigNumber taken = MineRules::smaller(shaft.boxAmount(), MineRules::rest(capacity, assistantLoad));
    if (!Big::isNumberZero(taken)) {
        // Stores the load before emptying the box, so nothing is lost if the process is killed in between.
        setLoad(Big::addition(assistantLoad, taken));
        shaft.takeFromBox(taken);
        shaft.showCoinFlyToElevator(false);
    }
    ++currentFloor;
    moveDown();
}

void ElevatorAssistant::climb() {
    const float seconds = floorTime * static_cast<float>(currentFloor - 1);
    runLeg(*carrier, act::moveTo(seconds, kStartPosition * deviceScale()), [this] {
        updateStorageCoinData();
        currentFloor = 1;
        moveDown();
    });
}

// Fills the storage before clearing the load, so nothing is lost if the process is killed in between.
void ElevatorAssistant::updateStorageCoinData() {
    if (Big::isNumberZero(assistantLoad))
        return;
    const BigNumber load = assistantLoad;
    MineBooks::bringToStorage(load);
    setLoad({});
    TopCell& surface = *TopCell::sharedManager();
    surface.storageAmount = Big::addition(surface.storageAmount, load);
    surface.updateStorageResource();
}

void ElevatorAssistant::setLoad(const BigNumber& load) {
    assistantLoad = load;
    kLoad.write(load);
    showLoad();
}

void ElevatorAssistant::showLoad() {
    loadLabel->setText(Big::getAbbreviationForValue(assistantLoad));
    const char* const animation = Big::isNumberZero(assistantLoad) ? kEmptyHanded : kWithSack;
    if (carrierAnim && carrierAnim->playing() != animation)
        carrierAnim->play(animation, true);
}
