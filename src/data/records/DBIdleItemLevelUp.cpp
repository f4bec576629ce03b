#include "data/records/DBIdleItemLevelUp.h"

#include "data/Lists.h"

const Table<DBIdleItemLevelUp>& DBIdleItemLevelUp::table() {
    using Row = DBIdleItemLevelUp;
    static const Table<Row> table(&GameApplication::contentDatabase, "idle_item_level_up",
                                  {{"level_up_id", &Row::levelUpId},
                                   {1, &Row::idleItemId},
                                   {2, &Row::level},
                                   {3, &Row::price},
                                   {4, &Row::priceExp},
                                   {5, &Row::extraction},
                                   {6, &Row::extractionExp},
                                   {8, &Row::walkingSpeed},
                                   {9, &Row::miningSpeed},
                                   {10, &Row::miningSpeedExp},
                                   {11, &Row::workerCapacity},
                                   {12, &Row::workerCapacityExp},
                                   {13, &Row::isDisabled}});
    return table;
}

DBIdleItemLevelUp::List DBIdleItemLevelUp::getAllItemLevelUp(int idleItemId) {
    return allWhere(all(), [=](const auto& row) { return row.idleItemId == idleItemId; });
}

DBIdleItemLevelUp::Pointer DBIdleItemLevelUp::getItemLevelUp(int id) {
    const auto row = find(id);
    return row ? row : create();
}
