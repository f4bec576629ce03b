#pragma once

#include "battle/rules/Fighter.h"

#include <optional>

// The battle of the first campaign without its looks: who acts next, on whom, and with what effect. A turn is
// chosen first and resolved later, when its blow has been seen to land.
//
//     while (const auto turn = rules.nextTurn())
//         TurnRules::resolve(*turn);
class TurnRules {
public:
    struct Turn {
        Fighter* attacker;
        bool isSkill = false;
        float multiplier = 1;
        std::vector<Fighter*> targets;
        std::vector<Fighter*> healed; // the attacker first
    };
    struct Heal {
        Fighter* fighter;
        int amount;
    };
    struct Outcome {
        std::vector<Fighter::Wound> wounds;
        std::vector<Heal> heals;
    };

    TurnRules(Fighter::Team own, Fighter::Team opponents);

    // From the fifth battle on, opponents who come alone or in a pair are bosses.
    static bool isBossBattle(int battleId, std::size_t opponentCount);

    // None once a side has nobody left.
    std::optional<Turn> nextTurn();
    static Outcome resolve(const Turn& turn);
    bool isWon() const;

    const Fighter::Team own, opponents;

private:
    std::vector<Fighter*> order; // the fastest first
    std::size_t next = 0;
};
