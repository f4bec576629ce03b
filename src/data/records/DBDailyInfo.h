#pragma once

#include "data/records/Record.h"

// A day of the daily event. The days follow one another in the table's order.
class DBDailyInfo : public Record<DBDailyInfo> {
public:
    int dayId = 0;
    int dayNumber = 0;   // shown on the day's tab
    int dayDuration = 0; // seconds until the next day begins
    std::string dayReward = "0";

    static const Table<DBDailyInfo>& table();

    static const List& getAllDailyInfo() { return all(); }
    // The record's id is 0 when there is no day of that number.
    static Pointer getDailyInfo(int dayNumber);
};
