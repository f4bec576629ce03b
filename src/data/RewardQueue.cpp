#include "data/RewardQueue.h"

#include "core/Numbers.h"
#include "engine/system/Settings.h"

#include <algorithm>

void RewardQueue::addRewardInGacha(int type, int amount) {
    const std::string queue = Settings::getText(kSettingsKey);
    const std::string entry = std::to_string(type) + "," + std::to_string(amount);
    Settings::setText(kSettingsKey, queue.empty() ? entry : queue + ";" + entry);
    Settings::flush();
}

bool RewardQueue::holdsCreature(int productId) {
    return std::ranges::any_of(readResourceList(Settings::getText(kSettingsKey)), [=](const auto& entry) {
        return entry.id == kCreature && entry.amount == productId;
    });
}
