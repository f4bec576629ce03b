#include "services/ReportValues.h"

#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "core/SettingsKeys.h"
#include "data/Resources.h"
#include "data/records/DBUserInfo.h"
#include "engine/system/Settings.h"
#include "services/ReportQuery.h"

namespace ReportValues {

int sessionCount() {
    return Settings::getInt(SettingsKeys::kNumberOfSessionPlayed);
}

int sessionStart() {
    return Settings::getInt(SettingsKeys::kSessionStartTime);
}

int firstPlay() {
    return Settings::getInt(SettingsKeys::kFirstPlayTime);
}

int sessionSeconds() {
    return Numbers::sum(GameApplication::getTime(), -std::int64_t{sessionStart()});
}

int playerLevel() {
    const auto& player = GameApplication::sharedApplication()->userInfo;
    return player ? player->level : 0;
}

int held(int resource) {
    return Resources::sharedManager()->amountOfResource(resource);
}

int domainNumber() {
    return Settings::getInt(SettingsKeys::kUserDomainId);
}

std::string appVersion() {
    return ReportQuery::shortForm(GameApplication::sharedApplication()->appVersion);
}

} // namespace ReportValues
