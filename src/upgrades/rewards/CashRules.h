#pragma once

#include "core/ClickerCalculation.h"

#include <string>

// The sums and payments behind cash rewards and boosts. No function touches a node.
namespace CashRules {

inline constexpr int kLongestPaidAbsence = 3 * 3600;

// The time since the player was last seen, up to `kLongestPaidAbsence`; 0 at the first start and when the
// clock was set back.
int secondsAway();

// Most rewards are the income times a number of seconds.
BigNumber times(const BigNumber& amount, std::int64_t factor);
void pay(const BigNumber& cash);
// Gems and cash change together, and the ledger books the gems under `source`. False, and nothing changes,
// when the gems don't suffice.
[[nodiscard]] bool buy(const BigNumber& cash, int gems, const std::string& source);

} // namespace CashRules
