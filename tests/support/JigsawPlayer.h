#pragma once

#include "features/jigsaw/FreeClaims.h"
#include "features/jigsaw/JigsawBoard.h"
#include "features/jigsaw/JigsawMainNode.h"
#include "support/MainScreen.h"

// Plays the jigsaw's full view by touches. When no key is left, it watches a video, which needs
// `GameSetup::adsReady`.
namespace JigsawPlayer {

// In long frames, for speed.
inline void wait(Bench& game, float seconds) {
    for (; seconds > 0; seconds -= 0.5f)
        game.step(std::min(seconds, 0.5f));
}

inline bool isOpen(const Bench& game) {
    return !game.all<JigsawMainNode>().empty();
}

inline void open(Bench& game) {
    MainScreen::tapButton(game, "btnJigsaw");
}

inline void close(Bench& game) {
    MainScreen::tapButton(game, "btnCloseJigsaw");
}

// `within` is a fraction of the piece's cell, from its top left.
inline Vec2 placeOf(const Bench& game, int piece, Vec2 within = {0.5f, 0.5f}) {
    const JigsawBoard& board = *game.all<JigsawBoard>().at(0);
    const JigsawProgress::Puzzle& puzzle = JigsawProgress::currentPuzzle();
    return board.toWindow(
        {board.contentSize().width * (piece % puzzle.columns + within.x) / puzzle.columns,
         board.contentSize().height * (1 - (piece / puzzle.columns + within.y) / puzzle.rows)});
}

// Opens the piece, and waits until it has left the picture.
inline void openPiece(WholeGame& game, int piece, Vec2 within = {0.5f, 0.5f}) {
    if (!MainScreen::named(game, "btnJigsawVideo").empty()) {
        MainScreen::tapButton(game, "btnJigsawVideo");
        game.watchAd();
    }
    game.tap(game.look(placeOf(game, piece, within)));
    wait(game, 2);
}

// Waits for the queued rewards, and takes the creature.
inline void collect(Bench& game) {
    for (int seconds = 0; seconds < 15 && !game.label("OK"); ++seconds)
        wait(game, 1);
    game.tap("OK");
    game.step();
}

// Begins in the full view and ends on the main screen.
inline void solve(WholeGame& game) {
    for (const int piece : JigsawProgress::coveredPieces())
        openPiece(game, piece);
    collect(game);
}

// Opens the full view and taps the first "Place In Mine" on its cards.
inline void placeCreature(Bench& game) {
    if (!isOpen(game))
        open(game);
    game.tap("Place In Mine");
    game.step();
}

// Begins and ends on the main screen; the jigsaw's pop-up may be open at the beginning. False when no shaft
// had room for the creature.
inline bool winCreature(WholeGame& game) {
    if (isOpen(game))
        close(game);
    open(game);
    solve(game);
    open(game);
    if (!game.label("Place In Mine")) {
        close(game);
        return false;
    }
    placeCreature(game);
    if (!game.label("Can't Place!"))
        return true;
    game.tap("OK");
    game.step();
    return false;
}

} // namespace JigsawPlayer
