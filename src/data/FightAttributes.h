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

    struct Hit {
        int damage;
        double factor; // of the attacker's element against the defender's
    };
    // What the fighter of `side` deals. `multiplier` has no effect on a plain hit.
    Hit hit(int side, bool isPlainHit = true, float multiplier = 1) const;
    // Only the damage of `hit`. It doesn't depend on the skill.
    int hpMinusForFight(int side, int /*skillId*/) const { return hit(side).damage; }
    int hpMinusForFight(int side, int /*skillId*/, bool isPlainHit, float multiplier) const {
        return hit(side, isPlainHit, multiplier).damage;
    }
};
