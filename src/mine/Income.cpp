#include "mine/Income.h"

#include "data/IdleItemData.h"
#include "data/records/DBIdleItem.h"
#include "data/records/DBIdleMyItem.h"

namespace {

constexpr int kExtractionSeconds = 10; // the database gives what a shaft digs in this time

} // namespace

BigNumber cashDugIn(int seconds) {
    BigNumber extraction;
    for (const auto& shaft : IdleItemData::getAllIdleItemForType(DBIdleItem::kShaft))
        if (const int level = shaft->myItem->itemMyLevel; level >= 1 && shaft->myItem->myProductId != 0)
            extraction = ClickerCalculation::addition(extraction, shaft->getTotalExtractionForLevel(level));
    return ClickerCalculation::division(
        ClickerCalculation::multiplication(extraction, std::to_string(seconds)), kExtractionSeconds);
}

BigNumber incomePerSecond(bool isBoosted) {
    const BigNumber income = cashDugIn(1);
    return isBoosted ? ClickerCalculation::addition(income, income) : income;
}
