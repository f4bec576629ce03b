#pragma once

#include "core/ClickerCalculation.h"

#include <string>

// What coming back and staying are worth, and how that is paid. No function touches a node.
namespace CashRules {

inline constexpr int kLongestPaidAbsence = 3 * 3600;

// Since the player was last seen, as far as it is paid; 0 at the first start and on a clock that was set
// back.
int secondsAway();

// Rewards are so many seconds of the income.
BigNumber times(const BigNumber& amount, std::int64_t factor);
void pay(const BigNumber& cash);
// Gems and cash change together, and the ledger books the gems under `source`. False, and nothing changes,
// when they are short.
[[nodiscard]] bool buy(const BigNumber& cash, int gems, const std::string& source);

} // namespace CashRules
