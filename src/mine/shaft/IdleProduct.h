#pragma once

#include "core/ClickerCalculation.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <memory>

class GuideArrow;
class LoadBar;
class ProductBody;
class ProductData;
class ProductionCell;
class Skeleton;
class Sprite;

// A creature at work in a shaft: it digs at the rock face until its load is full, drops it into the coin box
// and walks back. It stands on the shaft's background and reads the shaft's values anew at every step. What
// it is still digging is not saved.
class IdleProduct : public Node {
public:
    enum class Side { Left = 1, Right = 2 };

    static std::shared_ptr<IdleProduct> create(int cellIndex, std::shared_ptr<ProductData> data) {
        return makeNode<IdleProduct>(cellIndex, std::move(data));
    }
    bool init(int cellIndex, std::shared_ptr<ProductData> data);

    bool isWorking() const { return working; }
    // Starts digging, on top of the load that it has.
    void transporterAnimation();
    bool isTransporterTouched(const Touch& touch) const;
    // Shows the age that the creature has now.
    void loadProductBody();

    // Points an arrow at the creature; returns null while the creature works.
    GuideArrow* loadArrowSprite();
    void removeArrowSprite();

    // `loadBreedProducts` stops the work and poses the creature, facing the middle of the shaft;
    // `resetBreedProducts` sends it back to work.
    void loadBreedProducts(Side side);
    void resetBreedProducts();

    std::shared_ptr<ProductData> productData;
    BigNumber minerLoad;
    Weak<Node> minerNode; // what walks; the body's feet are its origin

private:
    enum Facing { ToElevator = 1, ToRock = -1 };

    void loadConfetti();
    Vec2 rockFaceSpot() const;
    void face(Facing direction, int sequence);

    void getResourceFromMine();
    void transporterAnimationAfterMining();
    void resetMinerLoad();
    void finishTrip();

    Weak<ProductionCell> cell;
    int place = 0; // among the shaft's miners
    bool working = false;
    Facing facing = ToElevator;
    int shownAgeLevel = -1;
    int shownSequence = 0;

    Weak<ProductBody> body;
    Weak<LoadBar> progressBar;
    Weak<Skeleton> mineCoinAnim;
    Weak<GuideArrow> arrowSprite;
};
