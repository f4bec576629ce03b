#include "data/records/DBDailyInfo.h"

const Table<DBDailyInfo>& DBDailyInfo::table() {
    using Row = DBDailyInfo;
    static const Table<Row> table(
        &GameApplication::contentDatabase, "daily_info",
        {{"day_id", &Row::dayId}, {1, &Row::dayNumber}, {3, &Row::dayDuration}, {4, &Row::dayReward}});
    return table;
}

DBDailyInfo::Pointer DBDailyInfo::getDailyInfo(int dayNumber) {
    const auto day = findIf([=](const DBDailyInfo& day) { return day.dayNumber == dayNumber; });
    return day ? day : missing();
}
