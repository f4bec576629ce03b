#include "battle/rules/BattleRewards.h"

#include "data/Resources.h"
#include "engine/tree/Random.h"

#include <algorithm>

namespace {

std::string listOf(const std::vector<ResourceEntry>& entries) {
    std::string list;
    for (const ResourceEntry& entry : entries)
        list += (list.empty() ? "" : ";") + std::to_string(entry.id) + "," + std::to_string(entry.amount);
    return list;
}

ResourceEntry gems(int least, int most) {
    return {Resources::kGems, Random::between(least, most)};
}

// Amounts of coins and food depend on the food in the battle's reward; without food, on the player's level.
struct Measure {
    int playerLevel, food;

    ResourceEntry draw(int resourceId, int timesFood) const {
        constexpr int kLeastPerLevel = 10, kMostPerLevel = 20;
        return {resourceId,
                food > 0 ? Numbers::product(food, timesFood)
                         : Numbers::product(Random::between(kLeastPerLevel, kMostPerLevel), playerLevel)};
    }
};

ResourceEntry smallPrize(const Measure& measure) {
    const int percent = Random::between(1, 100);
    if (percent <= 25)
        return measure.draw(Resources::kCoins, 5);
    return percent <= 75 ? measure.draw(Resources::kFood, 1) : gems(1, 3);
}

ResourceEntry middlePrize(const Measure& measure) {
    return Random::between(1, 100) <= 50 ? measure.draw(Resources::kFood, 2) : gems(3, 5);
}

} // namespace

std::string BattleRewards::ofFirstCampaign(const std::string& battleReward) {
    auto entries = readResourceList(battleReward);
    std::erase_if(entries, [](const ResourceEntry& entry) {
        return entry.id != Resources::kCoins && entry.id != Resources::kGems;
    });
    return listOf(entries);
}

std::string BattleRewards::changeRewardFoodToCoin(const std::string& battleReward) {
    auto entries = readResourceList(battleReward);
    for (ResourceEntry& entry : entries)
        if (entry.id == Resources::kFood)
            entry.id = Resources::kCoins;
    return listOf(entries);
}

BattleRewards::ChestContents BattleRewards::drawChests(int playerLevel, const std::string& rewards) {
    const Measure measure{playerLevel, Resources::getAmountResource(rewards, Resources::kFood)};
    std::vector prizes{smallPrize(measure), middlePrize(measure)};
    prizes.push_back(prizes.back().id == Resources::kGems ? gems(10, 13) : gems(12, 15));
    Random::shuffle(prizes);
    return {prizes[0], prizes[1], prizes[2]};
}

BattleRewards::ChestContents BattleRewards::dealChests(ChestContents contents, int opened) {
    std::rotate(contents.begin(), contents.begin() + 1, contents.begin() + 1 + opened);
    return contents;
}
