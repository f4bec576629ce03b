#include "data/records/DBFighterEvolve.h"

#include "core/TagManager.h"

const Table<DBFighterEvolve>& DBFighterEvolve::table() {
    using Row = DBFighterEvolve;
    static const Table<Row> table(&GameApplication::contentDatabase, "fighter_evolve",
                                  {{"fighter_evolve_id", &Row::fighterEvolveId},
                                   {1, &Row::tier},
                                   {2, &Row::rarity},
                                   {3, &Row::price},
                                   {4, &Row::levelCapacity},
                                   {5, &Row::power},
                                   {6, &Row::attack},
                                   {7, &Row::defence},
                                   {8, &Row::health},
                                   {9, &Row::speed}});
    return table;
}

void DBFighterEvolve::wasRead() {
    if (tier == 1)
        levelCapacity = TagManager::getSecondEvolveLevelCapacity();
    if (tier == 2)
        price = TagManager::getSecondEvolvePrice();
}

DBFighterEvolve::Pointer DBFighterEvolve::create(int tier, int rarity) {
    // Of several rows the last one counts.
    const List rows = matching([=](const auto& row) { return row.tier == tier && row.rarity == rarity; });
    return rows.empty() ? nullptr : rows.back();
}
