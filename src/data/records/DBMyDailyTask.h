#pragma once

#include "data/records/Record.h"

// The player's progress with a task of the daily event; `createFor` takes the task's id.
class DBMyDailyTask : public Record<DBMyDailyTask>, public SpareTexts {
public:
    int activeId = 0;
    int taskId = 0;
    int taskComplete = 0; // steps done
    int status = 0;       // 1 once the target is reached
    int claimStatus = 0;  // 1 once its reward is collected

    static const Table<DBMyDailyTask>& table();

    using Record::create;
    static Pointer create() { return missing(); }
};
