#pragma once

#include "data/News.h"

#include <string>

// The names that the report server knows. Each feature decides when it sends its own.

// A name that ends in a number: kMineUnlock(2) is "mine_unlock_2".
struct NumberedName {
    const char* stem;
    std::string operator()(int number) const { return stem + std::to_string(number); }
};

// For KALONetworking::sendCustomEvent.
namespace ProgressEvents {

inline constexpr char kGameOpen[] = "game_open";

inline constexpr char kElevatorTap[] = "elevator_tap";
inline constexpr char kCartTap[] = "cart_tap";
inline constexpr char kJackpotOpen[] = "jackpot_open";
// By the shaft's place in the mine; the number is the level.
inline constexpr NumberedName kMineLevelUp[] = {
    {"first_mine_levelup_"}, {"second_mine_levelup_"}, {"third_mine_levelup_"}};
inline constexpr NumberedName kMineUnlock{"mine_unlock_"};
inline constexpr NumberedName kCartLevelUp{"cart_levelup_"};
inline constexpr NumberedName kElevatorLevelUp{"elevator_levelup_"};
inline constexpr NumberedName kProductBuy{"product_buy_"};

inline constexpr char kGoalOpen[] = "goal_open";
inline constexpr char kGoalMineLevelUp[] = "goal_mine_levelup";
inline constexpr char kGoalMineUnlock[] = "goal_mine_unlock";

inline constexpr char kBattleOpen[] = "battle_open";
inline constexpr char kFirstBattleStart[] = "first_battle_start";
inline constexpr NumberedName kBattleComplete{"battle_complete_"};
inline constexpr char kValorfrontBattleOpen[] = "valorfront_battle_open";
inline constexpr NumberedName kValorfrontBattleStart{"valorfront_battle_start_"};
inline constexpr NumberedName kValorfrontBattleComplete{"valorfront_battle_complete_"};

inline constexpr char kMinigameOpen[] = "minigame_open";
inline constexpr char kTowerStart[] = "tower_start_1";
inline constexpr NumberedName kTowerComplete{"tower_complete_"};
inline constexpr char kTapTower[] = "platform_takeover";
inline constexpr char kPillar[] = "coin_chest_takeover";
inline constexpr char kRescueMission[] = "rescue_mission";
inline constexpr char kMineSweeper[] = "BombSweeper";
inline constexpr char kLavaRescue[] = "LavaRescue";
inline constexpr char kFloatingTower[] = "FloatingLandTakeover";
inline constexpr char kPullThePin[] = "drag_the_pin";
inline constexpr char kBridgeCross[] = "bridge_cross";
inline constexpr char kMatchThree[] = "match_rescue";
inline constexpr char kMineMatchThree[] = "match_3_mining";
inline constexpr char kBallJump[] = "HTX";

} // namespace ProgressEvents

// For KALONetworking::sendUserActivity.
namespace Activities {

inline constexpr char kWelcomeOkTap[] = "WelcomeOkTap";
inline constexpr NumberedName kMineStart{"MineStart_"};
inline constexpr NumberedName kElevatorTap{"ElevatorTap_"};
inline constexpr NumberedName kDerudiTap{"DerudiTap_"};
inline constexpr NumberedName kMineCartTap{"MineCartTap_"};
inline constexpr NumberedName kBuyProduct{"BuyProduct_"};
inline constexpr NumberedName kBattleStart{"BattleStart_"};
inline constexpr NumberedName kBattleWin{"BattleWin_"};
inline constexpr NumberedName kBattleLoose{"BattleLoose_"};

// The first shaft is 1.
inline std::string updateProduct(int shaft, int level) {
    return "UpdateProduct_" + std::to_string(shaft) + "_Level_" + std::to_string(level);
}

} // namespace Activities

// For ResourceEventsManager::addEvent. The server tells the two spellings of spending apart, so both stay.
namespace GemEvents {

inline constexpr const char* kEarn = GemListener::kEarnEvent;
inline constexpr char kSpend[] = "gaeBuckSpend";       // mine, market, instant cash, offline earnings
inline constexpr char kBucksSpend[] = "gaeBucksSpend"; // daily task, jigsaw, wheel, ball shop

} // namespace GemEvents
