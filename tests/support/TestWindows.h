#pragma once

#include "engine/tree/Geometry.h"

struct TestWindow {
    const char* name;
    Size size;
    Rect safeArea;
};

// Every screen must fit these.
inline constexpr TestWindow kTestWindows[] = {
    {"low phone", {640, 960}, {0, 0, 640, 960}},
    {"tall phone with a cut-out", {1080, 2340}, {0, 59, 1080, 2187}},
    {"tablet", {1536, 2048}, {0, 0, 1536, 2048}},
};
