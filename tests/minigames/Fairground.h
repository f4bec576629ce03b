#pragma once

#include "engine/system/Settings.h"
#include "minigames/MinigameLauncher.h"
#include "minigames/fights/FloatingTower.h"
#include "minigames/fights/PillarMinigame.h"
#include "minigames/fights/RescueMission.h"
#include "minigames/fights/TapTower.h"
#include "minigames/fights/TowerMinigame.h"
#include "support/PowerFightPlayer.h"

// The main screen of a player who has just got the Mini Game button. No ad comes unless the test asks for it.
struct Fairground : WholeGame {
    explicit Fairground(GameSetup setup = {}) : WholeGame(withButton(setup)) {}

    static GameSetup withButton(GameSetup setup) {
        setup.saveSql = MainScreen::openShafts(3) + setup.saveSql;
        if (!setup.adsReady)
            setup.ads["consent"] = "";
        return setup;
    }

    PowerFightPlayer player{*this};
};

struct PowerFight {
    const char* name;
    int hubId;
    const char* levelKey;
    int levelCount, largestLevel;
    bool takesTaps = true;

    // Starts the fight without the hub, in place of any result panel.
    void open(Fairground& game, int level) const {
        game.app.hud->removeChild(game.player.result());
        Settings::setInt(levelKey, level);
        ASSERT(MinigameLauncher::start(hubId), "the game has its row");
        game.step();
    }
    friend void PrintTo(const PowerFight& fight, std::ostream* out) { *out << fight.name; }
};

inline constexpr PowerFight kTowerFight{"tower", HubId::kTower, TowerMinigame::kLevel.key, 35, 9},
    kTapTowerFight{"tapTower", HubId::kTapTower, TapTower::kLevel.key, 3, 2},
    kIslandsFight{"floatingTower", HubId::kFloatingTower, FloatingTower::kLevel.key, 3, 3, false},
    kPillarFight{"pillars", HubId::kPillar, PillarMinigame::kLevel.key, 9, 9},
    kRescueFight{"rescue", HubId::kRescueMission, RescueMission::kLevel.key, 9, 9};
inline constexpr PowerFight kPowerFights[] = {kTowerFight, kTapTowerFight, kIslandsFight, kPillarFight,
                                              kRescueFight};
