#include "upgrades/MarketRules.h"

#include "engine/system/Log.h"
#include "engine/system/Settings.h"

#include <algorithm>

namespace {

// "2005,1;2011,3;": creatures with the videos seen for them.
constexpr char kVideosKey[] = "allMarketAdsInfo";

constexpr int kMostStarsAtOneVideoEach = 2;

} // namespace

int MarketRules::Offer::videosNeeded() const {
    const int stars = std::max(creature->star, 1);
    return stars <= kMostStarsAtOneVideoEach ? stars : Numbers::product(stars, 2);
}

int MarketRules::Offer::videosSeen() const {
    int seen = 0;
    for (const ResourceEntry& entry : readResourceList(Settings::getText(kVideosKey)))
        if (entry.id == creature->productId)
            seen = entry.amount;
    return std::clamp(seen, 0, videosNeeded() - 1);
}

ResourceEntry MarketRules::Offer::priceAfterVideos() const {
    const std::int64_t needed = videosNeeded();
    return {price.id, static_cast<int>(price.amount * (needed - videosSeen()) / needed)};
}

void MarketRules::Offer::setVideosSeen(int count) const {
    std::vector<ResourceEntry> entries = readResourceList(Settings::getText(kVideosKey));
    if (std::ranges::find(entries, creature->productId, &ResourceEntry::id) == entries.end())
        entries.push_back({creature->productId});
    std::string text;
    for (const ResourceEntry& entry : entries)
        if (const int seen = entry.id == creature->productId ? count : entry.amount; seen > 0)
            text += std::to_string(entry.id) + "," + std::to_string(seen) + ";";
    Settings::setText(kVideosKey, text);
    Settings::flush();
}

std::vector<MarketRules::Offer> MarketRules::offers(const DBProductInfo::List& creatures, int playerLevel) {
    std::vector<Offer> result;
    for (const auto& creature : creatures) {
        const std::vector<ResourceEntry> price = readResourceList(creature->price);
        if (price.size() != 1 || price.front().id <= 0 || price.front().amount <= 0) {
            Log::once("product_info " + std::to_string(creature->productId) + ": no price, not for sale");
            continue;
        }
        result.insert(creature->level <= playerLevel ? result.begin() : result.end(),
                      {creature, price.front()});
    }
    return result;
}
