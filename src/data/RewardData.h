#pragma once

#include "core/Numbers.h"

#include <string>
#include <vector>

// The amounts of a resource list by kind. Of several entries of one kind the last counts.
class RewardData {
public:
    static RewardData create(const std::string& list);

    // Adds kind by kind, up to the limits of 32 bits.
    RewardData& operator+=(const RewardData& more);

    int other = 0; // coins, evolution material or anything else
    int food = 0;
    int gems = 0;
    int experience = 0;

    // Every entry, in the list's order.
    static std::vector<ResourceEntry> resourceReward(const std::string& list) {
        return readResourceList(list);
    }

    // Pays a reward, such as those of battles, daily tasks and the wheel. Coins are paid as the mine's cash,
    // and the resource id -1 stands for experience. All entries of a list are written together.
    static void pay(const std::string& list);
    static void pay(int resourceId, int amount);
};
