/*
 * Plays one battle again and again by the rules and counts the victories of a given team. The
 * constructor selects the battle and loads its opponents, and wins() then sends the fights through
 * TurnRules or, in a war, through WaveRules. Fighter teams are built anew for each fight, from the
 * same two lists.
 */
#pragma once

#include "battle/rules/TurnRules.h"
#include "battle/rules/WaveRules.h"
#include "core/GameApplication.h"
#include "data/MapData.h"
#include "data/ProductData.h"

#include <climits>

// Whole battles by the rules alone, to see who wins. A team is any list of the player's creatures.
class Simulation {
public:
    explicit Simulation(int battleId) {
        const auto map = MapData::create(DBBattleInfo::getBallteFromBattleId(battleId)->mapId, battleId);
        GameApplication::sharedApplication()->battleId = battleId;
        MapData::loadOpponentFighter(*map);
        opponents = ProductData::getOpponentFighterList();
        isWar = map->mapInfo->campaign == MapData::kSecondCampaign;
    }

    int wins(const ProductData::List& team, int battles) {
        int won = 0;
        while (battles-- > 0)
            won += isWar ? fightWaves(team) : fightTurns(team);
        return won;
    }

    ProductData::List opponents;
    bool isWar = false;
    int powersPerRound = 0; // in a war only
    // The longest fight over the calls of wins() so far; wars leave it as it is.
    int mostTurns = 0;

private:
    bool fightTurns(const ProductData::List& team) {
        TurnRules rules(Fighter::team(team, true), Fighter::team(opponents, false));
        int turns = 0;
        for (; const auto turn = rules.nextTurn(); ++turns)
            TurnRules::resolve(*turn);
        mostTurns = std::max(mostTurns, turns);
        return rules.isWon();
    }

    // All strikes are equally long, so blows fall in rounds, the player's first.
    bool fightWaves(const ProductData::List& team) {
        WaveRules rules(Fighter::team(team, true), Fighter::team(opponents, false));
        // `most` is a copy, so each call has its own budget, and a fighter without a target uses
        // none of it.
        const auto strike = [&](const Fighter::Team& fighters, int most) {
            for (const auto& fighter : fighters)
                if (Fighter* const target = rules.drawTarget(*fighter); target && most-- > 0)
                    fighter->strike(*target);
        };
        while (!rules.isTeamBeaten()) {
            strike(rules.own, powersPerRound);
            strike(rules.own, INT_MAX);
            strike(rules.opponentsOfWave(rules.wave), INT_MAX);
            // Checked before the team is, so a round that beats both sides in the last wave counts
            // as won.
            if (rules.isWaveBeaten() && !rules.startNextWave())
                return true;
        }
        return false;
    }
};
