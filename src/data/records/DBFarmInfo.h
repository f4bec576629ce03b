#pragma once

#include "data/records/Record.h"

// A kind of farm, or a food that farms grow. The game shows only its name, in the texts of goals.
class DBFarmInfo : public Record<DBFarmInfo> {
public:
    int farmId = 0;
    std::string name;
    int group = 0;
    std::string price;     // resource and amount: "1,300" is 300 coins
    std::string buyTime;   // "2h 30m"
    std::string foodValue; // like `price`: "2,50" is 50 food
    int experience = 0;    // per cent of the price
    std::string factors;   // see FoodDataFactor

    static const Table<DBFarmInfo>& table();

    static const List& getAllFarmInfo() { return all(); }
    static List getAllFarmInfo(int group);
};
