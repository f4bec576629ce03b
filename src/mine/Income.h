#pragma once

#include "core/ClickerCalculation.h"

// The cash per second of all open shafts that have a creature. It is only shown, and measures rewards; the
// wallet is filled by the carriers alone.
BigNumber incomePerSecond(bool isBoosted);
// What those shafts dig in `seconds`, without a boost. It is rounded once, and so a little more than the
// income times the seconds.
BigNumber cashDugIn(int seconds);
