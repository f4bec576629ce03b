#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"
#include "mine/MineRules.h"

#include <array>
#include <memory>
#include <optional>

class GuideArrow;
class Label;
class LoadBar;
class ProductionCell;
class Skeleton;
class Sprite;
struct MineLook;

// Fetches the coins from the shafts, floor by floor, and hands them to the storage. It hangs from the surface
// cell. A purchase takes effect with the next step, and never disturbs the leg that is under way.
class Elevator : public Node {
public:
    enum class State { Idle, Descending, Collecting, Climbing, Unloading };

    static std::shared_ptr<Elevator> create() { return makeNode<Elevator>(); }
    // Null while there is no mine.
    static Elevator* sharedManager();
    bool init();

    State state() const { return runState; }
    // Whether the elevator runs without a tap.
    bool isAutomatic() const;
    bool waitsForTap() const { return runState == State::Idle && !isAutomatic(); }

    // Tells the elevator where the surface is; before that it does not run.
    void moveToGroundFloor(float y);
    // The y of the cabin's middle in the surface cell, at rest and at a floor. Floors count from 1.
    float restY() const;
    float floorY(int floor) const;
    // To be called when there may be new work: starts an automatic elevator that is waiting.
    void reloadElevatorAnim();
    // Takes its values from the storage item and the elevator creature.
    void loadStorageInfo(bool isBoosted);
    // To be called when the elevator creature has gained a level.
    void setWalkingSpeed();
    // To be called when the storage has reached a level with a new look.
    void updateElevatorImage();
    // Points an arrow at the elevator while it waits for a tap; otherwise returns null.
    GuideArrow* loadTutorial();
    void removeTutorial();

    MineRules::Strength strength;
    float floorTime = 0;
    BigNumber elevatorLoad;
    Weak<Sprite> cabin;

private:
    void loadBG();
    void loadLabels();
    void loadFloorTime();
    void onTouchBegan(const Touch& touch);

    ProductionCell* shaftToServe() const;
    void start();
    void moveDown();
    void arriveAtFloor();
    void updateTotalResourceOnce();
    void climb();
    void land();
    void transferResourceToStorage();
    void finishUnloading(bool countsForGoal);

    bool isLoaded() const;
    void showLoad();
    void pose(const char* animation);

    std::shared_ptr<const MineLook> look;
    State runState = State::Idle;
    std::optional<float> groundY;
    int currentFloor = 1; // floor 1 is the first shaft
    BigNumber loadAtStop; // the load on reaching the floor or the surface, for the bar

    Weak<Skeleton> managerAnim;
    Weak<Label> loadLabel, fullLabel;
    Weak<LoadBar> progressBar;
    std::array<Weak<Sprite>, 3> coinStacks;
    Weak<GuideArrow> tutorialArrow;
};
