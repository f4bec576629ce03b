#include "features/wheel/LuckyGifts.h"

#include "core/Countdown.h"
#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "engine/system/Settings.h"
#include "engine/tree/Random.h"
#include "services/ReportNames.h"
#include "services/ResourceEventsManager.h"

#include <algorithm>

namespace LuckyGifts {

namespace {

constexpr std::int64_t kFreeSpinSeconds = 3600;
constexpr int kFirstPrice = 10, kPriceStep = 2;

constexpr std::uint32_t kWeights = [] {
    int sum = 0;
    for (const Prize& prize : kPrizes)
        sum += prize.weight;
    return sum;
}();

int paidSpins() {
    return std::max(Settings::getInt(kPaidSpinsKey), 0);
}

} // namespace

// The second random number sometimes adds 1, or the last slot's highest number would never come up.
int getWeightedRandomPosition() {
    int draw = Random::next() % kWeights;
    draw += Random::next() % (kWeights + 1) / kWeights;
    int slot = 0;
    while (draw > kPrizes[slot].weight)
        draw -= kPrizes[slot++].weight;
    return slot;
}

int getFreeSpinRemainingTime() {
    return std::max(0, Numbers::sum(Countdown::storedStart(kFreeSpinTimeKey),
                                    kFreeSpinSeconds - GameApplication::getTime()));
}

void useFreeSpin() {
    Settings::setInt(kFreeSpinTimeKey, GameApplication::getTime());
    Settings::setInt(kPaidSpinsKey, 0);
    Settings::flush();
}

int getSpinOpenByGemsAmount() {
    return Numbers::sum(kFirstPrice, Numbers::product(kPriceStep, paidSpins()));
}

bool buySpin() {
    const int price = getSpinOpenByGemsAmount();
    Resources& wallet = *Resources::sharedManager();
    if (!wallet.checkResourceAvailable(Resources::kGems, price, false))
        return false;
    wallet.addResource(Resources::kGems, -price, true);
    Settings::setInt(kPaidSpinsKey, Numbers::sum(paidSpins(), 1));
    Settings::flush();
    ResourceEventsManager::getInstance()->addEvent(GemEvents::kBucksSpend, "LuckyGiftSpin", "0", price);
    return true;
}

} // namespace LuckyGifts
