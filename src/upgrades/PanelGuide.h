#pragma once

#include "data/IdleItemData.h"
#include "engine/tree/Node.h"

class DBGoalInfo;

// How the windows that sell levels and shafts follow the guided goal: while one of them shows an arrow of its
// own, the guide of the mine rests.
namespace PanelGuide {

// What `Goal::guideTarget` says meanwhile.
enum Target { Button = 2010, UnlockButton = 2013, PurchaseSlot = 2014, LevelUpButton = 2015 };

// Null when no goal is guided.
const DBGoalInfo* guidedGoal();
// For a window that closes.
void handBack();

// Where a window with storage, warehouse and a list of shafts has to point.
struct Advice {
    enum Place { Nowhere, Storage, Warehouse, Shaft };

    Place place = Nowhere;
    int shaft = -1; // from 0
    Target target = Button;
};
// Takes over when the guided goal can be reached in such a window.
Advice followGoal(const IdleItemData::List& shafts);

// Points to the right; `tip` counts in design points from the parent's middle.
Weak<Node> addArrow(Node& parent, Vec2 tip);
// After a press: a player who is led somewhere else is sent back to the mine.
void closeUnlessGuidedTo(Node& window, int goalType);

} // namespace PanelGuide
