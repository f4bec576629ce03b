#include "data/records/DBScreenInfo.h"

#include "core/Numbers.h"
#include "data/Lists.h"
#include "data/records/DBUserInfo.h"

#include <algorithm>

const Table<DBScreenInfo>& DBScreenInfo::table() {
    using Row = DBScreenInfo;
    static const Table<Row> table(&GameApplication::saveDatabase, "screens",
                                  {{"screenid", &Row::screenId},
                                   {"name", &Row::name, ""},
                                   {"decorid", &Row::decorId},
                                   {"last_fed", &Row::lastFed},
                                   {"last_cleaned", &Row::lastCleaned},
                                   {"last_tapped", &Row::lastTapped},
                                   {"last_loved", &Row::lastLoved}});
    return table;
}

void DBScreenInfo::reloadScreens() {
    constexpr int kFourHours = 14400;
    auto* application = GameApplication::sharedApplication();
    application->screenList = list("ORDER BY screenid ASC LIMIT 1000");
    if (!application->screenList.empty())
        return;
    const int now = GameApplication::getTime();
    auto screen = create();
    screen->name = "Village 1";
    screen->decorId = 1;
    screen->lastFed = screen->lastCleaned = now;
    screen->lastTapped = screen->lastLoved = Numbers::sum(now, -kFourHours);
    // If the save has lost its screens, its creatures still belong to the screen in the player's row.
    const auto player = DBUserInfo::first("ORDER BY uid DESC");
    screen->screenId = std::max(player ? player->activeScreenId : 0, 1);
    screen->insertIntoDatabaseWithPk();
    application->screenList.push_back(screen);
    application->currentScreenIndex = 0;
}

DBScreenInfo::Pointer DBScreenInfo::current() {
    const auto* application = GameApplication::sharedApplication();
    return entryAt(application->screenList, application->currentScreenIndex);
}
