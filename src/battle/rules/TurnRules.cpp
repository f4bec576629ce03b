#include "battle/rules/TurnRules.h"

#include "data/FighterAttributes.h"
#include "data/ProductData.h"
#include "data/records/DBProductInfo.h"
#include "engine/tree/Random.h"

#include <algorithm>

namespace {

using Fighters = std::vector<Fighter*>;

constexpr int kFirstBossBattle = 5;
constexpr std::size_t kMostBosses = 2;

// The first two of a team are its front row. Most blows hit this row, even if it has only one fighter left.
constexpr int kFrontRowSize = 2;
constexpr int kFrontRowWeight = 80, kBackRowWeight = 5;

Fighters living(const Fighter::Team& team, bool (*test)(const Fighter&) = nullptr) {
    Fighters found;
    for (const auto& fighter : team)
        if (fighter->isAlive() && (!test || test(*fighter)))
            found.push_back(fighter.get());
    return found;
}

bool standsInFront(const Fighter& fighter) {
    return fighter.index < kFrontRowSize;
}

// -- whom a turn aims at; the team must have a living fighter

Fighters drawOne(const Fighter::Team& team) {
    const Fighters candidates = living(team);
    const int inFront = static_cast<int>(living(team, standsInFront).size());
    const auto weightOf = [&](const Fighter* fighter) {
        return standsInFront(*fighter) ? kFrontRowWeight / inFront : kBackRowWeight;
    };
    int total = 0;
    for (const Fighter* fighter : candidates)
        total += weightOf(fighter);
    int lot = Random::below(total);
    return {
        *std::ranges::find_if(candidates, [&](const Fighter* one) { return (lot -= weightOf(one)) < 0; })};
}

Fighters backRow(const Fighter::Team& team) {
    const Fighters row = living(team, [](const Fighter& fighter) { return !standsInFront(fighter); });
    return row.empty() ? living(team) : row;
}

Fighters frontRow(const Fighter::Team& team) {
    Fighters row = living(team, standsInFront);
    if (row.empty())
        row = living(team);
    row.resize(std::min<std::size_t>(row.size(), kFrontRowSize));
    return row;
}

struct Skill {
    Fighters (*aim)(const Fighter::Team&);
    float multiplier;
    std::size_t mostHealed; // the attacker, then wounded allies
};

// By the creature's `rarity`, which counts from 1 and stands for its class.
constexpr Skill kSkills[] = {
    {drawOne, 1, 3},     // Mage
    {backRow, 0.75f, 0}, // Ranger
    {drawOne, 1.5f, 0},  // Warrior
    {frontRow, 1, 0},    // Assassin
    {drawOne, 1, 1},     // Priest
};

const Skill* chargedSkillOf(const Fighter& fighter) {
    const int place = fighter.product->productInfo->rarity - 1;
    return fighter.isSkillCharged() && place >= 0 && place < std::ssize(kSkills) ? &kSkills[place] : nullptr;
}

Fighters toBeHealed(Fighter& healer, const Fighter::Team& allies, std::size_t most) {
    Fighters chosen{&healer};
    for (Fighter* ally : living(allies))
        if (ally != &healer && ally->health < ally->startingHealth)
            chosen.push_back(ally);
    chosen.resize(std::min(chosen.size(), most));
    return chosen;
}

} // namespace

TurnRules::TurnRules(Fighter::Team ownTeam, Fighter::Team otherTeam)
    : own(std::move(ownTeam)), opponents(std::move(otherTeam)) {
    for (const Fighter::Team* team : {&own, &opponents})
        for (const auto& fighter : *team)
            order.push_back(fighter.get());
    // Of two equally fast fighters the opponent goes first, and within a team the later one.
    std::ranges::reverse(order);
    std::ranges::stable_sort(order, std::greater(),
                             [](const Fighter* one) { return one->attributes->speed; });
}

bool TurnRules::isBossBattle(int battleId, std::size_t opponentCount) {
    return battleId >= kFirstBossBattle && opponentCount <= kMostBosses;
}

std::optional<TurnRules::Turn> TurnRules::nextTurn() {
    if (living(own).empty() || living(opponents).empty())
        return {};
    Fighter* attacker = nullptr;
    while (!attacker || !attacker->isAlive())
        attacker = order[next++ % order.size()];

    const Fighter::Team& allies = attacker->owned ? own : opponents;
    const Fighter::Team& enemies = attacker->owned ? opponents : own;
    if (const Skill* skill = chargedSkillOf(*attacker))
        return Turn{attacker, true, skill->multiplier, skill->aim(enemies),
                    toBeHealed(*attacker, allies, skill->mostHealed)};
    return Turn{attacker, false, 1, drawOne(enemies), {}};
}

TurnRules::Outcome TurnRules::resolve(const Turn& turn) {
    Outcome outcome;
    for (Fighter* target : turn.targets) {
        outcome.wounds.push_back(turn.attacker->strike(*target, turn.multiplier));
        target->updateSkill(false);
    }
    for (Fighter* ally : turn.healed)
        outcome.heals.push_back({ally, ally->heal()});
    turn.attacker->updateSkill(true);
    return outcome;
}

bool TurnRules::isWon() const {
    return !living(own).empty() && living(opponents).empty();
}
