#pragma once

#include "ads/ConditionalAdsManager.h"
#include "data/News.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"
#include "mine/MineRules.h"

#include <array>
#include <memory>
#include <string>

class BoostButton;
class BuilderCircle;
class Cart;
class GuideArrow;
class IdleItemData;
class Label;
class MenuItem;
class Skeleton;
class Sprite;
struct MineLook;

// The surface: the storage above the elevator, the castle (the warehouse item), the cart between them, and
// two circles of the builder. The mine view owns it. TopCellPictures.cpp has its looks and coin flights,
// TopCellLevelUps.cpp what is bought for it.
class TopCell : public Node, public ConditionalVideoAdsDelegate, public GoalListener {
public:
    static std::shared_ptr<TopCell> create() { return makeNode<TopCell>(); }
    // Null while there is no mine.
    static TopCell* sharedManager();
    bool init();

    // -- the way of the coins

    // Shows `storageAmount`; for whoever has changed it.
    void updateStorageResource();
    void coinFlyToStorage();
    // The cart calls these when it loads a part, leaves the storage, unloads a part and ends a delivery.
    void loadCart(const BigNumber& amount);
    void closeStorageOutlet();
    void unloadCart(const BigNumber& amount);
    void openCastleDoor();

    // -- level-ups: each callback pays cash or asks for a video; when cash is short, it calls
    // `showCashShortage`. `sender` may be null.

    void btnCallbackStorage(MenuItem* sender);
    void btnCallbackWarehouse(MenuItem* sender);
    void elevatorDerudiLevelUpCallBack(MenuItem* sender);
    void elevatorDerudiLevelUp();
    void provideContentForConditionalAd(const std::string& text) override;

    void storageBoostAction();
    void warehouseBoostAction();

    // -- builder and guide

    // To be called when the builder has stopped on the upgrade circle.
    void setWarehouseSelected();
    // Lets the guide's arrow point at one of the two circles. If it points there already, it is left alone.
    GuideArrow* loadTutorialArrow(BuilderCircle& circle);
    // Removes the arrows at the circles, the elevator and the cart.
    void removeTutorialArrow();
    void loadCartTutorial();
    // With the remote setting "cartPreview" off, elevator and cart stay hidden while a goal for their
    // deliveries waits for its turn.
    void setStorageWarhouseVisible();
    void setAllStorageVisible(bool show);
    void goalListsRebuilt(bool) override { setStorageWarhouseVisible(); }

    BigNumber storageAmount;
    float backgroundScale = 1;

    Weak<Sprite> skySprite, storageSprite;
    Weak<Node> warehouseNode;
    Weak<Cart> cart;
    Weak<BuilderCircle> upgradeCircle, deliverCircle;

private:
    void onTouchBegan(const Touch& touch);
    void coinFlyAnimation();
    void addToIdleResourcesWithAnimation();
    void loadHumanCircle();
    void showCarriers(bool showsElevator, bool showsCart);

    void updateStorageData();
    void updateWarehouseData();
    void loadBoostButtons();

    void loadBG();
    void loadStorage();
    void loadWarehouse();
    void loadTransporter();
    void updateStorageImage();
    void updateWarehouseImage();
    void coinFlyToWarehouseDerudi();
    void coinFlyToCastle();
    // Returns the seconds until the coins arrive, roughly.
    float flyCoinsOutOfCastle();

    std::shared_ptr<const MineLook> look;
    bool isStorageBoostOn = false, isWarehouseBoostOn = false;

    Weak<Sprite> doorLayer, warehouseSprite, castleCoinStack;
    Weak<GuideArrow> guideArrow;
    Weak<Sprite> bigCoinStack;
    std::array<Weak<Sprite>, 2> smallCoinStacks;
    Weak<Label> storageAmountLabel;
    Weak<Skeleton> castleDoor, castleCoins, pipeCoins, warehouseManagerSkeleton, warehouseBoostEffect;
    Weak<BoostButton> storageBoostButton, warehouseBoostButton;
};
