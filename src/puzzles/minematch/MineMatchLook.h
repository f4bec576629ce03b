#pragma once

#include "core/Folders.h"
#include "engine/tree/Geometry.h"
#include "mine/MineParts.h"
#include "puzzles/PuzzleParts.h"

// How the small mine looks in this title, in this window and with these remote settings; chosen once for each
// game. The mine is laid out in the pixels of its floor picture, which is as wide as the window.
struct MineMatchLook {
    static constexpr Folder kFolder = Folders::kImagesMiniGameMineMatchThree;
    static constexpr PuzzleParts::Picture kSky{kFolder, "sky-bg.png", {640, 520}};
    static constexpr PuzzleParts::Picture kFloor{kFolder, "production-cell-bg.png", {640, 320}};
    // The middle of the elevator's rail, from the mine's left edge.
    static constexpr float kRailMiddle = 66;

    static MineMatchLook choose();

    Size skySize, floorSize;
    float widthScale = 1; // window units for one unit of the mine
    float unit = 1;       // the mine's units for one design point; scales boards and score

    Folder elevatorFolder{};
    PuzzleParts::Picture cab{}, warehouse{};
    MineParts::Figure cabKeeper{}, storageKeeper{}, warehouseKeeper{};
    bool hasSea = false; // in place of ground line and door
    float cartCoinSink = 0;
    float barBelowTop = 0; // from the safe area's top to the progress bar's middle, in design points
};
