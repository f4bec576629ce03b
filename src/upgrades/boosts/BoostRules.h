#pragma once

#include "core/ClickerCalculation.h"
#include "core/Countdown.h"

// The stored state of the two boosts that the HUD offers. No function touches a node.
namespace BoostRules {

// -- four hours of double cash

inline constexpr int kSecondsPerVideo = 4 * 3600;
inline constexpr int kMostSeconds = 24 * 3600; // from the first video on

// The keys of a boost that has ended are cleared.
Countdown doubling();
// Starts the boost, or makes the running one longer.
void addVideo();
void endDoubling();

// -- half a minute of hundredfold cash

inline constexpr int kHundredfoldSeconds = 30;

BigNumber hundredfold(const BigNumber& income, int seconds);
// What is left of the boost by its stored start and the clock.
Countdown storedHundredfold();
// In collect mode the boost's cash waits from here on as one sum that has to be claimed, even if the mode is
// switched off meanwhile. Without collect mode the cash is paid second by second.
void startHundredfold();
bool isLumpSumWaiting();
// Flushes only a change.
void setLumpSumWaiting(bool isWaiting);

} // namespace BoostRules
