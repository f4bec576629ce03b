#include "data/records/DBGoalInfo.h"

const Table<DBGoalInfo>& DBGoalInfo::table() {
    using Row = DBGoalInfo;
    static const Table<Row> table(&GameApplication::contentDatabase, "goal_info",
                                  {{"goal_id", &Row::goalId},
                                   {1, &Row::goalDescription},
                                   {2, &Row::goalSpeech},
                                   {4, &Row::goalType},
                                   {5, &Row::goalTarget},
                                   {6, &Row::goalKey},
                                   {7, &Row::goalLevel},
                                   {9, &Row::goalGroup},
                                   {10, &Row::goalGuide},
                                   {11, &Row::goalReward},
                                   {13, &Row::goalSpeechArgs}},
                                  "WHERE disable=0 ORDER BY goal_level ASC, goal_order ASC");
    return table;
}

DBGoalInfo::Pointer DBGoalInfo::getGoalInfo(int goalId) {
    const auto goal = find(goalId);
    return goal ? goal : missing();
}
