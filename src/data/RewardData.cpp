#include "data/RewardData.h"

#include "data/IdleResources.h"
#include "data/Resources.h"
#include "data/records/DBUserInfo.h"

RewardData RewardData::create(const std::string& list) {
    RewardData reward;
    for (const ResourceEntry& entry : resourceReward(list)) {
        int& kind = entry.id == Resources::kFood         ? reward.food
                    : entry.id == Resources::kGems       ? reward.gems
                    : entry.id == Resources::kExperience ? reward.experience
                                                         : reward.other;
        kind = entry.amount;
    }
    return reward;
}

RewardData& RewardData::operator+=(const RewardData& more) {
    for (auto kind : {&RewardData::other, &RewardData::food, &RewardData::gems, &RewardData::experience})
        this->*kind = Numbers::sum(this->*kind, more.*kind);
    return *this;
}

void RewardData::pay(const std::string& list) {
    const Transaction together;
    for (const ResourceEntry& entry : resourceReward(list))
        pay(entry.id, entry.amount);
}

void RewardData::pay(int resourceId, int amount) {
    if (resourceId == Resources::kCoins) {
        IdleResources::sharedManager()->addResource(IdleResources::kCash, std::to_string(amount), "0", true);
    } else if (resourceId == Resources::kExperience) {
        DBUserInfo& player = *GameApplication::sharedApplication()->userInfo;
        player.experience = Numbers::sum(player.experience, amount);
        player.updateDatabase();
    } else {
        Resources::sharedManager()->addResource(resourceId, amount, true);
    }
}
