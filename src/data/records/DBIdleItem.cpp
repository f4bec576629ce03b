#include "data/records/DBIdleItem.h"

const Table<DBIdleItem>& DBIdleItem::table() {
    using Row = DBIdleItem;
    static const Table<Row> table(&GameApplication::contentDatabase, "idle_item",
                                  {{"idle_item_id", &Row::idleItemId},
                                   {1, &Row::idleGameId},
                                   {2, &Row::type},
                                   {4, &Row::unlockPrice},
                                   {5, &Row::unlockPriceExp},
                                   {6, &Row::isDisabled},
                                   {7, &Row::mineNumber},
                                   {8, &Row::hasBarrier}});
    return table;
}

BigNumber DBIdleItem::getUnlockPrice() const {
    return BigNumber::stored(unlockPrice, unlockPriceExp, "idle_item " + std::to_string(idleItemId));
}

DBIdleItem::Pointer DBIdleItem::getIdleItem(int id) {
    const auto row = find(id);
    return row ? row : create();
}
