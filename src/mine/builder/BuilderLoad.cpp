#include "mine/builder/BuilderLoad.h"

#include "data/IdleResources.h"
#include "engine/system/Log.h"
#include "mine/StoredLoad.h"

#include <algorithm>
#include <numeric>
#include <utility>

namespace {

constexpr StoredLoad kLoad{"builder_coin", "builder_coin_exp"};

} // namespace

BuilderLoad::BuilderLoad() : hand(kLoad.read()) {}

void BuilderLoad::take(const BigNumber& amount) {
    hand = ClickerCalculation::addition(hand, amount);
    store();
}

void BuilderLoad::startDelivery() {
    deliveries.push_back(std::exchange(hand, {}));
}

void BuilderLoad::landDelivery() {
    ASSERT(!deliveries.empty(), "each landing has had its start");
    const BigNumber amount = deliveries.front();
    deliveries.pop_front();
    // Cash first: if the process is killed before `store`, the load is paid twice rather than never.
    IdleResources::sharedManager()->addResource(IdleResources::kCash, amount, true);
    store();
}

int BuilderLoad::barsFor(const BigNumber& load, const BigNumber& unit) {
    if (ClickerCalculation::isNumberZero(load))
        return 0;
    int bars = 0;
    for (BigNumber shown = unit; bars < kMostBars && ClickerCalculation::isSmaller(shown, load); ++bars)
        shown = ClickerCalculation::addition(shown, unit);
    return std::max(bars, 1);
}

void BuilderLoad::store() const {
    kLoad.write(std::accumulate(deliveries.begin(), deliveries.end(), hand, ClickerCalculation::addition));
}
