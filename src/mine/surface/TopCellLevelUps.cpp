// What is bought for the surface: levels of storage, warehouse and elevator creature, and the 5x boosts.

#include "core/TagManager.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "mine/BoostButton.h"
#include "mine/CashShortage.h"
#include "mine/MineBooks.h"
#include "mine/MineReports.h"
#include "mine/hud/GameHud.h"
#include "mine/shaft/Elevator.h"
#include "mine/surface/Cart.h"
#include "mine/surface/TopCell.h"
#include "upgrades/IdleLevelUp.h"

#include <algorithm>

using namespace MineParts;

namespace {

constexpr Place kStorageBoostButton{{0.5f, 1}, {150, -140}};
constexpr Place kWarehouseBoostButton{{0.5f, 1}, {-130, -90}};
constexpr int kLevelsWithNewLook[] = {10, 25};

bool isBelowCap(const IdleItemData& item) {
    return MineBooks::levelOf(item) < TagManager::getMaxLevelForWarhouseStorage();
}

bool buyLevel(IdleItemData& item, const char* sound, void (*report)()) {
    if (!isBelowCap(item))
        return false;
    playSound(sound);
    if (MineBooks::buyLevels(item, 1, report))
        return true;
    showCashShortage();
    return false;
}

bool hasNewLook(const IdleItemData& item) {
    return std::ranges::count(kLevelsWithNewLook, MineBooks::levelOf(item)) > 0 &&
           TagManager::isTowerWarehouseImageChangeEnabled() == 1;
}

void showNewFeatures() {
    if (GameHud* hud = GameHud::sharedManager())
        hud->loadAll();
}

void showCreatureLevelUp() {
    if (IdleLevelUp* window = IdleLevelUp::sharedManager()) {
        window->updateElevatorDerudiData();
        window->removeFromParent();
    }
    Elevator::sharedManager()->setWalkingSpeed();
}

void showBoost(BoostButton* button, const IdleItemData& item, bool isOn) {
    if (!button)
        return;
    button->setVisible(MineBooks::isAutomatic(item));
    button->setBoosted(isOn);
}

} // namespace

// The highest level of storage or warehouse takes effect only at the next boost or launch.
void TopCell::btnCallbackStorage(MenuItem*) {
    if (!buyLevel(MineBooks::storage(), "tower-storage-upgrade.mp3", MineReports::beforeStorageLevelUp))
        return;
    MineReports::surfaceLevelUp(MineBooks::storage());
    if (isBelowCap(MineBooks::storage()))
        updateStorageData();
    Elevator::sharedManager()->reloadElevatorAnim();
    showNewFeatures();
    if (hasNewLook(MineBooks::storage()))
        updateStorageImage();
}

void TopCell::btnCallbackWarehouse(MenuItem*) {
    if (!buyLevel(MineBooks::warehouse(), "castle-upgrade.mp3", MineReports::beforeWarehouseLevelUp))
        return;
    MineReports::surfaceLevelUp(MineBooks::warehouse());
    if (isBelowCap(MineBooks::warehouse()))
        updateWarehouseData();
    cart->transporterAnimation();
    showNewFeatures();
    if (hasNewLook(MineBooks::warehouse()))
        updateWarehouseImage();
    cart->updateTransporterSkeleton();
}

void TopCell::updateStorageData() {
    Elevator::sharedManager()->loadStorageInfo(isStorageBoostOn);
    showBoost(storageBoostButton, MineBooks::storage(), isStorageBoostOn);
}

void TopCell::updateWarehouseData() {
    cart->loadWarehouseInfo(isWarehouseBoostOn);
    showBoost(warehouseBoostButton, MineBooks::warehouse(), isWarehouseBoostOn);
    setShown(warehouseBoostEffect, isWarehouseBoostOn);
}

// -- elevator creature: the first level-up costs cash, every further one a video

void TopCell::elevatorDerudiLevelUpCallBack(MenuItem*) {
    if (MineBooks::levelOf(MineBooks::elevatorCreature()) != 1)
        ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "ElevatorDerudiUpdate");
    else if (MineBooks::buyLevels(MineBooks::elevatorCreature(), 1))
        showCreatureLevelUp();
    else
        showCashShortage();
}

void TopCell::provideContentForConditionalAd(const std::string&) {
    elevatorDerudiLevelUp();
}

void TopCell::elevatorDerudiLevelUp() {
    MineBooks::grantLevel(MineBooks::elevatorCreature());
    showCreatureLevelUp();
}

// -- boosts

void TopCell::loadBoostButtons() {
    if (TagManager::getIsBoost5xStorageEnabled() == 1)
        storageBoostButton =
            BoostButton::addTo(*storageSprite, kStorageBoostButton, MineBooks::kStorageIndex);
    if (TagManager::getIsBoost5xWarehouseEnabled() == 1) {
        warehouseBoostButton =
            BoostButton::addTo(*warehouseNode, kWarehouseBoostButton, MineBooks::kWarehouseIndex);
        warehouseBoostEffect = addFigure(*warehouseNode, look->castle.boostEffect);
    }
    updateStorageData();
    updateWarehouseData();
}

void TopCell::storageBoostAction() {
    isStorageBoostOn = true;
    updateStorageData();
    once("revertBoostStorage", BoostButton::kBoostSeconds, [this] {
        isStorageBoostOn = false;
        updateStorageData();
    });
}

void TopCell::warehouseBoostAction() {
    isWarehouseBoostOn = true;
    updateWarehouseData();
    once("revertBoostWarehouse", BoostButton::kBoostSeconds, [this] {
        isWarehouseBoostOn = false;
        updateWarehouseData();
    });
}
