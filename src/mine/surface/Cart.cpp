#include "mine/surface/Cart.h"

#include "core/Folders.h"
#include "core/TagManager.h"
#include "data/Goal.h"
#include "data/IdleItemData.h"
#include "data/records/DBIdleItemLevelUp.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "mine/ControlNode.h"
#include "mine/LoadBar.h"
#include "mine/MineBooks.h"
#include "mine/MineReports.h"
#include "mine/builder/GuideArrow.h"
#include "mine/surface/TopCell.h"
#include "ui/Layout.h"

using namespace MineParts;
using Big = ClickerCalculation;

namespace {

constexpr Size kUsualSize{120, 100};
constexpr Place kArrowTip{{0, 0.5f}, {0, 20}};

// An automatic cart rests while coins fly out of the castle, and then leaves.
constexpr float kRestSeconds = 1.5f, kOldRestSeconds = 2;
constexpr float kBeforeLoadingSeconds = 1;
constexpr float kPoseSeconds = 1.5f, kSettleSeconds = 1;
constexpr float kShineSeconds = 0.1f;

} // namespace

bool Cart::init(TopCell& cell, Vec2 castle, Vec2 storage) {
    surface = &cell;
    look = ControlNode::sharedManager()->look;
    castleStop = castle;
    storageStop = storage;
    loadWarehouseInfo(false);

    const MineLook::Cart& style = look->cart;
    cartSprite = add(createGround(style.picture, kUsualSize));
    cartSprite->setAnchor({});
    setContentSize(cartSprite->contentSize());
    setAnchor({0.5f, 0});
    setScale(style.scale * cell.backgroundScale);
    setPosition(castleStop);
    for (std::size_t i = 0; i < coins.size(); ++i)
        coins[i] = addHiddenPicture(*this, style.coins[i]);
    cartLoadLabel = Layout(*this, Layout::Units::Own)
                        .text({style.amountSize, style.amount.at, style.amount.shift, style.amount.z}, "");
    cartLoadLabel->setOutline(kBlack, kAmountOutline);
    cartProgressBar = LoadBar::addTo(*this, style.bar, style.barScale);
    loadTransporter();
    showLoad();

    if (isAutomatic())
        once("first trip", 0, [this] { transporterAnimation(); });
    return true;
}

bool Cart::isAutomatic() const {
    return MineBooks::isAutomatic(MineBooks::warehouse());
}

void Cart::loadWarehouseInfo(bool isBoosted) {
    strength = MineBooks::strengthOf(MineBooks::warehouse(), isBoosted);
    cartTripSeconds = static_cast<float>(MineBooks::warehouse().getLevelUpData()->walkingSpeed);
}

// -- the trip

void Cart::transporterAnimation() {
    if (runState != State::Idle || !strength.canWork())
        return;
    runState = State::ToStorage;
    remove(tutorialArrow);
    cancel("pose");
    const float rest = TagManager::getIsNewCoinAnimationSequence() == 1 ? kRestSeconds : kOldRestSeconds;
    runLeg(*this,
           act::sequence({act::delay(isAutomatic() ? rest : 0),
                          act::call([this] { pose(look->cart.leavingCastle); }),
                          act::moveTo(cartTripSeconds, storageStop)}),
           [this] { arriveAtStorage(); });
}

void Cart::arriveAtStorage() {
    runState = State::Loading;
    cartProgressBar->setVisible(true);
    pose(look->cart.atStorage);
    poseLater(kPoseSeconds, [this] {
        pose(look->cart.loading.at(isLoaded() || !Big::isNumberZero(surface->storageAmount)));
    });
    runLeg(*this, act::delay(kBeforeLoadingSeconds), [this] { recieveFromStorage(); });
}

// The save stays as it is: the storage's row also holds what is on the cart.
void Cart::recieveFromStorage() {
    const MineRules::Step step = MineRules::cartLoadStep(strength, cartLoad, surface->storageAmount);
    if (!Big::isNumberZero(step.amount)) {
        surface->loadCart(step.amount);
        cartLoad = Big::addition(cartLoad, step.amount);
        showLoad();
    }
    const BigNumber toCome =
        MineRules::smaller(surface->storageAmount, MineRules::rest(strength.capacity, cartLoad));
    cartProgressBar->runTo(MineRules::percentDone(cartLoad, toCome), step.seconds);
    runLeg(*this, act::delay(step.seconds),
           [this, isDone = step.isLast] { isDone ? cartAnimationUpdate() : recieveFromStorage(); });
}

