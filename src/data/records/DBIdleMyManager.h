#pragma once

#include "data/records/Record.h"

// A manager that the player has hired.
class DBIdleMyManager : public Record<DBIdleMyManager>, public SpareTexts {
public:
    int myManagerId = 0;
    int managerId = 0;
    int managerLevel = 0;
    int disable = 0;
    int timeStamp = 0; // epoch seconds

    static const Table<DBIdleMyManager>& table();
};
