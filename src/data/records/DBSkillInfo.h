#pragma once

#include "data/records/Record.h"

class DBFighterInfo;
class DBMyFighter;

// A battle skill. A kind of creature names its skills in the content; what a single fighter has of them, and
// at which level, stands in its own row.
class DBSkillInfo : public Record<DBSkillInfo>, public SpareTexts {
public:
    int skillId = 0; // 0 for an unknown skill
    std::string skillName;
    int type = 0;
    int unlockLevel = 0; // in records of `unlockedSkillsOfFighter`, the fighter's level of the skill
    std::string prices;
    std::string attacks;
    // c1 "1": the effect is mirrored. c2 "0,10": the second number lifts the effect, in per cent of the room
    // above its target.

    static const Table<DBSkillInfo>& table();

    // Both write to the save's own table "skills", never to the content. The first returns the new key.
    int insertIntoDatabase() const;
    bool updateDatabase(int key) const;

    // The skills that a kind of creature names, one record for each.
    static List skillsForProduct(int productId);
    // The skills in the fighter's row, locked ones too.
    static List unlockedSkillsOfFighter(int myFighterId);
    // 0 for a skill that is locked or that the fighter does not have.
    static int skillLevelOfProduct(int myFighterId, int skillId);

    // What a new fighter's row says of its skills: the first one unlocked, the others not.
    static std::string skillsForNewFighter(int productId);
    // A row that does not name three skills gets them anew, and is written.
    static void mendSkills(DBMyFighter& fighter, const DBFighterInfo& info);
};
