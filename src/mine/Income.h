#pragma once

#include "core/ClickerCalculation.h"

// The cash per second of all open shafts that have a creature. It is shown, and rewards are worked out from
// it; the cash itself comes with the deliveries.
BigNumber incomePerSecond(bool isBoosted);
// What all open shafts with a creature dig in `seconds`, without a boost. More exact than `seconds` times
// `incomePerSecond`, which is rounded down.
BigNumber cashDugIn(int seconds);
