#include "data/records/DBMyDailyTask.h"

const Table<DBMyDailyTask>& DBMyDailyTask::table() {
    using Row = DBMyDailyTask;
    static const Table<Row> table(&GameApplication::saveDatabase, "active_daily_task",
                                  {{"active_id", &Row::activeId},
                                   {"task_id", &Row::taskId},
                                   {"task_complete", &Row::taskComplete},
                                   {"status", &Row::status},
                                   {"claim_status", &Row::claimStatus},
                                   Row::spares(1, 9)});
    return table;
}
