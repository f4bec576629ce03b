#pragma once

#include "data/records/Record.h"

class DBFighterInfo;
class DBMyFighter;

// A battle skill. The content names the skills of each kind of creature, and a fighter's row in the save has
// the level of each of his skills.
class DBSkillInfo : public Record<DBSkillInfo>, public SpareTexts {
public:
    int skillId = 0; // 0 for an unknown skill
    std::string skillName;
    int type = 0;
    int unlockLevel = 0; // in records of `unlockedSkillsOfFighter`, the fighter's level of the skill
    std::string prices;
    std::string attacks;
    // c1 "1": the effect is mirrored. c2 "0,10": the effect stands above its target, by 10 % of the way to
    // the window's top.

    static const Table<DBSkillInfo>& table();

    // These two functions write to a table "skills" in the save, never to the content. The game's own saves
    // have no such table, so both calls fail there. The first returns the new key, or 0 when it fails.
    int insertIntoDatabase() const;
    bool updateDatabase(int key) const;

    // The skills of a kind of creature, one record for each.
    static List skillsForProduct(int productId);
    // The skills in the fighter's row, locked ones too.
    static List unlockedSkillsOfFighter(int myFighterId);
    // 0 for a skill that is locked or that the fighter does not have.
    static int skillLevelOfProduct(int myFighterId, int skillId);

    // What a new fighter's row says of its skills: the first one unlocked, the others not.
    static std::string skillsForNewFighter(int productId);
    // If the fighter's row does not name three skills, sets them anew and writes the row.
    static void mendSkills(DBMyFighter& fighter, const DBFighterInfo& info);
};
