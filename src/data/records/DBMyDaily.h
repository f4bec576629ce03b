#pragma once

#include "data/records/Record.h"

// The player's progress with a day of the daily event; `createFor` takes the day's id.
class DBMyDaily : public Record<DBMyDaily>, public SpareTexts {
public:
    int activeId = 0;
    int dayId = 0;
    int timeStamp = 0;   // epoch seconds from which the day may run, 0 before the first event
    int status = 0;      // 1 once the day is open, see DailyTaskData
    int claimStatus = 0; // 1 once the day's reward is collected

    static const Table<DBMyDaily>& table();

    using Record::create;
    static Pointer create() { return missing(); }
};
