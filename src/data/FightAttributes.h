#pragma once

#include <memory>

class FighterAttributes;

// One of the player's fighters and an opponent, and what a hit between them takes from the hit points.
class FightAttributes {
public:
    static constexpr int kOwnSide = 1, kOpponentSide = 2;

    std::shared_ptr<const FighterAttributes> own, opponent;

    static std::shared_ptr<FightAttributes> create(std::shared_ptr<const FighterAttributes> own,
                                                   std::shared_ptr<const FighterAttributes> opponent);

    // The damage that the fighter of `side` deals, 10 at least. All skills hit alike; a battle that tells
    // them apart gives a multiplier, which a plain hit ignores.
    int hpMinusForFight(int side, int skillId) const;
    int hpMinusForFight(int side, int skillId, bool isPlainHit, float multiplier) const;
};
