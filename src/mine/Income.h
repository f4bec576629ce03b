#pragma once

#include "core/ClickerCalculation.h"

// The cash that the open shafts with a creature bring in a second. It is a label, and the measure of rewards;
// the wallet is filled by the carriers alone.
BigNumber incomePerSecond(bool isBoosted);
// What they dig in that time without a boost; rounded once, so a little more than the income times the
// seconds.
BigNumber cashDugIn(int seconds);
