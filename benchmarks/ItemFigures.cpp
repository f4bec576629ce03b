/*
 * Measures two costs of the idle items: how the time for totalling the shafts' income grows from
 * level 10 to level 250, and how many SQL statements a round of reads sends. itemFigures first
 * builds a whole game, since the item data and both databases come from it. The static FigureArea
 * at the end registers itemFigures under a name before main starts.
 */
#include "Figure.h"
#include "SqlCounts.h"
#include "core/TagManager.h"
#include "data/IdleItemData.h"
#include "data/IdleResources.h"
#include "data/records/DBIdleItem.h"
#include "support/WholeGame.h"

#include <ctime>

namespace {

BigNumber income(int level) {
    BigNumber sum;
    for (const auto& shaft : IdleItemData::getAllIdleItemForType(DBIdleItem::kShaft))
        sum = ClickerCalculation::addition(sum, shaft->getTotalExtractionForLevel(level));
    return sum;
}

// The result is processor time in clock ticks, which only serves for a ratio of two calls. The
// many repeats make the total large against the clock's coarse steps.
double timeOfIncome(int level) {
    const std::clock_t start = std::clock();
    for (int i = 0; i < 20'000; ++i)
        income(level);
    return static_cast<double>(std::clock() - start);
}

// What the main screen reads while it is shown, some of it at each change of cash.
void askEverything() {
    for (const auto& item : GameApplication::sharedApplication()->idleItemList)
        for (const BigNumber& price : {item->getLevelUpPrice(1), item->item->getUnlockPrice()})
            (void)IdleResources::sharedManager()->checkResourceAvailable(IdleResources::kCash, price);
    IdleItemData::checkEnableLevel(TagManager::getBoostEnableLevel());
    income(50);
}

std::vector<Figure> itemFigures() {
    const WholeGame game;
    // The figure's label names 24 shafts, so a changed number of shafts stops the run here.
    ASSERT(IdleItemData::getAllIdleItemForType(DBIdleItem::kShaft).size() == 24, "the title has 24 shafts");
    double inContent = 0;
    // The two counters are nested, so one run of askEverything serves both. The inner count leaves
    // through inContent, which holds its value only once the outer call has returned.
    const double inSave = statements(
        *game.app.saveDatabase, [&] { inContent = statements(*game.app.contentDatabase, askEverything); });
    // A cost proportional to the level would give 250 / 10 = 25 and break the bound of 10.
    return {
        {"Income of 24 shafts at level 250, against level 10", timeOfIncome(250) / timeOfIncome(10), 10},
        {"SQL statements of reading prices, gates and income", inSave + inContent, 0},
    };
}

} // namespace

static const FigureArea area("items", itemFigures);
