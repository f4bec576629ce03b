#pragma once

#include <vector>

// A promise of speed or memory, and what this run has measured.
struct Figure {
    const char* what;
    double measured, most;
};

// Adds the figures of one area to the benchmarks. Each area is measured in a process of its own, so it has
// fresh wallets and content and need not tidy up. Each ...Figures.cpp declares its area at the end:
//
//     static const FigureArea area("wallet", walletFigures);
class FigureArea {
public:
    FigureArea(const char* name, std::vector<Figure> (*measure)());
};
