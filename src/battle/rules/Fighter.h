#pragma once

#include <memory>
#include <vector>

class DBSkillInfo;
class FighterAttributes;
class ProductData;

// A creature while it fights: its health, the charge of its skill, and what its blows do. It lives as long as
// its battle and writes nothing; `FighterObjects` shows it.
class Fighter {
public:
    using Pointer = std::shared_ptr<Fighter>;
    using Team = std::vector<Pointer>;

    static constexpr int kFullEnergy = 100;
    static constexpr int kFallbackSkill = 8001;

    // What a blow has done.
    struct Wound {
        Fighter* target;
        int amount;    // never more than the target's health before the blow
        double factor; // of the attacker's element against the target's; above 1 for a strong blow
    };

    Fighter(std::shared_ptr<ProductData> creature, bool owned);
    static Team team(const std::vector<std::shared_ptr<ProductData>>& creatures, bool owned);

    // Players see all health ten times as large as it is counted.
    static long long shown(int amount) { return amount * 10LL; }

    bool isAlive() const { return health > 0; }
    // For bars: whoever lives shows at least a tenth.
    int healthPercentage() const;
    bool isSkillCharged() const { return skillEnergy >= kFullEnergy; }

    Wound strike(Fighter& target, float multiplier = 1) const;
    // Returns the strength of the heal, even if less health was missing.
    int heal();
    // Called after a turn in which this fighter struck or was struck. An attacker uses up a charged skill.
    void updateSkill(bool attacker);

    // The creature's skills that the content knows, locked ones too.
    std::vector<std::shared_ptr<DBSkillInfo>> loadSKillInfo() const;

    const std::shared_ptr<ProductData> product;
    const bool owned;
    const std::shared_ptr<const FighterAttributes> attributes;
    const int level;
    const int startingHealth;
    int health;
    int skillEnergy = kFullEnergy / 2;
    int index = 0; // in its team
};
