#include "data/records/DBResourceInfo.h"

#include "data/News.h"

const Table<DBResourceInfo>& DBResourceInfo::table() {
    using Row = DBResourceInfo;
    static const Table<Row> table(&GameApplication::saveDatabase, "resources",
                                  {{"resid", &Row::resId},
                                   {"res_name", &Row::resName},
                                   {"display_name", &Row::displayName},
                                   {"amount", &Row::amount},
                                   {"capacity", &Row::capacity},
                                   {"bucks_value", &Row::bucksValue},
                                   Row::spares(1, 5)});
    return table;
}

bool DBResourceInfo::updateDatabase(bool refresh) {
    const bool isWritten = Record::updateDatabase();
    if (refresh)
        News<WalletListener>::tell([](WalletListener& listener) { listener.amountsChanged(); });
    return isWritten;
}
