#pragma once

// The tags of the things in a run: they decide what a contact does.
namespace RunTag {

inline constexpr int kGround = 0;
inline constexpr int kObstacle = 1;
inline constexpr int kSweeper = 3; // takes away what has left the screen
inline constexpr int kCoin = 50;
inline constexpr int kKey = 60;
inline constexpr int kRingBack = 100;
inline constexpr int kShield = 777;
inline constexpr int kBoost = 778;

} // namespace RunTag
