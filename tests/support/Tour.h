#pragma once

#include "support/BallJumpPlayer.h"
#include "support/BattlePlayer.h"
#include "support/BoardPuzzlePlayer.h"
#include "support/BoostsPlayer.h"
#include "support/DailyPlayer.h"
#include "support/JigsawPlayer.h"
#include "support/PhysicsPuzzlePlayer.h"
#include "support/PowerFightPlayer.h"
#include "support/PromoPlayer.h"

// Visits to the features of the main screen. Each visit is played by touches and ends in the mine.
namespace Tour {

inline void playCard(WholeGame& game, int hubId) {
    PowerFightPlayer player(game);
    player.openHub();
    ASSERT_TRUE(player.startGame(hubId));
    switch (hubId) {
    case HubId::kBallJump:
        return BallJumpPlayer(game, 1 / 30.f).playFromTitle(10);
    case HubId::kPullThePin:
    case HubId::kLavaRescue:
    case HubId::kBridgeCross:
        ASSERT_TRUE(PhysicsPuzzlePlayer(game).win());
        break;
    case HubId::kMineSweeper:
    case HubId::kMatchThree:
    case HubId::kMineMatchThree:
        ASSERT_TRUE(BoardPuzzlePlayer(game).win());
        break;
    default:
        ASSERT_TRUE(player.win(PowerFightPlayer::Way::Drag));
    }
    player.wait(1.5f);
    player.leaveResult();
    player.closeHub();
}

inline void readGoals(WholeGame& game) {
    MainScreen::tapButton(game, "btnGoal");
    game.wait(1.5f);
    BoostsPlayer::tapOutside(game);
}

struct Visit {
    std::string name;
    const char* button; // on the main screen once the visit can begin
    std::function<void(WholeGame&)> play;
    bool hasOwnMusic = false;
};

inline std::vector<Visit> visits() {
    std::vector<Visit> all = {
        {"offers", "btnBoost100", BoostsPlayer::takeAllOffers},
        {"goal list", "btnGoal", readGoals},
        {"daily tasks", "btnDailyTask", DailyPlayer::visit},
        {"chest board", "btnFreeRewards", [](WholeGame& game) { BallJumpPlayer(game).useKeys(); }},
        {"jigsaw", "btnJigsaw", JigsawPlayer::winCreature},
        {"battle", "btnBattle", [](WholeGame& game) { BattlePlayer(game).fight(MapData::kFirstCampaign); },
         true},
        {"war", "btnWar", [](WholeGame& game) { BattlePlayer(game).fight(MapData::kSecondCampaign); }, true},
        {"quit dialog", "btnSettings", PromoPlayer::lookAtSiblings},
    };
    for (int id = HubId::kTower; id <= HubId::kMineMatchThree; ++id)
        all.push_back({"card " + std::to_string(id), "btnMiniGame",
                       [id](WholeGame& game) { playCard(game, id); },
                       id != HubId::kMatchThree && id != HubId::kMineMatchThree});
    return all;
}

} // namespace Tour
