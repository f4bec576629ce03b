#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"
#include "mine/MineLook.h"
#include "mine/MineRules.h"

#include <array>
#include <memory>

class GuideArrow;
class Label;
class LoadBar;
class Skeleton;
class Sprite;
class TopCell;

// Brings the storage's coins to the castle, where it waits between its trips. The surface cell owns it and
// keeps the amounts at both ends. The cart's capacity and speed change only with `loadWarehouseInfo`. Its
// position is the middle of its lower edge.
class Cart : public Node {
public:
    enum class State { Idle, ToStorage, Loading, ToCastle, Unloading };

    // Both stops in the units of the surface.
    static std::shared_ptr<Cart> create(TopCell& surface, Vec2 castleStop, Vec2 storageStop) {
        return makeNode<Cart>(surface, castleStop, storageStop);
    }
    bool init(TopCell& surface, Vec2 castleStop, Vec2 storageStop);

    State state() const { return runState; }
    // Whether the cart runs without a tap.
    bool isAutomatic() const;
    bool waitsForTap() const { return runState == State::Idle && !isAutomatic(); }

    // Starts a trip unless the cart is under way.
    void transporterAnimation();
    void loadWarehouseInfo(bool isBoosted);
    // To be called when the warehouse has reached a new level: the carrier may look different.
    void updateTransporterSkeleton();
    // To be called when a coin from the storage reaches the cart; `index` counts these coins.
    void catchCoin(int index);
    // Points an arrow at the cart while it waits for a tap; otherwise returns null.
    GuideArrow* loadTutorialArrow();
    void removeTutorialArrow();

    MineRules::Strength strength;
    float cartTripSeconds = 0;
    BigNumber cartLoad;

private:
    void arriveAtStorage();
    void recieveFromStorage();
    void cartAnimationUpdate();
    void arriveAtCastle();
    void transferResourceToWarehouse();
    void finishDelivery();
    void finishTrip();

    std::string carrierFile() const;
    void loadTransporter();
    bool isLoaded() const;
    void showLoad();
    void showCoins(bool areShown);
    void pose(const MineLook::Pose& pose);
    void poseLater(float seconds, std::function<void()> change);

    Weak<TopCell> surface;
    std::shared_ptr<const MineLook> look;
    Vec2 castleStop, storageStop;
    State runState = State::Idle;
    BigNumber unloadTotal; // the load with which the cart reached the castle

    Weak<Sprite> cartSprite;
    Weak<GuideArrow> tutorialArrow;
    std::array<Weak<Sprite>, 2> coins;
    Weak<Skeleton> transporterSkeleton;
    std::string shownCarrier;
    Weak<Label> cartLoadLabel;
    Weak<LoadBar> cartProgressBar;
};
