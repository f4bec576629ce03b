#pragma once

#include "core/ClickerCalculation.h"

// What a won minigame brings, and where the player goes after a round. `progress` begins at 1, and each
// won level moves it to `nextProgress`.
namespace MinigameRules {

// `income` is the mine's cash per second.
BigNumber prize(const BigNumber& income);
bool isInterstitialDue(int progress, int interval);
// Whether the player goes to the mine instead of the hub.
bool leadsToMine(int progress, int interval);
int nextProgress(int progress);

} // namespace MinigameRules
