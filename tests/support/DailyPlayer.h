#pragma once

#include "engine/nodes/Label.h"
#include "features/daily/DailyTaskPanel.h"
#include "support/MainScreen.h"

// Plays the panel of the daily tasks by touches.
namespace DailyPlayer {

inline bool isOpen(const Bench& game) {
    return !game.all<DailyTaskPanel>().empty();
}

// Opens the panel by the HUD's button. When this returns, the day has slid in.
inline void open(Bench& game) {
    MainScreen::tapButton(game, "btnDailyTask");
    game.run(0.25f);
}

inline void close(Bench& game) {
    MainScreen::tapCross(game);
}

inline void showDay(Bench& game, int number) {
    game.tap(*game.label("Day " + std::to_string(number))->parent());
    game.run(0.25f);
}

// Taps the topmost button with this title. False when there is none.
inline bool press(Bench& game, std::string_view title) {
    Label* top = nullptr;
    for (Label* label : game.all<Label>())
        if (label->text() == title && (!top || Bench::middle(*label).y > Bench::middle(*top).y))
            top = label;
    if (top)
        game.tap(*top);
    game.step();
    return top;
}

// Pays gems for the first task that is still open.
inline bool skip(Bench& game) {
    if (!press(game, "Skip"))
        return false;
    game.run(0.5f);
    return press(game, "SKIP");
}

// Opens the panel from the main screen, which must show the panel's button. Watches the day's videos for as
// long as ads come, takes every reward that is due, and closes the panel.
inline void visit(WholeGame& game) {
    open(game);
    while (press(game, "Watch") && game.watchAd())
        game.run(0.1f);
    if (!press(game, "Collect All"))
        for (auto buttons = std::ranges::count(game.texts(), "Collect"); buttons > 0; --buttons)
            press(game, "Collect");
    close(game);
}

} // namespace DailyPlayer