void Cart::cartAnimationUpdate() {
    runState = State::ToCastle;
    cartProgressBar->finish();
    surface->closeStorageOutlet();
    cancel("pose");
    pose(look->cart.leavingStorage.at(isLoaded()));
    showCoins(isLoaded());
    runLeg(*this, act::moveTo(cartTripSeconds, castleStop), [this] { arriveAtCastle(); });
}

void Cart::arriveAtCastle() {
    runState = State::Unloading;
    unloadTotal = cartLoad;
    showCoins(false);
    pose(look->cart.atCastle.at(isLoaded()));
    poseLater(isLoaded() ? kPoseSeconds : 0, [this] {
        pose(look->cart.unloading.at(isLoaded()));
        poseLater(kSettleSeconds, [this] { pose(look->cart.settled); });
    });
    cartProgressBar->setVisible(isLoaded());
    isLoaded() ? transferResourceToWarehouse() : finishTrip();
}

void Cart::transferResourceToWarehouse() {
    const MineRules::Step step = MineRules::unloadStep(strength.perStep, cartLoad);
    cartLoad = MineRules::rest(cartLoad, step.amount);
    surface->unloadCart(step.amount);
    showLoad();
    cartProgressBar->runTo(MineRules::percentDone(MineRules::rest(unloadTotal, cartLoad), cartLoad),
                           step.seconds);
    runLeg(*this, act::delay(step.seconds),
           [this, isDone = step.isLast] { isDone ? finishDelivery() : transferResourceToWarehouse(); });
}

void Cart::finishDelivery() {
    cartProgressBar->finish();
    surface->openCastleDoor();
    pose(isAutomatic() ? look->cart.goingOn : look->cart.waiting);
    finishTrip();
    MineReports::goalProgress(Goal::LoadUnloaded, MineBooks::warehouse());
}

void Cart::finishTrip() {
    runState = State::Idle;
    if (isAutomatic())
        transporterAnimation();
}

// -- looks

bool Cart::isLoaded() const {
    return !Big::isNumberZero(cartLoad);
}

void Cart::showLoad() {
    cartLoadLabel->setText(Big::getAbbreviationForValue(cartLoad));
    cartLoadLabel->setVisible(isLoaded());
}

void Cart::showCoins(bool areShown) {
    for (Sprite* heap : coins)
        setShown(heap, areShown);
}

std::string Cart::carrierFile() const {
    const std::string& byLevel = look->cart.carrierByLevel.at(MineBooks::levelOf(MineBooks::warehouse()));
    return byLevel.empty() ? look->cart.carrier.file : byLevel;
}

void Cart::loadTransporter() {
    Figure carrier = look->cart.carrier;
    carrier.file = shownCarrier = carrierFile();
    if (transporterSkeleton)
        carrier.scale.x = transporterSkeleton->scaleX();
    remove(transporterSkeleton);
    transporterSkeleton = addFigure(*this, carrier);
}

void Cart::updateTransporterSkeleton() {
    if (!transporterSkeleton || carrierFile() == shownCarrier)
        return;
    loadTransporter();
    shine(*this, Folders::kImagesIdleGame + "transporter-shine.png",
          act::scaleTo(kShineSeconds, kShineScale));
}

void Cart::pose(const MineLook::Pose& pose) {
    if (!transporterSkeleton)
        return;
    const float size = transporterSkeleton->scaleY();
    if (pose.facing != 0)
        transporterSkeleton->setScale(static_cast<float>(pose.facing) * size, size);
    if (pose.animation && (!pose.loops || transporterSkeleton->playing() != pose.animation))
        transporterSkeleton->play(pose.animation, pose.loops);
}

void Cart::poseLater(float seconds, std::function<void()> change) {
    cancel("pose");
    once("pose", seconds, std::move(change));
}

void Cart::catchCoin(int index) {
    pose(look->cart.caughtCoin.at(index));
}

GuideArrow* Cart::loadTutorialArrow() {
    if (!waitsForTap())
        return nullptr;
    if (!GuideArrow::isUp(tutorialArrow))
        tutorialArrow =
            GuideArrow::addFor(*this, kArrowTip.in(*this), ControlNode::loadTutorialArrow(0, 0, 1));
    return tutorialArrow;
}

void Cart::removeTutorialArrow() {
    remove(tutorialArrow);
}
