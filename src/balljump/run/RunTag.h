#pragma once

// The tags by which the nodes and bodies of a run are told apart.
namespace RunTag {

inline constexpr int kGround = 0;
inline constexpr int kObstacle = 1;
inline constexpr int kSweeper = 3; // takes away what has left the screen
inline constexpr int kCoin = 50;
inline constexpr int kKey = 60;
inline constexpr int kRingBack = 100;

// The ball's tag is its state. It shares the last two with the power-ups on the road, so the ball itself is
// only known by identity.
inline constexpr int kBall = 20;
inline constexpr int kBlinking = 333;
inline constexpr int kShield = 777;
inline constexpr int kBoost = 778;

} // namespace RunTag
