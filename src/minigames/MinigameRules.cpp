/*
 * Holds the arithmetic of prizes and of the cycles by which ads and the mine come round.
 */
#include "minigames/MinigameRules.h"

namespace {

constexpr char kSecondsOfIncome[] = "10", kPrizeWithoutIncome[] = "100";
constexpr int kProgressRound = 1000;

// A remote interval may be 0.
bool isMultiple(long long number, int interval) {
    // With interval 0 only the number 0 passes, and nothing is divided by zero.
    return (interval == 0 ? number : number % interval) == 0;
}

} // namespace

BigNumber MinigameRules::prize(const BigNumber& income) {
    return ClickerCalculation::isNumberZero(income)
               ? BigNumber(kPrizeWithoutIncome)
               : ClickerCalculation::multiplication(income, kSecondsOfIncome);
}

bool MinigameRules::isInterstitialDue(int progress, int interval) {
    // Progress begins at 1, so with interval 3 an ad is due at 1, 4 and 7.
    return isMultiple(progress - 1LL, interval);
}

bool MinigameRules::leadsToMine(int progress, int interval) {
    return isMultiple(progress, interval);
}

int MinigameRules::nextProgress(int progress) {
    return static_cast<int>((progress + 1LL) % kProgressRound);
}
