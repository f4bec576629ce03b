#include "engine/system/Settings.h"
#include "host/HostTable.h"
#include "host/gallery/Gallery.h"
#include "minigames/MinigameGameOver.h"
#include "minigames/fights/FloatingTower.h"
#include "minigames/fights/PillarMinigame.h"
#include "minigames/fights/RescueMission.h"
#include "minigames/fights/TapTower.h"
#include "minigames/fights/TowerMinigame.h"
#include "minigames/hub/PlayerSelection.h"

namespace {

template <class Game, int level> std::shared_ptr<Node> atLevel() {
    Settings::setInt(Game::kLevel.key, level);
    if (level > 1) // whoever has come this far has done the tutorial
        Settings::setInt(Game::kTutorial.stored.key, level);
    return Game::create();
}

template <int level> std::shared_ptr<Node> islandsAtLevel() {
    Settings::setInt(FloatingTower::kLevel.key, level);
    return FloatingTower::create();
}

std::shared_ptr<Node> hub(const char* gates, const char* unlocksByVideo) {
    HostTable::setRemote("MingamesUnlockLevel", gates);
    HostTable::setRemote("isMinigameUnlockWithAdEnabled", unlocksByVideo);
    return PlayerSelection::create();
}

} // namespace

std::vector<Gallery::Entry> Gallery::minigamesScreens() {
    return {
        {"minigame-hub", [] { return hub("0;0;0;0;0;0;0;0;0;0;0;0", "0"); }},
        {"minigame-hub-locked", [] { return hub("0;3002,1;3004,5", "1"); }},
        {"minigame-won", [] { return MinigameGameOver::create(true, GameOverId::kTower); }},
        {"minigame-lost", [] { return MinigameGameOver::create(false, GameOverId::kTower); }},
        {"tower", atLevel<TowerMinigame, 1>},
        {"tower-largest", atLevel<TowerMinigame, 9>},
        {"tap-tower", atLevel<TapTower, 1>},
        {"tap-tower-largest", atLevel<TapTower, 2>},
        {"floating-tower", islandsAtLevel<1>},
        {"floating-tower-largest", islandsAtLevel<3>},
        {"pillars", atLevel<PillarMinigame, 1>},
        {"pillars-largest", atLevel<PillarMinigame, 9>},
        {"rescue", atLevel<RescueMission, 1>},
        {"rescue-largest", atLevel<RescueMission, 9>},
    };
}
