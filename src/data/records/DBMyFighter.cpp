#include "data/records/DBMyFighter.h"

#include "core/Numbers.h"
#include "core/TagManager.h"
#include "data/records/DBFighterInfo.h"

namespace {

struct TeamEntry {
    std::string text;
    int teamType, isMember, order;
};

// Entries without exactly three fields belong to no team.
std::vector<TeamEntry> readTeams(const std::string& teamInfo) {
    std::vector<TeamEntry> result;
    for (const std::string& text : GameApplication::componentsSeparatedByString(teamInfo, ";")) {
        const auto fields = GameApplication::componentsSeparatedByString(text, ",");
        if (fields.size() == 3)
            result.push_back(
                {text, Numbers::toInt(fields[0]), Numbers::toInt(fields[1]), Numbers::toInt(fields[2])});
    }
    return result;
}

} // namespace

const Table<DBMyFighter>& DBMyFighter::table() {
    using Row = DBMyFighter;
    static const Table<Row> table(&GameApplication::saveDatabase, "my_fighter",
                                  {{"my_fighterid", &Row::myFighterId},
                                   {"my_productid", &Row::myProductId},
                                   {"productid", &Row::productId},
                                   {"battleid", &Row::battleId},
                                   {"fighter_name", &Row::fighterName},
                                   {"fighter_level", &Row::fighterLevel},
                                   {"power", &Row::power},
                                   {"attack", &Row::attack},
                                   {"defence", &Row::defence},
                                   {"health", &Row::health},
                                   {"speed", &Row::speed},
                                   {"skills", &Row::skills},
                                   {"energy", &Row::energy},
                                   {"ownership", &Row::ownership},
                                   {"team_info", &Row::teamInfo},
                                   {"winloose_count", &Row::winlooseCount},
                                   {"equipment", &Row::equipment},
                                   {"locked", &Row::locked},
                                   Row::spares(1, 9)});
    return table;
}

bool DBMyFighter::deleteOpponentDatabase() {
    return Query(home(), "DELETE FROM my_fighter WHERE ownership=?").bind(kOpponent).run();
}

DBMyFighter::List DBMyFighter::teamMember(int ownership) {
    return list("WHERE ownership=? ORDER BY team_info DESC, fighter_level DESC", ownership);
}

void DBMyFighter::addFighterInTeam(int teamType, int order) {
    setTeamEntry(teamType, std::to_string(teamType) + ",1," + std::to_string(order));
}

void DBMyFighter::removeFighterFromTeam(int teamType) {
    setTeamEntry(teamType, std::to_string(teamType) + ",0,-1");
}

void DBMyFighter::setTeamEntry(int teamType, const std::string& entry) {
    std::string result;
    const auto add = [&](const std::string& text) { result += (result.empty() ? "" : ";") + text; };
    bool isFound = false;
    for (const TeamEntry& team : readTeams(teamInfo)) {
        isFound = isFound || team.teamType == teamType;
        add(team.teamType == teamType ? entry : team.text);
    }
    if (!isFound)
        add(entry);
    teamInfo = result;
    updateDatabase();
}

int DBMyFighter::getFighterOrder(int teamType) const {
    for (const TeamEntry& team : readTeams(teamInfo))
        if (team.teamType == teamType && team.isMember == 1)
            return team.order;
    return -1;
}

int DBMyFighter::getElementalValue(int level, const DBFighterInfo& info) {
    return Numbers::cut(TagManager::levelFactorForLevel(level) * static_cast<float>(info.elemental));
}
