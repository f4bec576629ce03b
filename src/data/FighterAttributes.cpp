#include "data/FighterAttributes.h"

#include "core/Numbers.h"
#include "data/ProductData.h"
#include "data/records/DBFighterEvolve.h"
#include "data/records/DBFighterInfo.h"
#include "data/records/DBFighterUpdate.h"
#include "data/records/DBMyFighter.h"
#include "data/records/DBProductInfo.h"

#include <algorithm>

namespace {

constexpr int kTiers = 6;

template <class Row> void take(FighterAttributes& stats, const Row& row) {
    stats.power = row.power;
    stats.attack = row.attack;
    stats.defence = row.defence;
    stats.hitPoints = Numbers::sum(row.defence, row.health);
    stats.speed = row.speed;
}

template <class Row> void add(FighterAttributes& stats, const Row& row, std::int64_t times) {
    stats.power = Numbers::sum(stats.power, times * row.power);
    stats.attack = Numbers::sum(stats.attack, times * row.attack);
    stats.defence = Numbers::sum(stats.defence, times * row.defence);
    stats.hitPoints = Numbers::sum(stats.hitPoints, times * row.health);
    stats.speed = Numbers::sum(stats.speed, times * row.speed);
}

} // namespace

FighterAttributes::Pointer FighterAttributes::create(std::shared_ptr<const ProductData> creature) {
    auto stats = std::make_shared<FighterAttributes>();
    if (creature)
        take(*stats, *creature->myFighter);
    stats->product = std::move(creature);
    return stats;
}

FighterAttributes::Pointer FighterAttributes::create(const DBProductInfo* productInfo,
                                                     const DBFighterInfo* fighterInfo, int level) {
    auto stats = std::make_shared<FighterAttributes>();
    if (!productInfo || !fighterInfo)
        return stats;
    take(*stats, *fighterInfo);
    const int levelUps = std::max(level, 1) - 1;
    int reached = 0;
    for (int tier = 0; tier < kTiers && reached < levelUps; ++tier) {
        const auto evolve = DBFighterEvolve::create(tier, productInfo->rarity);
        if (!evolve)
            continue;
        const int end = std::clamp(evolve->levelCapacity, reached, levelUps);
        if (const auto update = DBFighterUpdate::create(tier, productInfo->rarity))
            add(*stats, *update, end - reached);
        reached = end;
        // The bonus is for passing the tier's end, not for standing on it.
        if (reached < levelUps)
            add(*stats, *evolve, 1);
    }
    return stats;
}
