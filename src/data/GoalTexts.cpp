// How the texts of goals are filled in.

#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "data/Goal.h"
#include "data/records/DBDecorInfo.h"
#include "data/records/DBFarmInfo.h"
#include "data/records/DBProductInfo.h"
#include "data/records/DBProductsLandInfo.h"

#include <algorithm>

namespace {

// What takes the place of "%@". With `NoText` the whole text is empty.
enum class Fill {
    Nothing,
    NoText,
    Key,
    Shaft,
    ShaftAndTarget,   // the target takes the place of "%d"
    StorageAndTarget, // the target takes the place of "%d"
    Creature,
    FirstCreature,
    Decor,
    Habitat,
    // For texts with exactly two "%@".
    TwoCreatures,
    FarmAndTarget,
    KeyParts,
};

Fill fillOf(int type) {
    static const std::pair<Fill, std::vector<int>> kTypes[] = {
        {Fill::Key, {Goal::BattleWon}},
        {Fill::Shaft,
         {Goal::ShaftUnlocked, Goal::CreatureBought, Goal::BuilderCollected, Goal::BuilderDelivered}},
        {Fill::ShaftAndTarget, {Goal::ShaftLevelUp}},
        {Fill::StorageAndTarget, {Goal::SurfaceLevelUp}},
        {Fill::Creature,
         {Goal::EggBought, Goal::EggHatched, Goal::CreaturePlaced, 1, 3, 32, 41, 43, 1018, 1020}},
        {Fill::FirstCreature, {Goal::CreatureFed, 52}},
        {Fill::Decor, {Goal::DecorPlaced, 2}},
        {Fill::Habitat, {Goal::HabitatBuilt, Goal::HabitatRaised, 1009}},
        {Fill::TwoCreatures, {Goal::CreaturePair, Goal::PairBred, 1013}},
        {Fill::FarmAndTarget, {Goal::FoodHarvested}},
        {Fill::KeyParts, {Goal::CreaturesAtLevel}},
        {Fill::NoText, {Goal::MarketVisited, 50}},
    };
    for (const auto& [fill, types] : kTypes)
        if (std::ranges::count(types, type) > 0)
            return fill;
    return Fill::Nothing;
}

template <class Info> std::string nameOf(const std::string& id) {
    return Info::create(Numbers::toInt(id))->name;
}

std::string filledWithPair(const GoalData& goal, Fill fill, const std::string& text) {
    const auto key = goal.keyParts(2);
    const auto around = GameApplication::componentsSeparatedByWord(text, "%@");
    if (around.size() != 3 || key.empty() || (key.size() > 2 && fill != Fill::TwoCreatures))
        return text;
    const auto with = [&](const std::string& first, const std::string& second) {
        return around[0] + first + around[1] + second + around[2];
    };
    if (fill == Fill::TwoCreatures)
        return with(nameOf<DBProductInfo>(key[0]), nameOf<DBProductInfo>(key[1]));
    if (fill == Fill::FarmAndTarget)
        return with(nameOf<DBFarmInfo>(key[1]), std::to_string(goal.goalInfo->goalTarget));
    return with(key[0], key[1]);
}

std::string filled(const GoalData& goal, const std::string& text) {
    const DBGoalInfo& info = *goal.goalInfo;
    const auto with = [&](const std::string& word) { return GameApplication::replaceAll(text, "%@", word); };
    const auto withTarget = [&](const std::string& word) {
        return GameApplication::replaceAll(with(word), "%d", std::to_string(info.goalTarget));
    };
    switch (const Fill fill = fillOf(info.goalType)) {
    case Fill::Nothing:
        return text;
    case Fill::NoText:
        return {};
    case Fill::Key:
        return with(info.goalKey);
    case Fill::Shaft:
        return with("Mine");
    case Fill::ShaftAndTarget:
        return withTarget("Mine");
    case Fill::StorageAndTarget:
        return withTarget("Storage");
    case Fill::Creature:
        return with(nameOf<DBProductInfo>(info.goalKey));
    case Fill::FirstCreature: {
        const auto key = goal.keyParts(1);
        return key.empty() ? text : with(nameOf<DBProductInfo>(key[0]));
    }
    case Fill::Decor:
        return with(nameOf<DBDecorInfo>(info.goalKey));
    case Fill::Habitat:
        return with(GameApplication::replaceAll(nameOf<DBProductsLandInfo>(info.goalKey), " Habitat", ""));
    default:
        return filledWithPair(goal, fill, text);
    }
}

} // namespace

std::string Goal::getStringForGoal(const GoalData& goal, const std::string& text) {
    const GameApplication& app = *GameApplication::sharedApplication();
    std::string result = filled(goal, text);
    for (const char* word : {"derudi", "Derudi"})
        result = GameApplication::replaceAll(result, word, app.creatureNoun);
    for (const char* word : {"mine", "Mine"})
        result = GameApplication::replaceAll(result, word, app.habitatNoun);
    return result;
}
