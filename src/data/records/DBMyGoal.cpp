#include "data/records/DBMyGoal.h"

const Table<DBMyGoal>& DBMyGoal::table() {
    using Row = DBMyGoal;
    static const Table<Row> table(&GameApplication::saveDatabase, "my_goal",
                                  {{"my_goal_id", &Row::myGoalId},
                                   {"goal_id", &Row::goalId},
                                   {"goal_current_step", &Row::goalCurrentStep},
                                   {"goal_status", &Row::goalStatus},
                                   Row::spares(1, 9)});
    return table;
}
