#include "Figure.h"
#include "FileReads.h"
#include "support/MainScreen.h"
#include "support/PreparedSaves.h"
#include "ui/HudLayers.h"
#include "upgrades/IdleBuyProduct.h"
#include "upgrades/IdleLevelUp.h"

#include <chrono>

namespace {

constexpr int kLevelUps = 21;

// No frame passes during the second opening, so whatever is read then is read for the windows.
double readsOfSecondOpening(WholeGame& game) {
    const auto openBoth = [&] {
        game.app.hud->add(IdleLevelUp::create(), HudLayers::kPanel)->removeFromParent();
        game.app.hud->add(IdleBuyProduct::create(), HudLayers::kPanel)->removeFromParent();
    };
    openBoth();
    game.run(60);
    return fileReads(openBoth).size();
}

// Measures all that a press does: payment, the shaft's creatures, score bar, HUD and the window's row.
double framesOfLevelUp(WholeGame& game) {
    game.app.hud->add(IdleLevelUp::create(), HudLayers::kPanel);
    std::vector<double> seconds(kLevelUps);
    for (double& time : seconds) {
        game.step();
        const Vec2 button = MainScreen::named(game, "btnLevelUp").at(0)->toWindow({});
        const auto start = std::chrono::steady_clock::now();
        game.tap(button);
        time = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    }
    ASSERT(game.label("Lv." + std::to_string(250 + kLevelUps)), "every press has bought a level");
    std::ranges::sort(seconds);
    return seconds[kLevelUps / 2] * 60;
}

std::vector<Figure> upgradeFigures() {
    WholeGame game({.saveSql = preparedSave("late") + MainScreen::wallets("1" + std::string(40, '0'), 0)});
    return {
        {"Files read when upgrade window and market open again", readsOfSecondOpening(game), 0},
        {"A shaft's level-up from 250 in the window, share of a frame", framesOfLevelUp(game), 0.5},
    };
}

} // namespace

static const FigureArea area("upgrades", upgradeFigures);
