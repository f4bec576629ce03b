#include "data/records/DBFarmInfo.h"

const Table<DBFarmInfo>& DBFarmInfo::table() {
    using Row = DBFarmInfo;
    static const Table<Row> table(&GameApplication::contentDatabase, "farm_info",
                                  {{"farm_id", &Row::farmId},
                                   {1, &Row::name},
                                   {2, &Row::group},
                                   {6, &Row::price},
                                   {7, &Row::buyTime},
                                   {8, &Row::foodValue},
                                   {9, &Row::experience},
                                   {11, &Row::factors}});
    return table;
}

DBFarmInfo::List DBFarmInfo::getAllFarmInfo(int group) {
    return matching([=](const auto& row) { return row.group == group; });
}
