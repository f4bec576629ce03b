#pragma once

#include "puzzles/match/MatchRules.h"

#include <utility>

// Counts the ore of the mine match on its way from the boards to the cart.
struct OreFlow {
    OreCounts collected;  // all that was mined
    OreCounts floorTally; // mined, but not yet on the cart
    OreCounts scoreTally; // all that the cart has taken so far
    bool isCartLoaded = false;

    void mine(Ore ore) {
        collected[ore] += MatchRules::kLineLength;
        floorTally[ore] += MatchRules::kLineLength;
    }

    bool isOreWaiting() const { return floorTally.total() > 0; }

    // False, and nothing changes, when there is no ore or the cart still carries the last load.
    [[nodiscard]] bool loadCart() {
        if (!isOreWaiting() || isCartLoaded)
            return false;
        scoreTally += std::exchange(floorTally, {});
        return isCartLoaded = true;
    }
};
