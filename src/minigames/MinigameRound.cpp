/*
 * Ties a minigame to the screen flag, the music and the result panel. `open` hangs a `Presence` on
 * the game, whose entering and leaving of the scene set and undo the shared state; `end` swaps the
 * game for its result.
 */
#include "minigames/MinigameRound.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "engine/system/Audio.h"
#include "minigames/MinigameGameOver.h"
#include "ui/HudLayers.h"
#include "ui/StorePanel.h"

#include <utility>

namespace {

// Notices when its game opens and closes.
class Presence : public Node {
public:
    bool init(const std::string& file) {
        music = file;
        return true;
    }

    void enteredScene() override {
        latest = this;
        GameApplication::sharedApplication()->isGameScreenOpen = true;
        if (music.empty())
            return;
        isMusicReplaced = true;
        Audio::playMusic(Folders::kReplaceSoundMinigame + music);
    }

    void leftScene() override {
        // The next game may have opened already.
        if (latest != this)
            return;
        if (GameApplication* const application = GameApplication::sharedApplication())
            application->isGameScreenOpen = false;
        // The flag is shared by all presences. If a game without music opens before one with music
        // has left, the later one still brings the mine's music back.
        if (std::exchange(isMusicReplaced, false))
            Audio::playMusic(GameApplication::getBackSound());
    }

private:
    static inline const Presence* latest = nullptr; // only compared
    static inline bool isMusicReplaced = false;
    std::string music;
};

} // namespace

void MinigameRound::open(StorePanel& panel, int id, const std::string& music) {
    game = &panel;
    gameOverId = id;
    panel.coverMainScreen();
    panel.add(makeNode<Presence>(music));
}

void MinigameRound::end(bool isWon) {
    // `isOver` is tested last, so a call made before the game has a parent doesn't use up the
    // single end.
    if (!game || !game->parent() || std::exchange(isOver, true))
        return;
    game->parent()->add(MinigameGameOver::create(isWon, gameOverId), HudLayers::kButtons);
    game->removeFromParent();
}
