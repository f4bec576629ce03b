#include "features/goals/GoalListRules.h"

#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "data/Goal.h"
#include "data/Lists.h"
#include "data/ProductData.h"
#include "data/records/DBMyProduct.h"
#include "ui/Objects.h"

namespace GoalListRules {

namespace {

constexpr std::size_t kMostRows = 25;

constexpr int kGuidedAsTheyAre[] = {
    Goal::ShaftUnlocked, Goal::ShaftLevelUp, Goal::SurfaceLevelUp, Goal::BattleStarted,
    Goal::BattleWon,     Goal::BattleFought, Goal::PlayerLevel,    Goal::FarmBuilt,
    Goal::DecorPlaced,   Goal::HabitatBuilt, Goal::EggBought,      Goal::MarketVisited,
};

// The first of these creatures that can still grow is the one to feed.
constexpr int kFedFirst[] = {2802, 2828, 2887, 2807, 2406, 2844, 2376, 2824, 2375, 2803, 2821, 2808};

const ProductData::List& placed() {
    return ProductData::allActiveProductData();
}

const ProductData::List& unplaced() {
    return GameApplication::sharedApplication()->inventoryProductList;
}

bool holds(const ProductData::List& creatures, const std::string& productId) {
    return !!firstWhere(creatures, [id = Numbers::toInt(productId)](const ProductData& creature) {
        return creature.myProduct->productId == id;
    });
}

Go first(const GoalData& goal, int type, const std::string& key, Go::Kind kind = Go::Close) {
    return {kind, GoalData::createSubstitute(goal, type, key)};
}

Go feedOne(const GoalData::Pointer& goal) {
    const auto key = goal->keyParts(1);
    if (key.empty())
        return {};
    if (holds(placed(), key[0]))
        return {Go::Close, goal};
    return first(*goal, holds(unplaced(), key[0]) ? Goal::EggHatched : Goal::EggBought, key[0]);
}

Go feedSeveral(const GoalData& goal) {
    const auto key = goal.keyParts(2);
    if (key.empty())
        return {};
    const auto canGrow = allWhere(placed(), [level = Numbers::toInt(key[1])](const ProductData& creature) {
        return Objects::productLevel(*creature.myProduct) < level;
    });
    const auto feed = [&](int id) {
        return first(goal, Goal::CreatureFed, std::to_string(id) + "," + key[1]);
    };
    for (const int id : kFedFirst)
        if (holds(canGrow, std::to_string(id)))
            return feed(id);
    if (!canGrow.empty())
        return feed(canGrow.front()->myProduct->productId);
    if (unplaced().empty())
        return {};
    return first(goal, Goal::EggHatched, std::to_string(unplaced().front()->myProduct->productId));
}

Go breed(const GoalData::Pointer& goal) {
    const auto key = goal->keyParts(2);
    if (key.empty())
        return {Go::Stay};
    for (const std::string& id : {key[0], key[1]})
        if (DBMyProduct::totalProductNumber(Numbers::toInt(id)) < 1)
            return first(*goal, Goal::EggBought, id, Go::AskToBuy);
    for (const std::string& id : {key[0], key[1]})
        if (!holds(placed(), id))
            return first(*goal, Goal::EggHatched, id, Go::AskToHatch);
    return {Go::Close, goal};
}

} // namespace

GoalData::List shownGoals(const GoalData::List& active, int playerLevel) {
    GoalData::List shown;
    for (const auto& goal : active) {
        const DBGoalInfo& info = *goal->goalInfo;
        if (!shown.empty() && playerLevel < info.goalLevel)
            continue;
        const int row = placeWhere(
            shown, [&](const GoalData& other) { return other.goalInfo->goalType == info.goalType; });
        if (row < 0)
            shown.push_back(goal);
        else if (info.goalLevel < shown[row]->goalInfo->goalLevel)
            shown[row] = goal;
        if (shown.size() == kMostRows)
            break;
    }
    return shown;
}

Go choose(const GoalData::Pointer& goal) {
    const DBGoalInfo& info = *goal->goalInfo;
    const Go itself{Go::Close, goal};
    switch (info.goalType) {
    case Goal::VideoWatched:
        return {Go::WatchVideo};
    case Goal::FoodGrown:
    case Goal::FoodHarvested:
        return GameApplication::sharedApplication()->farmList.empty()
                   ? first(*goal, Goal::FarmBuilt, info.goalKey)
                   : itself;
    case Goal::EggHatched:
    case Goal::CreaturePlaced:
        return holds(unplaced(), info.goalKey) ? itself : first(*goal, Goal::EggBought, info.goalKey);
    case Goal::CreatureFed:
        return feedOne(goal);
    case Goal::CreaturesAtLevel:
        return feedSeveral(*goal);
    case Goal::CreaturePair:
    case Goal::PairBred:
        return breed(goal);
    default:
        return std::ranges::count(kGuidedAsTheyAre, info.goalType) > 0 ? itself : Go{};
    }
}

} // namespace GoalListRules
