#include "data/FarmData.h"

#include "core/Duration.h"
#include "core/Numbers.h"
#include "data/records/DBFarmInfo.h"
#include "data/records/DBMyFarm.h"
#include "data/records/DBScreenInfo.h"

#include <cmath>

namespace {

int amountOf(const std::string& pair) {
    const auto fields = GameApplication::componentsSeparatedByString(pair, ",");
    return fields.size() == 2 ? Numbers::toInt(fields[1]) : 0;
}

int scaled(int amount, float factor) {
    return Numbers::cut(std::floor(static_cast<float>(amount) * factor + 0.5));
}

} // namespace

FoodDataFactor FoodDataFactor::create(const std::string& factors) {
    const auto percents = GameApplication::componentsSeparatedByString(factors, "_");
    if (percents.size() != 4)
        return {};
    const auto factor = [&](int i) { return Numbers::toFloat(percents[i], 100) / 100; };
    return {factor(0), factor(1), factor(2), factor(3)};
}

std::shared_ptr<FarmData> FarmData::create(int myFarmId) {
    auto farm = std::make_shared<FarmData>();
    farm->myFarm = DBMyFarm::create(myFarmId);
    farm->farmInfo = DBFarmInfo::create(farm->myFarm->farmId);
    farm->factors = FoodDataFactor::create(farm->farmInfo->factors);
    return farm;
}

int FarmData::buyTimeForFoodInfo(const DBFarmInfo& food) const {
    return scaled(secondsOfDuration(food.buyTime), factors.time);
}

int FarmData::foodValueForFoodInfo(const DBFarmInfo& food) const {
    return scaled(amountOf(food.foodValue), factors.value);
}

int FarmData::buyPriceForFoodInfo(const DBFarmInfo& food) const {
    return scaled(amountOf(food.price), factors.price);
}

int FarmData::experienceForFoodInfo(const DBFarmInfo& food) const {
    const auto price = static_cast<float>(amountOf(food.price));
    return Numbers::cut(std::floor(price * factors.experience * static_cast<float>(food.experience) / 100));
}

void FarmData::reloadFarmData() {
    GameApplication::sharedApplication()->farmList.clear();
    if (const auto screen = DBScreenInfo::current())
        for (int key : DBMyFarm::keys("WHERE screenid=?", screen->screenId))
            addFarmData(key);
}

void FarmData::addFarmData(int myFarmId) {
    GameApplication::sharedApplication()->farmList.push_back(create(myFarmId));
}

void FarmData::createFarmInDatabase(int farmId, Vec2 tile) {
    const auto screen = DBScreenInfo::current();
    if (!screen)
        return;
    const auto row = DBMyFarm::missing();
    row->farmId = DBFarmInfo::create(farmId)->farmId;
    row->screenId = screen->screenId;
    row->myLevel = 1;
    row->tileX = static_cast<int>(tile.x);
    row->tileY = static_cast<int>(tile.y);
    addFarmData(row->insertIntoDatabase());
}
