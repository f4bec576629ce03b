#include "mine/Income.h"

#include "data/IdleItemData.h"
#include "data/records/DBIdleItem.h"
#include "data/records/DBIdleMyItem.h"

namespace {

constexpr int kExtractionSeconds = 10; // the content counts a shaft's extraction over this time

} // namespace

BigNumber incomePerSecond(bool isBoosted) {
    BigNumber extraction;
    for (const auto& shaft : IdleItemData::getAllIdleItemForType(DBIdleItem::kShaft))
        if (const int level = shaft->myItem->itemMyLevel; level >= 1 && shaft->myItem->myProductId != 0)
            extraction = ClickerCalculation::addition(extraction, shaft->getTotalExtractionForLevel(level));
    const BigNumber income = ClickerCalculation::division(extraction, kExtractionSeconds);
    return isBoosted ? ClickerCalculation::addition(income, income) : income;
}
