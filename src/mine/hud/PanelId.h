#pragma once

// The numbers by which `GameHud::loadStorePanel` opens panels. What each one opens stands in
// app/PanelTable.cpp; a number without a row there opens nothing.
namespace PanelId {

inline constexpr int kQueuedRewards = 3;
inline constexpr int kFirstCampaign = 7;
inline constexpr int kFreeGems = 27;
inline constexpr int kOwnAd = 28;
inline constexpr int kSettings = 30;
inline constexpr int kBallJump = 31;
inline constexpr int kBallShop = 32;
inline constexpr int kChestBoard = 33;
inline constexpr int kDailyTask = 37;
inline constexpr int kLuckyGifts = 38;
inline constexpr int kSecondCampaign = 42;
inline constexpr int kEnemyInfo = 43;
inline constexpr int kMine = 1001;
inline constexpr int kCreatureMarket = 1002;
inline constexpr int kInstantCash = 1004;

} // namespace PanelId
