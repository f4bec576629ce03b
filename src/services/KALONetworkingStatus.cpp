// The reports of battles, mine steps, early activity, and the player's status at the start.
#include "services/KALONetworking.h"

#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "data/IdleResources.h"
#include "data/ProductData.h"
#include "data/Resources.h"
#include "data/records/DBMyFighter.h"
#include "data/records/DBProductInfo.h"
#include "engine/system/Settings.h"
#include "engine/tree/Screen.h"
#include "services/ReportValues.h"

#include <algorithm>

using ReportQuery::sixDecimals;
using ReportValues::held;

namespace {

constexpr int kLastActivitySession = 5;

// Cash goes out as abbreviated text, while food, gems and evolution material are sent as what held
// gives.
std::string cash() {
    return ClickerCalculation::getAbbreviationForValue(
        IdleResources::sharedManager()->amountOfIdleResource(IdleResources::kCash));
}

// Size, average stars and average level: "3_2.333333_5.000000".
std::string teamStrength() {
    const auto team = ProductData::getFighterList(GameApplication::sharedApplication()->fightType);
    // The sums are floats so that the divisions below keep their fractions: stars 2, 2 and 3 give
    // 7 / 3 = 2.333333, and levels 4, 5 and 6 give 15 / 3 = 5.
    float stars = 0, levels = 0;
    for (const auto& creature : team) {
        stars += static_cast<float>(creature->productInfo->star);
        levels += static_cast<float>(creature->myFighter->fighterLevel);
    }
    // The divisor is at least 1, so an empty team gives 0 for both averages instead of a division
    // by zero; the size in front still says 0.
    const float size = std::max(1.0f, static_cast<float>(team.size()));
    return std::to_string(team.size()) + "_" + sixDecimals(stars / size) + "_" + sixDecimals(levels / size);
}

} // namespace

void KALONetworking::sendUserBattleStatus(int battleId, int attempt, int lost, int won) {
    ReportQuery::Pairs pairs = {
        {"Battle_Id", battleId},
        {"Total_Sessions", ReportValues::sessionCount()},
        {"Attempt", attempt},
        {"Loose", lost},
        {"Win", won},
        {"User_Level", ReportValues::playerLevel()},
        {"User_Coins", cash()},
        {"User_Foods", held(Resources::kFood)},
        {"User_Bucks", held(Resources::kGems)},
        {"User_Energy", 0},
        {"Domain_Id", ReportValues::domainNumber()},
        {"c1", ReportValues::appVersion()},
    };
    // The team's strength goes under c2 after a win and under c3 after a loss. A win takes
    // precedence when both counts are above 0. With both at 0 neither key is sent, and the team is
    // not looked up.
    if (won > 0 || lost > 0)
        pairs.emplace_back(won > 0 ? "c2" : "c3", teamStrength());
    pairs.emplace_back("c4", ReportValues::firstPlay());
    pairs.emplace_back("c8", countryCode);
    sendData("send_unpaid_user_battle_status", pairs);
}

// The activity's name becomes a key of the report, and its value is the time since the session
// began.
void KALONetworking::sendUserActivity(const std::string& name) {
    // Sessions up to the fifth report; from the sixth on the call returns before anything else is
    // read or sent.
    if (ReportValues::sessionCount() > kLastActivitySession)
        return;
    // The clock is read once, so that the value under the activity's name fits the two times sent
    // beside it: start 1000 and now 1060 give 61. The subtraction is done in 64 bits, where the
    // difference of two ints can't overflow.
    const int start = ReportValues::sessionStart(), now = GameApplication::getTime();
    const ReportQuery::Pairs list = {
        {"Session_Start_Time", start},
        {"Last_Played", now},
        {name, Numbers::sum(std::int64_t{now} - start, 1)}, // the first second is 1
        {"userLevel", ReportValues::playerLevel()},
        {"User_Coins", cash()},
        {"User_Foods", held(Resources::kFood)},
        {"User_Bucks", held(Resources::kGems)},
        {"User_DomainId", ReportValues::domainNumber()},
        {"currentAppVersion", ReportValues::appVersion()},
        {"AdsImpression", GameApplication::sharedApplication()->videoAdsShownCount},
        {"country", countryCode},
    };
    sendList("send_unpaid_user_session_activity", {"numberOfSessionPlayed", ReportValues::sessionCount()},
             list);
}

void KALONetworking::sendUnPaidUserCurrentStatus() {
    const auto& application = *GameApplication::sharedApplication();
    const Size window = Screen::size();
    // c9 joins width and height with a comma: a screen of 1080 by 1920 gives
    // "1080.000000,1920.000000".
    const ReportQuery::Pairs pairs = {
        {"Play_Start_Date", ReportValues::firstPlay()},
        {"Last_Played", GameApplication::getTime()},
        {"Total_Sessions", ReportValues::sessionCount()},
        {"User_Level", ReportValues::playerLevel()},
        {"User_Coins", cash()},
        {"User_Foods", held(Resources::kFood)},
        {"User_Bucks", held(Resources::kGems)},
        {"User_Energy", 0},
        {"Country", countryCode},
        {"Language", "EN"},
        {"Currency", Settings::getInt("sessionDuration")},
        {"c1", 0},
        {"c2", Settings::getText("createdfusionproducts", "0")},
        {"c3", 0},
        {"c4", 0},
        {"c5", application.deviceName},
        {"c6", application.deviceOsVersion},
        {"c7", sixDecimals(application.appVersion)},
        {"c8", held(Resources::kEvolution)},
        {"c9", sixDecimals(window.width) + "," + sixDecimals(window.height)},
        {"domain_id", ReportValues::domainNumber()},
    };
    sendData("send_unpaid_user_current_status", pairs);
}
