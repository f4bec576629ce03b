#include "data/records/DBDailyTaskInfo.h"

#include "data/Lists.h"

const Table<DBDailyTaskInfo>& DBDailyTaskInfo::table() {
    using Row = DBDailyTaskInfo;
    static const Table<Row> table(&GameApplication::contentDatabase, "daily_task_info",
                                  {{"task_id", &Row::taskId},
                                   {1, &Row::taskText},
                                   {2, &Row::dayId},
                                   {3, &Row::taskType},
                                   {4, &Row::taskTarget},
                                   {5, &Row::taskReward}});
    return table;
}

DBDailyTaskInfo::Pointer DBDailyTaskInfo::getDailyTaskInfo(int taskId) {
    const auto task = find(taskId);
    return task ? task : missing();
}

DBDailyTaskInfo::List DBDailyTaskInfo::getDailyTaskForDay(int dayId) {
    return allWhere(all(), [=](const DBDailyTaskInfo& task) { return task.dayId == dayId; });
}
