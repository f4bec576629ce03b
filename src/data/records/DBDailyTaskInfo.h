#pragma once

#include "data/records/Record.h"

// A task of the daily event.
class DBDailyTaskInfo : public Record<DBDailyTaskInfo> {
public:
    int taskId = 0;
    std::string taskText = "0";
    int dayId = 0;
    int taskType = 0; // what advances it, see DailyTaskData; also selects its icon
    int taskTarget = 0;
    std::string taskReward = "0";

    static const Table<DBDailyTaskInfo>& table();

    static const List& getAllDailyTaskInfo() { return all(); }
    // A row with id 0 for an unknown task.
    static Pointer getDailyTaskInfo(int taskId);
    // The rows that all callers share, not copies.
    static List getDailyTaskForDay(int dayId);
};
