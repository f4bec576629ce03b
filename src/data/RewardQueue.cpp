#include "data/RewardQueue.h"

#include "engine/Settings.h"

void RewardQueue::addRewardInGacha(int type, int amount) {
    const std::string queue = Settings::getText(kSettingsKey);
    const std::string entry = std::to_string(type) + "," + std::to_string(amount);
    Settings::setText(kSettingsKey, queue.empty() ? entry : queue + ";" + entry);
    Settings::flush();
}
