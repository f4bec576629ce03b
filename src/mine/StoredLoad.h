#pragma once

#include "core/ClickerCalculation.h"

// Coins in the hands of somebody who has no row in the save: two keys of the settings.
struct StoredLoad {
    const char *digitsKey, *exponentKey;

    BigNumber read() const;
    // The settings file has the load when the call returns.
    void write(const BigNumber& load) const;
};
