#pragma once

#include "core/ClickerCalculation.h"
#include "core/Countdown.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <memory>

class Label;
class ProductionCell;
class Skeleton;

// A second carrier beside the elevator, hired for ten minutes: it flies down the open shafts, takes what it
// can carry from their boxes, and brings it to the storage. Its load and the start of its run are kept in the
// settings, so the run goes on after a restart. The assistant's capacity follows from the storage's level at
// the time when the mine is built. The surface owns the assistant.
class ElevatorAssistant : public Node {
public:
    // The new assistant replaces the one that `sharedManager` returned.
    static std::shared_ptr<ElevatorAssistant> create() { return makeNode<ElevatorAssistant>(); }
    // Null while there is no mine.
    static ElevatorAssistant* sharedManager();
    bool init();

    // A new run begins now.
    void hire();
    // Puts its button on the HUD once the remote settings and the mine's levels allow it. The button is seen
    // while no run is on.
    void loadHudButton();

private:
    void loadAssistant();
    // Starts, resumes or ends a run.
    void startAssistant(const Countdown& run);
    void updateTimeLeft();

    ProductionCell* shaftToServe() const;
    void moveDown();
    void arriveAtFloor();
    void takeBox();
    void climb();
    void updateStorageCoinData();
    void setLoad(const BigNumber& load);
    void showLoad();

    BigNumber capacity, assistantLoad;
    float floorTime = 0;
    int currentFloor = 1;
    Countdown timeLeft;

    Weak<Node> carrier;
    Weak<Skeleton> carrierAnim;
    Weak<Label> loadLabel, timeLabel;
    Weak<Node> hudMenu;
};
