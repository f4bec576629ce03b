#pragma once

#include "engine/tree/Geometry.h"

#include <memory>
#include <string>

class DBFarmInfo;
class DBMyFarm;

// How a farm changes the values of the food that it grows.
struct FoodDataFactor {
    float time = 1, value = 1, price = 1, experience = 1;

    // From four percentages in the order of the fields, "50_100_200_10"; any other text gives factors of 1.
    static FoodDataFactor create(const std::string& factors);
};

// A farm with its kind. The application's list of farms is filled only by the import of an old save, and is
// empty again in the next run.
class FarmData {
public:
    std::shared_ptr<DBMyFarm> myFarm;
    std::shared_ptr<DBFarmInfo> farmInfo;
    FoodDataFactor factors;

    static std::shared_ptr<FarmData> create(int myFarmId);

    // The values of a food that this farm grows.
    int buyTimeForFoodInfo(const DBFarmInfo& food) const;
    int foodValueForFoodInfo(const DBFarmInfo& food) const;
    int buyPriceForFoodInfo(const DBFarmInfo& food) const;
    int experienceForFoodInfo(const DBFarmInfo& food) const;

    static void reloadFarmData();
    static void addFarmData(int myFarmId);
    static void createFarmInDatabase(int farmId, Vec2 tile);
};
