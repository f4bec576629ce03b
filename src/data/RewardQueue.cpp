#include "data/RewardQueue.h"

#include "core/GameApplication.h"
#include "data/records/DBProductInfo.h"
#include "engine/system/Log.h"
#include "engine/system/Settings.h"

#include <algorithm>

namespace RewardQueue {

namespace {

constexpr char kFromJigsawKey[] = "isCollectedProductFromJigsaw";

std::string claimKey(int productId) {
    return "Jigsaw_Claim_" + std::to_string(productId);
}

void finish(Flush flush) {
    if (flush == Flush::Now)
        Settings::flush();
}

std::vector<ResourceEntry> pairs() {
    return readResourceList(Settings::getText(kSettingsKey));
}

std::string appended(const std::string& queue, int type, int amount) {
    return queue + (queue.empty() ? "" : ";") + std::to_string(type) + "," + std::to_string(amount);
}

void store(const std::vector<ResourceEntry>& entries, Flush flush) {
    std::string queue;
    for (const ResourceEntry& entry : entries)
        queue = appended(queue, entry.id, entry.amount);
    Settings::setText(kSettingsKey, queue);
    finish(flush);
}

bool canBeRevealed(const ResourceEntry& entry) {
    return entry.id != kCreature || DBProductInfo::create(entry.amount)->productId != 0;
}

} // namespace

void addRewardInGacha(int type, int amount, Flush flush) {
    Settings::setText(kSettingsKey, appended(Settings::getText(kSettingsKey), type, amount));
    finish(flush);
}

void removeRewardFromGacha(int type, int amount, Flush flush) {
    std::vector<ResourceEntry> entries = pairs();
    const auto found = std::ranges::find_if(
        entries, [=](const ResourceEntry& entry) { return entry.id == type && entry.amount == amount; });
    if (found != entries.end())
        entries.erase(found);
    store(entries, flush);
}

bool isEmpty() {
    return Settings::getText(kSettingsKey).empty();
}

bool holdsCreature(int productId) {
    return std::ranges::any_of(pairs(), [=](const ResourceEntry& entry) {
        return entry.id == kCreature && entry.amount == productId;
    });
}

std::vector<ResourceEntry> rewards() {
    std::vector<ResourceEntry> result;
    for (const std::string& text :
         GameApplication::componentsSeparatedByString(Settings::getText(kSettingsKey), ";")) {
        const std::vector<ResourceEntry> pair = readResourceList(text);
        if (!pair.empty() && canBeRevealed(pair.front()))
            result.push_back(pair.front());
        else
            Log::once(std::string(kSettingsKey) + ": \"" + text + "\" is no reward");
    }
    return result;
}

void dropDamagedEntries() {
    store(rewards(), Flush::Now);
}

void setCollectProductFromJigsaw(bool isQueued, Flush flush) {
    Settings::setBool(kFromJigsawKey, isQueued);
    finish(flush);
}

bool isCollectProductFromJigsaw() {
    return Settings::getBool(kFromJigsawKey);
}

void setJigsawCollectedProductActiveId(int productId, int myProductId, Flush flush) {
    Settings::setInt(claimKey(productId), myProductId);
    finish(flush);
}

int getJigsawCollectedProductActiveId(int productId) {
    return Settings::getInt(claimKey(productId), kNoCreature);
}

} // namespace RewardQueue
