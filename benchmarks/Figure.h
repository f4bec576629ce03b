#pragma once

#include <vector>

// A promise of speed or memory, and what this run has measured.
struct Figure {
    const char* what;
    double measured, most;
};

// What the game's data may cost. A change is measured as a share of a frame.
std::vector<Figure> dataFigures();
