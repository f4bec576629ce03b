#pragma once

#include "engine/tree/Geometry.h"

#include <optional>

class BuilderCircle;
class ProductionCell;

// The guide's part in the mine. It finds the one thing that the player has to use next, for the current goal
// or for what must be done before it, and keeps an arrow on that thing and on no other. `GoalAnimation` owns
// the `MineGuide` and calls `pointAt` in every frame, so a call that changes nothing must make no node and
// read no file or record.
class MineGuide {
public:
    // Points at a `Goal::Target` and returns where the builder's path ends, in the coordinates of the mine's
    // column. Returns nothing without a mine, or when no path is needed, for example to a thing in view that
    // only has to be tapped.
    std::optional<Vec2> pointAt(int target);
    void removeArrows();

private:
    struct Step {
        enum Kind { Nothing, Lost, InShaft, OnSurface, Elevator, Cart } kind = Nothing;
        ProductionCell* shaft = nullptr;
        BuilderCircle* circle = nullptr; // on the surface

        bool operator==(const Step&) const = default;
    };

    static Step stepFor(int target);
    static Step shaftStep();
    static Step elevatorStep();
    static Step cartStep();

    Step shown; // its pointers are only compared
};
