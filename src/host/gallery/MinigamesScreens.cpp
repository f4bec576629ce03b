#include "host/gallery/Gallery.h"
#include "minigames/MinigameGameOver.h"
#include "minigames/MinigameIds.h"

std::vector<Gallery::Entry> Gallery::minigamesScreens() {
    return {
        {"minigame-won", [] { return MinigameGameOver::create(true, GameOverId::kTower); }},
        {"minigame-lost", [] { return MinigameGameOver::create(false, GameOverId::kTower); }},
    };
}
