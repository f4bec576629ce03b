#include "data/records/DBFighterInfo.h"

const Table<DBFighterInfo>& DBFighterInfo::table() {
    using Row = DBFighterInfo;
    static const Table<Row> table(&GameApplication::contentDatabase, "fighter_info",
                                  {{"productid", &Row::productId},
                                   {1, &Row::name},
                                   {2, &Row::power},
                                   {3, &Row::attack},
                                   {4, &Row::defence},
                                   {5, &Row::health},
                                   {6, &Row::speed},
                                   {7, &Row::skills},
                                   {8, &Row::elemental}});
    return table;
}

DBFighterInfo::Pointer DBFighterInfo::getFighterInfo(int productId) {
    const auto row = find(productId);
    return row ? row : create();
}
