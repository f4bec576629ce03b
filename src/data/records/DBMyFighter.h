#pragma once

#include "data/records/Record.h"

class DBFighterInfo;

// The battle side of a creature: its stats, skills and teams. Opponents of the battle being prepared have
// such a row too, until those of the next battle replace them. `createFor(id)` finds the row by its
// `myProductId`.
class DBMyFighter : public Record<DBMyFighter>, public SpareTexts {
public:
    static constexpr int kPlayer = 1, kOpponent = 2; // ownership

    int myFighterId = 0;
    int myProductId = 0; // 0 for an opponent
    int productId = 0;
    int battleId = 0;
    std::string fighterName;
    int fighterLevel = 0;
    int power = 0;
    int attack = 0;
    int defence = 0;
    int health = 0;
    int speed = 0;
    std::string skills; // "8001-1,8011-0,8021-0": each skill's id and level, 0 for locked; see DBSkillInfo
    int energy = 0;
    int ownership = 0;
    std::string teamInfo; // "1,1,3;2,0,-1": team type, whether the fighter is in the team, place
    int winlooseCount = 0;
    std::string equipment;
    int locked = 0;
    // c1 is the wave in which an opponent comes.

    static const Table<DBMyFighter>& table();

    static bool deleteOpponentDatabase();
    // All fighters of one side, sorted by `teamInfo` and then by level, both in descending order.
    static List teamMember(int ownership);

    // `teamType` is the campaign, 1 or 2. Both functions write the row.
    void addFighterInTeam(int teamType, int order);
    void removeFighterFromTeam(int teamType);
    // The fighter's place in the team, -1 for one who is not in it.
    int getFighterOrder(int teamType) const;

    // Elemental strength at the fighter's level, or at another one.
    int getElementalValue(const DBFighterInfo& info) const { return getElementalValue(fighterLevel, info); }
    static int getElementalValue(int level, const DBFighterInfo& info);

private:
    void setTeamEntry(int teamType, const std::string& entry);
};
