#pragma once

#include "data/records/Record.h"

// A kind of farm, or a food that farms grow. The game shows only its name, in the texts of goals.
class DBFarmInfo : public Record<DBFarmInfo> {
public:
    int farmId = 0;
    std::string name;
    int group = 0;
    std::string price;     // "1,300"
    std::string buyTime;   // "2h 30m"
    std::string foodValue; // "2,50"
    int experience = 0;    // per cent of the price
    std::string factors;   // see FoodDataFactor

    static const Table<DBFarmInfo>& table();

    static const List& getAllFarmInfo() { return all(); }
    static List getAllFarmInfo(int group);
};
