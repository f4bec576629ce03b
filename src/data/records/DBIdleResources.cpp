#include "data/records/DBIdleResources.h"

#include "data/News.h"

const Table<DBIdleResources>& DBIdleResources::table() {
    using Row = DBIdleResources;
    static const Table<Row> table(&GameApplication::saveDatabase, "idle_resources",
                                  {{"resid", &Row::resId},
                                   {"idle_game_id", &Row::idleGameId},
                                   {"res_name", &Row::resName},
                                   {"display_name", &Row::displayName},
                                   {"amount", &Row::amount},
                                   {"amount_exp", &Row::amountExp},
                                   {"capacity", &Row::capacity},
                                   {"bucks_value", &Row::bucksValue},
                                   Row::spares(1, 9)});
    return table;
}

BigNumber DBIdleResources::getAmount() const {
    return BigNumber::stored(amount, amountExp, "idle_resources " + std::to_string(resId));
}

void DBIdleResources::setAmount(const BigNumber& value) {
    amount = value.digits;
    amountExp = value.exponentText();
}

bool DBIdleResources::updateDatabase(bool refresh) {
    const bool isWritten = Record::updateDatabase();
    if (refresh)
        News<WalletListener>::tell([](WalletListener& listener) { listener.amountsChanged(); });
    return isWritten;
}
