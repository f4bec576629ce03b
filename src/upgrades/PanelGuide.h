#pragma once

#include "data/IdleItemData.h"
#include "engine/tree/Node.h"

class DBGoalInfo;
class TableView;

// How the windows that sell levels and shafts follow the guided goal: while one of them shows an arrow of its
// own, the guide of the mine rests.
namespace PanelGuide {

// What `Goal::guideTarget` returns while a window shows an arrow of its own.
enum Target { Button = 2010, UnlockButton = 2013, PurchaseSlot = 2014, LevelUpButton = 2015 };

// The first of `Goal::guidedGoals`, even while the guide of the mine leads to another goal. Null when there
// is none.
const DBGoalInfo* guidedGoal();
// For a window that closes: the guide of the mine takes over again.
void handBack();

// Where a window with storage, warehouse and a list of shafts has to point.
struct Advice {
    enum Place { Nowhere, Storage, Warehouse, Shaft };

    Place place = Nowhere;
    int shaft = -1; // from 0
    Target target = Button;
};

// Keeps a window's arrow at the button that leads to the guided goal.
class Follower {
public:
    // The arguments of `addArrow`.
    struct Spot {
        Node* parent;
        Vec2 tip;
    };
    // To be called when the goal may have changed. Rows of `list` add their arrow themselves, by `advice`.
    void follow(const IdleItemData::List& shafts, TableView* list, Spot storage, Spot warehouse);
    const Advice& advice() const { return current; }

private:
    Advice current;
    Weak<Node> arrow; // at storage or warehouse
};

// Points to the right; `tip` counts in design points from the parent's middle.
Weak<Node> addArrow(Node& parent, Vec2 tip);
// To be called after a press. Closes the window if a goal of another type is guided, so that the player sees
// the guide of the mine.
void closeUnlessGuidedTo(Node& window, int goalType);

} // namespace PanelGuide
