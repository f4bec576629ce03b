#pragma once

#include "data/records/Record.h"

// The player's progress with a goal; `createFor` takes the goal's id.
class DBMyGoal : public Record<DBMyGoal>, public SpareTexts {
public:
    enum Status { Active = 0, Waiting = 2, Paid = 3 }; // 1 counts as waiting too

    int myGoalId = 0;
    int goalId = 0;
    int goalCurrentStep = 0;
    int goalStatus = Active;

    static const Table<DBMyGoal>& table();

    std::string getInsertQuery() const { return csvOfMyValues(); }
};
