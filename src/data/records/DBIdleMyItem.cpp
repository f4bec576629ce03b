#include "data/records/DBIdleMyItem.h"

const Table<DBIdleMyItem>& DBIdleMyItem::table() {
    using Row = DBIdleMyItem;
    static const Table<Row> table(&GameApplication::saveDatabase, "idle_my_item",
                                  {{"idle_my_item_id", &Row::idleMyItemId},
                                   {"idle_item_id", &Row::idleItemId},
                                   {"item_my_level", &Row::itemMyLevel},
                                   {"time_stamp", &Row::timeStamp},
                                   {"my_manager_id", &Row::myManagerId},
                                   {"box_cash", &Row::boxCash},
                                   {"box_cash_exp", &Row::boxCashExp},
                                   {"my_product_id", &Row::myProductId},
                                   Row::spares(1, 9)});
    return table;
}

BigNumber DBIdleMyItem::getBoxAmount() const {
    return BigNumber::stored(boxCash, boxCashExp, place());
}

void DBIdleMyItem::setBoxAmount(const BigNumber& amount) {
    boxCash = amount.digits;
    boxCashExp = amount.exponentText();
}

BigNumber DBIdleMyItem::getPaidAmount() const {
    return BigNumber::stored(c4, c5, place());
}

void DBIdleMyItem::setPaidAmount(const BigNumber& amount) {
    c4 = amount.digits;
    c5 = amount.exponentText();
}
