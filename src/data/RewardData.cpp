#include "data/RewardData.h"

#include "data/Resources.h"

RewardData::RewardData(const std::string& list) {
    for (const ResourceEntry& entry : resourceReward(list)) {
        int& kind = entry.id == Resources::kFood         ? food
                    : entry.id == Resources::kGems       ? gems
                    : entry.id == Resources::kExperience ? experience
                                                         : other;
        kind = entry.amount;
    }
}

RewardData& RewardData::operator+=(const RewardData& more) {
    for (auto kind : {&RewardData::other, &RewardData::food, &RewardData::gems, &RewardData::experience})
        this->*kind = Numbers::sum(this->*kind, more.*kind);
    return *this;
}
