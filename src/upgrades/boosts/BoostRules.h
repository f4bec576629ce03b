#pragma once

#include "core/ClickerCalculation.h"
#include "core/Countdown.h"

// The stored state of the two boosts that the HUD offers. No function touches a node.
namespace BoostRules {

// -- four hours of double cash

inline constexpr int kSecondsPerVideo = 4 * 3600;
inline constexpr int kMostSeconds = 24 * 3600; // from the first video on

// What is left of the boost. Clears the stored keys if it has ended.
Countdown doubling();
// Starts the boost, or makes the running one longer.
void addVideo();
void endDoubling();

// -- half a minute of hundredfold cash

inline constexpr int kHundredfoldSeconds = 30;

BigNumber hundredfold(const BigNumber& income, int seconds);
// What is left of the boost, counted from its stored start.
Countdown storedHundredfold();
// In collect mode the boost's cash is not paid second by second, but waits as one sum until the player claims
// it, even if the mode has been switched off by then.
void startHundredfold();
bool isLumpSumWaiting();
void setLumpSumWaiting(bool isWaiting);

} // namespace BoostRules
