#pragma once

#include "engine/tree/Weak.h"
#include "minigames/MinigameIds.h"

#include <string>

class StorePanel;

// Every minigame but the ball jump owns a `MinigameRound`, which does the steps marked * of the contract that
// these games keep:
//
// - Made: The game is a full-screen `StorePanel` whose `create()` takes no argument. It reads its level from
//   a `StoredCounter` of its own, and its creature from `PlayerSelection::getSelectedProductId()`. It needs
//   no hub, so it opens in the gallery.
// - Opened (*): The main screen is covered, `isGameScreenOpen` is set and the game's music plays. The game
//   has no cross.
// - Level won: The game counts the win for the hub and stores its next level, if it has levels, before or
//   after the end. `StoredCounter::writeWin` does both. After a loss the level stays, for the retry.
// - Ended (*): `MinigameGameOver` takes the game's place. Only the first end counts.
// - Closed (*): However the game closes, `isGameScreenOpen` is cleared, and the mine's music plays again if
//   it was replaced. Nothing of the game runs on.
//
// A game never pays, shows no ad and never opens the hub. The result panel does: it pays a win, doubles it,
// retries a loss, and leads to hub or mine.
class MinigameRound {
public:
    static constexpr char kUsualMusic[] = "bg-music-minigames.mp3";
    static constexpr char kMineMusic[] = ""; // the mine's music plays on

    // The game calls this in its `init`. `music` lies in the minigames' folder of sounds. The round hangs an
    // unseen child on the game, by which it notices the closing: a game that removes all its children counts
    // as closed.
    void open(StorePanel& game, int gameOverId, const std::string& music = kUsualMusic);
    void end(bool isWon);

private:
    Weak<StorePanel> game;
    int gameOverId = GameOverId::kNone;
    bool isOver = false;
};
