#pragma once

#include "puzzles/PuzzleParts.h"

#include <vector>

// One of the five towers of `PullThePinLevels`, in design points from the tower's middle.
struct PinLevel {
    struct PinRow {
        bool isUpright; // ring on top, otherwise on the right; `place` may turn it
        PuzzleParts::Place place;
        PuzzleParts::Polygon blocker; // empty: the rod itself is the body
        Vec2 way;
        std::vector<const char*> sounds; // of a pull
    };
    enum class Danger { None, Rocks, Fire, Stone };

    const char* tower;
    std::vector<PinRow> pins;
    Vec2 creature, gold;
    const char* tutorial;
    float tutorialY;
    Danger danger = Danger::None;
    std::vector<PuzzleParts::Box> dividers = {};
    std::vector<PuzzleParts::Polygon> ramps = {};

    // Levels count from 1.
    static const PinLevel& of(int level);
};
