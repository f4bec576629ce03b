#include "upgrades/rewards/CashRules.h"

#include "core/GameApplication.h"
#include "core/SettingsKeys.h"
#include "data/IdleResources.h"
#include "data/Resources.h"
#include "engine/system/Settings.h"
#include "services/ReportNames.h"
#include "services/ResourceEventsManager.h"

#include <algorithm>

int CashRules::secondsAway() {
    const std::int64_t lastSeen = Settings::getInt(SettingsKeys::kLastSeen);
    const std::int64_t away = lastSeen == 0 ? 0 : GameApplication::getTime() - lastSeen;
    return static_cast<int>(std::clamp<std::int64_t>(away, 0, kLongestPaidAbsence));
}

BigNumber CashRules::times(const BigNumber& amount, std::int64_t factor) {
    return ClickerCalculation::multiplication(amount, std::to_string(std::max<std::int64_t>(factor, 0)));
}

void CashRules::pay(const BigNumber& cash) {
    IdleResources::sharedManager()->addResource(IdleResources::kCash, cash, true);
}

bool CashRules::buy(const BigNumber& cash, int gems, const std::string& source) {
    Resources& wallet = *Resources::sharedManager();
    if (!wallet.checkResourceAvailable(Resources::kGems, gems, false))
        return false;
    {
        const Transaction together;
        wallet.addResource(Resources::kGems, -gems, true);
        pay(cash);
    }
    ResourceEventsManager::getInstance()->addEvent(GemEvents::kSpend, source, "0", gems);
    return true;
}
