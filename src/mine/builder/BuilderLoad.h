#pragma once

#include "core/ClickerCalculation.h"

#include <deque>

// The coins that the builder has taken out of the boxes but not yet paid into the wallet: those in his hand,
// and deliveries that still fly to the counter. The settings hold the sum of both after every change, so a
// restart finds all of it in his hand again.
class BuilderLoad {
public:
    static constexpr int kMostBars = 14;

    // Begins with the load that the last run left.
    BuilderLoad();

    const BigNumber& inHand() const { return hand; }
    // Stored when the call returns: only then may the box be emptied.
    void take(const BigNumber& amount);
    // Sends off all that is in the hand as one delivery, even if it is nothing.
    void startDelivery();
    // Pays the oldest delivery into cash.
    void landDelivery();

    // The number of coin bars for a load: one for each multiple of `unit` that the load exceeds, but at least
    // one and at most `kMostBars`. An empty load has none.
    static int barsFor(const BigNumber& load, const BigNumber& unit);

private:
    void store() const;

    BigNumber hand;
    std::deque<BigNumber> deliveries; // oldest first
};
