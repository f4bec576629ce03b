#include "mine/MineRules.h"

#include "core/Numbers.h"

#include <algorithm>
#include <array>

namespace MineRules {

namespace {

using Big = ClickerCalculation;

constexpr char kBoostFactor[] = "5";
constexpr float kOverloadSeconds = 0.2f; // a miner with more than he can carry leaves after this time
constexpr int kInstalments = 20;
constexpr char kSmallestInstalment[] = "10";

constexpr double kFloorTimePerLevel = 0.05, kShortestFloorTime = 0.2;
constexpr float kBuilderSpeed = 1.5f, kBuilderSpeedPerLevel = 0.1f;

// How many of the `kStarDraws` draws give one star, how many two, and so on.
using StarWeights = std::array<int, 5>;
constexpr StarWeights kBasicStars{5600, 3400, 850, 145, 5}, kHeroicStars{148, 2000, 7842, 5, 5};

} // namespace

bool Strength::canWork() const {
    return !Big::isNumberZero(capacity) && !Big::isNumberZero(perStep);
}

Strength Strength::boosted() const {
    return {Big::multiplication(capacity, kBoostFactor), Big::multiplication(perStep, kBoostFactor)};
}

BigNumber smaller(const BigNumber& a, const BigNumber& b) {
    return Big::isSmaller(b, a) ? b : a;
}

BigNumber rest(const BigNumber& whole, const BigNumber& part) {
    return Big::isSmaller(part, whole) ? Big::subtraction(whole, part) : BigNumber();
}

// -- carriers

Step digStep(const Strength& miner, const BigNumber& load) {
    if (Big::isSmaller(miner.capacity, load))
        return {{}, true, kOverloadSeconds};
    const BigNumber room = rest(miner.capacity, load);
    if (Big::isSmaller(miner.perStep, room))
        return {miner.perStep};
    return {room, true, Big::getPercentage(miner.capacity, miner.perStep) / 100};
}

Step elevatorTake(const Strength& elevator, const BigNumber& load, const BigNumber& box) {
    const BigNumber room = rest(elevator.capacity, load);
    if (!Big::isSmaller(room, elevator.perStep) && Big::isSmaller(elevator.perStep, box))
        return {elevator.perStep};
    return {smaller(room, box), true};
}

Step cartLoadStep(const Strength& cart, const BigNumber& load, const BigNumber& storage) {
    const BigNumber room = rest(cart.capacity, load);
    if (!Big::isSmaller(storage, cart.perStep) && Big::isSmaller(cart.perStep, room))
        return {cart.perStep};
    return {smaller(room, storage), true};
}

Step unloadStep(const BigNumber& perStep, const BigNumber& load) {
    if (!Big::isNumberZero(perStep) && Big::isSmaller(perStep, load))
        return {perStep};
    return {load, true};
}

float percentDone(const BigNumber& done, const BigNumber& toCome) {
    return Big::getPercentage(done, Big::addition(done, toCome));
}

// -- opening a shaft

bool Unlock::isPaid() const {
    return !Big::isSmaller(paid, price);
}

BigNumber Unlock::instalment(const BigNumber& cash) const {
    const BigNumber share = Big::division(price, kInstalments);
    const BigNumber usual = Big::isSmaller(share, kSmallestInstalment) ? kSmallestInstalment : share;
    return smaller(smaller(usual, left()), cash);
}

int Unlock::videosSeen() const {
    const BigNumber perVideo = Big::division(price, videosNeeded);
    if (Big::isNumberZero(paid) || Big::isNumberZero(perVideo))
        return 0;
    if (isPaid())
        return videosNeeded;
    // A video's share is rounded down, so all shares together may still leave something to pay.
    const int seen = Numbers::toInt(Big::getStringValueForData(Big::division(paid, perVideo)));
    return std::min(seen, videosNeeded - 1);
}

BigNumber Unlock::videoPayment() const {
    const BigNumber perVideo = Big::division(price, videosNeeded);
    return videosSeen() + 1 >= videosNeeded || Big::isNumberZero(perVideo) ? left() : perVideo;
}

// -- speeds

float floorTime(float storageSeconds, int creatureSeconds, int creatureLevel) {
    const double byCreature = creatureSeconds - (creatureLevel - 1) * kFloorTimePerLevel;
    return std::min(storageSeconds, static_cast<float>(std::max(byCreature, kShortestFloorTime)));
}

float builderSpeed(int level) {
    return kBuilderSpeed + kBuilderSpeedPerLevel * static_cast<float>(level - 1);
}

// -- breeding

int starFor(int kind, int draw) {
    int star = 1;
    for (const int weight : kind == 2 ? kHeroicStars : kBasicStars) {
        if ((draw -= weight) < 0)
            return star;
        ++star;
    }
    return 1;
}

} // namespace MineRules
