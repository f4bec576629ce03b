#include "data/records/DBFighterUpdate.h"

const Table<DBFighterUpdate>& DBFighterUpdate::table() {
    using Row = DBFighterUpdate;
    static const Table<Row> table(&GameApplication::contentDatabase, "fighter_update",
                                  {{"fighter_update_id", &Row::fighterUpdateId},
                                   {1, &Row::tier},
                                   {2, &Row::rarity},
                                   {3, &Row::power},
                                   {4, &Row::attack},
                                   {5, &Row::defence},
                                   {6, &Row::health},
                                   {7, &Row::speed}});
    return table;
}

DBFighterUpdate::Pointer DBFighterUpdate::create(int tier, int rarity) {
    // Of several rows the last one counts.
    const List rows = matching([=](const auto& row) { return row.tier == tier && row.rarity == rarity; });
    return rows.empty() ? nullptr : rows.back();
}
