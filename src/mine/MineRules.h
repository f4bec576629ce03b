#pragma once

#include "core/ClickerCalculation.h"

// How much moves in each step of the mine's carriers, what an unlock still costs, and how fast everybody is.
// Pure functions: they change nothing and touch no node. No load or payment exceeds its source.
namespace MineRules {

// What a carrier can do.
struct Strength {
    BigNumber capacity;
    BigNumber perStep;

    // With 0 in either number the carrier would never carry anything.
    bool canWork() const;
    Strength boosted() const;
};

BigNumber smaller(const BigNumber& a, const BigNumber& b);
// `whole` less `part`, or 0 if `part` is larger; `ClickerCalculation::subtraction` returns a negative
// difference without its sign.
BigNumber rest(const BigNumber& whole, const BigNumber& part);

// -- carriers. A load may exceed the capacity once a boost has ended; nothing more is taken then.

struct Step {
    BigNumber amount;
    bool isLast = false; // the carrier leaves after it
    float seconds = 1;
};

Step digStep(const Strength& miner, const BigNumber& load);
Step elevatorTake(const Strength& elevator, const BigNumber& load, const BigNumber& box);
Step cartLoadStep(const Strength& cart, const BigNumber& load, const BigNumber& storage);
// Out of the elevator, the cart or the warehouse; a `perStep` of 0 gives all at once.
Step unloadStep(const BigNumber& perStep, const BigNumber& load);
// For the bar of a carrier that loads or unloads.
float percentDone(const BigNumber& done, const BigNumber& toCome);

// -- opening a shaft

struct Unlock {
    BigNumber price;
    BigNumber paid; // by cash and videos
    int videosNeeded = 1;

    BigNumber left() const { return rest(price, paid); }
    bool isPaid() const;
    // The next instalment, as far as the cash reaches.
    BigNumber instalment(const BigNumber& cash) const;
    // What was paid in cash also counts as videos.
    int videosSeen() const;
    // The first two shafts open for cash only.
    bool offersVideos() const { return videosNeeded > 2; }
    std::string videoCount() const {
        return std::to_string(videosSeen()) + "/" + std::to_string(videosNeeded);
    }
    // The last video that is needed pays all that is left.
    BigNumber videoPayment() const;
};

// -- speeds

// Seconds for a floor: the shorter of the storage's time and the elevator creature's time.
float floorTime(float storageSeconds, int creatureSeconds, int creatureLevel);
// Design points per frame, with the stick at its rim.
float builderSpeed(int level);

// -- breeding

// The stars of a bred creature for a draw from 0 to kStarDraws - 1; kind 1 is basic, 2 heroic.
inline constexpr int kStarDraws = 10'000;
int starFor(int kind, int draw);

} // namespace MineRules
