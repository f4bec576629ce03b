#include "data/DBDailyTaskInfo.h"

#include <algorithm>
#include <iterator>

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
    List tasks;
    std::copy_if(all().begin(), all().end(), std::back_inserter(tasks),
                 [=](const Pointer& task) { return task->dayId == dayId; });
    return tasks;
}
