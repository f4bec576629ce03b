#pragma once

#include "core/Numbers.h"

#include <array>
#include <string>

// What a won battle gives. All lists are resource lists, such as `DBBattleInfo::battleReward`.
namespace BattleRewards {

// The first campaign pays only the coins and gems of a battle's list. The second one pays the whole list,
// with coins in place of food.
std::string ofFirstCampaign(const std::string& battleReward);
std::string changeRewardFoodToCoin(const std::string& battleReward);

// What lies in the three chests that may take a reward's place. The player gets the first entry, whichever
// chest he opens.
inline constexpr int kChests = 3;
using ChestContents = std::array<ResourceEntry, kChests>;
ChestContents drawChests(int playerLevel, const std::string& rewards);
// Orders the contents as the chests stand on the screen, once the player has chosen the chest at `opened`.
ChestContents dealChests(ChestContents contents, int opened);

} // namespace BattleRewards
