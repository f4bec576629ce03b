#include "data/RewardData.h"

#include "data/Resources.h"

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
