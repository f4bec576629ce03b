#pragma once

#include "core/ClickerCalculation.h"

// The cash per second of all open shafts that have a creature. It is shown, and rewards are worked out from
// it; the cash itself comes with the deliveries.
BigNumber incomePerSecond(bool isBoosted);
// What all open shafts that have a creature dig in `seconds`, without a boost. The sum is rounded down once,
// and so can be a little more than `seconds` times the income.
BigNumber cashDugIn(int seconds);
