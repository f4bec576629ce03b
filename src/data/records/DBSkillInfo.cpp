#include "data/records/DBSkillInfo.h"

#include "core/Numbers.h"
#include "data/records/DBFighterInfo.h"
#include "data/records/DBMyFighter.h"
#include "engine/system/Log.h"

#include <algorithm>

namespace {

constexpr int kEveryonesSkill = 8001; // stands in for a skill that the content does not have

struct SkillLevel {
    int id, level;
};

std::vector<std::string> entriesOf(const std::string& skills) {
    return GameApplication::componentsSeparatedByString(skills, ",");
}

std::vector<SkillLevel> readSkillLevels(const std::string& skills) {
    std::vector<SkillLevel> result;
    for (const std::string& entry : entriesOf(skills)) {
        const auto parts = GameApplication::componentsSeparatedByString(entry, "-");
        if (parts.size() == 2)
            result.push_back({Numbers::toInt(parts[0]), Numbers::toInt(parts[1])});
    }
    return result;
}

std::string firstUnlocked(const DBSkillInfo::List& skills, int substitute) {
    std::string result;
    for (const auto& skill : skills) {
        const std::string id = std::to_string(skill->skillId != 0 ? skill->skillId : substitute);
        result += result.empty() ? id + "-1" : "," + id + "-0";
    }
    return result;
}

} // namespace

const Table<DBSkillInfo>& DBSkillInfo::table() {
    using Row = DBSkillInfo;
    static const Table<Row> table(&GameApplication::contentDatabase, "skills",
                                  {{"skillid", &Row::skillId},
                                   {"skill_name", &Row::skillName, ""},
                                   {"type", &Row::type},
                                   {"unlock_level", &Row::unlockLevel},
                                   {"prices", &Row::prices, ""},
                                   {"attacks", &Row::attacks, ""},
                                   {"c1", &Row::c1, ""},
                                   {"c2", &Row::c2, ""},
                                   {"c3", &Row::c3, ""},
                                   {"c4", &Row::c4, ""},
                                   {"c5", &Row::c5, ""},
                                   {"c6", &Row::c6, ""},
                                   {"c7", &Row::c7, ""},
                                   {"c8", &Row::c8, ""},
                                   {"c9", &Row::c9, ""}});
    return table;
}

int DBSkillInfo::insertIntoDatabase() const {
    return DBSkillInfo(*this).Record::insertIntoDatabase(Database::of(&GameApplication::saveDatabase));
}

bool DBSkillInfo::updateDatabase(int key) const {
    DBSkillInfo row = *this;
    row.skillId = key;
    return row.Record::updateDatabase(Database::of(&GameApplication::saveDatabase));
}

DBSkillInfo::List DBSkillInfo::skillsForProduct(int productId) {
    List result;
    for (const std::string& entry : entriesOf(DBFighterInfo::create(productId)->skills))
        if (const auto id = Numbers::readInt(entry))
            result.push_back(create(*id));
        else
            Log::once("Skill \"" + entry + "\" in fighter_info " + std::to_string(productId) +
                      " is no number");
    return result;
}

DBSkillInfo::List DBSkillInfo::unlockedSkillsOfFighter(int myFighterId) {
    List result;
    for (const SkillLevel& entry : readSkillLevels(DBMyFighter::create(myFighterId)->skills)) {
        result.push_back(create(entry.id));
        result.back()->unlockLevel = entry.level;
    }
    return result;
}

int DBSkillInfo::skillLevelOfProduct(int myFighterId, int skillId) {
    for (const SkillLevel& entry : readSkillLevels(DBMyFighter::create(myFighterId)->skills))
        if (entry.id == skillId)
            return entry.level;
    return 0;
}

std::string DBSkillInfo::skillsForNewFighter(int productId) {
    return firstUnlocked(skillsForProduct(productId), 0);
}

void DBSkillInfo::mendSkills(DBMyFighter& fighter, const DBFighterInfo& info) {
    constexpr int kSkills = 3;
    // Missing content may come back later, so the fighter keeps his skills.
    if (info.productId == 0 || all().empty())
        return;
    const auto skills = readSkillLevels(fighter.skills);
    if (info.skills != "0" && skills.size() == kSkills && entriesOf(fighter.skills).size() == kSkills &&
        std::none_of(skills.begin(), skills.end(), [](const SkillLevel& skill) { return skill.id == 0; }))
        return;
    fighter.skills = firstUnlocked(skillsForProduct(info.productId), kEveryonesSkill);
    fighter.updateDatabase();
}
