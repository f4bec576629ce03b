#include "Figure.h"
#include "support/WholeGame.h"

#include <chrono>

static std::vector<Figure> startUpFigures() {
    constexpr double kLoadingSeconds = 5;
    WholeGame game({.skipsLoading = false});
    game.launch();
    const auto start = std::chrono::steady_clock::now();
    game.app.initializeOthers();
    const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
    return {{"The first start-up, share of the loading scene's time", taken.count() / kLoadingSeconds, 0.2}};
}

static const FigureArea area("start-up", startUpFigures);
