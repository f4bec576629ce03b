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
        double factor; // of the two elements
    };
    // What the fighter of `side` deals: 10 at least, times the multiplier unless the hit is plain.
    Hit hit(int side, bool isPlainHit = true, float multiplier = 1) const;
    // The hit's damage alone. All skills hit alike; a battle that tells them apart gives a multiplier.
    int hpMinusForFight(int side, int /*skillId*/) const { return hit(side).damage; }
    int hpMinusForFight(int side, int /*skillId*/, bool isPlainHit, float multiplier) const {
        return hit(side, isPlainHit, multiplier).damage;
    }
};
