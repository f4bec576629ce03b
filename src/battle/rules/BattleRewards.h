#pragma once

#include "core/Numbers.h"

#include <array>
#include <string>

// What a won battle gives. Lists are resource lists, as `DBBattleInfo::battleReward` is one.
namespace BattleRewards {

// The first campaign pays the coins and gems of its list; the second all of it, with food as coins.
std::string ofFirstCampaign(const std::string& battleReward);
std::string changeRewardFoodToCoin(const std::string& battleReward);

// Of the three chests that may take a reward's place, in the order in which they are given out.
inline constexpr int kChests = 3;
using ChestContents = std::array<ResourceEntry, kChests>;
ChestContents drawChests(int playerLevel, const std::string& rewards);
// By their places on the screen, once the one at `opened` has been chosen: it gets the first.
ChestContents dealChests(ChestContents contents, int opened);

} // namespace BattleRewards
