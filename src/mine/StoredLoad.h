#pragma once

#include "core/ClickerCalculation.h"

// Coins that somebody in the mine carries. Two keys of the settings hold the amount.
struct StoredLoad {
    const char *digitsKey, *exponentKey;

    BigNumber read() const;
    // The settings file has the load when the call returns.
    void write(const BigNumber& load) const;
};
