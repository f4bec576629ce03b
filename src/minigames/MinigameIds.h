#pragma once

// The two numberings of the minigames.

// A game's card in the hub. Card pictures, level gates and stored video counts are found by this number.
namespace HubId {
inline constexpr int kNone = -1;
inline constexpr int kTower = 1, kPullThePin = 2, kMineSweeper = 3, kLavaRescue = 4, kPillar = 5,
                     kFloatingTower = 6, kBallJump = 7, kBridgeCross = 8, kRescueMission = 9, kTapTower = 10,
                     kMatchThree = 11, kMineMatchThree = 12;
} // namespace HubId

// What a game tells the game-over panel, so that a retry finds the game again.
namespace GameOverId {
inline constexpr int kNone = -1;
inline constexpr int kTower = 0, kTapTower = 1, kPullThePin = 2, kPullTheDerudiOut = 3, kPillar = 4,
                     kBridgeCross = 5, kMatchThree = 6, kMineMatchThree = 7, kPullThePinLevels = 8,
                     kRescueMission = 9, kMineSweeper = 10, kLavaRescue = 11, kFloatingTower = 12;
} // namespace GameOverId
