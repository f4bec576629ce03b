#pragma once

#include "engine/tree/Geometry.h"

#include <optional>

class BuilderCircle;
class ProductionCell;

// The guide's part in the mine. It finds the one thing that the player has to use next, for the current goal
// or for what must be done before it, and keeps an arrow on that thing and on no other. `GoalAnimation` owns
// it and calls `pointAt` in every frame; while nothing changes, that makes no node and reads no file or row.
class MineGuide {
public:
    // For a `Goal::Target`. Returns where the builder's path ends, in the mine's column; nothing when no path
    // is to be seen, as for a thing that is tapped and in view. Without a mine it does nothing.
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
