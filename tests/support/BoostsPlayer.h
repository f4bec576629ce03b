#pragma once

#include "engine/tree/Clock.h"
#include "support/MainScreen.h"
#include "support/PreparedSaves.h"
#include "upgrades/rewards/OfflineEarning.h"

// Plays boosts and idle rewards by touches, from the main screen of any save whose mine earns. Videos need
// `GameSetup::adsReady`.
namespace BoostsPlayer {

// For `GameSetup::saveSql`: a mine with an income and this many open shafts. Its workers wait for taps, so
// cash changes only by what the test does.
inline std::string earningMine(int shafts = 1) {
    return preparedSave("running") + "UPDATE idle_my_item SET item_my_level=1 WHERE item_my_level=2;" +
           MainScreen::openShafts(shafts);
}

inline long long cashNow() {
    return std::stoll(MainScreen::cash());
}

// In long frames.
inline void wait(WholeGame& game, float seconds) {
    game.wait(seconds, 0.25f);
}

inline void stayInBackground(WholeGame& game, int seconds) {
    game.enterBackground();
    Clock::advance(seconds);
    game.enterForeground();
}

// Closes the topmost small window by a tap in a corner, as the widest ones nearly reach the edges.
inline void tapOutside(WholeGame& game) {
    game.tap(game.look({Screen::size().width - 2, 2}));
    game.step();
}

// Closes the window of the offline earnings, which opens at a start when the mine has earned some. False
// when it is not there.
inline bool closeOfflineEarning(WholeGame& game) {
    if (game.all<OfflineEarning>().empty())
        return false;
    tapOutside(game);
    return true;
}

// After the reward the windows of the two boosts stay open; the assistant's closes by itself.
inline void watchFourHours(WholeGame& game) {
    MainScreen::tapButton(game, "btnBoost");
    game.tap("Add 4h");
    game.watchAd();
}

inline void watchHundredfold(WholeGame& game) {
    MainScreen::tapButton(game, "btnBoost100");
    MainScreen::tapButton(game, "btnWatch");
    game.watchAd();
}

inline void hireAssistant(WholeGame& game) {
    MainScreen::tapButton(game, "btnAssistant");
    game.tap("Watch");
    game.watchAd();
}

// Waits until the old dragon is there. False when he has not come within his usual time.
inline bool awaitJackpot(WholeGame& game) {
    for (int second = 0; second < 165 && MainScreen::named(game, "btnJackpot").empty(); ++second)
        game.step(1);
    return !MainScreen::named(game, "btnJackpot").empty();
}

// Waits for the old dragon, taps him, and waits until his window takes touches.
inline bool openJackpot(WholeGame& game) {
    if (!awaitJackpot(game))
        return false;
    MainScreen::tapButton(game, "btnJackpot");
    wait(game, 0.5f);
    return true;
}

// Claims the first row of the instant cash window.
inline void claimFreeCash(WholeGame& game) {
    MainScreen::tapButton(game, "btnInstantCash");
    wait(game, 1);
    MainScreen::tapButton(game, "btnBuy0");
    tapOutside(game);
}

// Taps `button`, which is "btnBreed", "btnBreedInstant" or "btnBreedPlace", in the topmost shaft in view that
// shows it. False when there is none.
inline bool tapBreeding(WholeGame& game, const char* button) {
    for (const Node* node : MainScreen::named(game, button))
        if (Screen::safeArea().contains(Bench::middle(*node))) {
            game.tap(*node);
            game.step();
            return true;
        }
    return false;
}

// Takes every offer whose button is on the HUD, and one jackpot, for which it waits up to three minutes of
// game time. Ends on the main screen.
inline void takeAllOffers(WholeGame& game) {
    const auto has = [&](const char* button) { return !MainScreen::named(game, button).empty(); };
    closeOfflineEarning(game);
    claimFreeCash(game);
    if (has("btnAssistant"))
        hireAssistant(game);
    if (has("btnBoost")) {
        watchFourHours(game);
        tapOutside(game);
    }
    if (has("btnBoost100")) {
        watchHundredfold(game);
        wait(game, 32);
        if (game.label("Claim"))
            game.tap("Claim");
        game.closeAd();
        tapOutside(game);
    }
    if (openJackpot(game)) {
        MainScreen::tapButton(game, "btnFree");
        game.watchAd();
    }
}

} // namespace BoostsPlayer
