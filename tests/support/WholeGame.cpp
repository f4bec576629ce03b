#include "support/WholeGame.h"

#include "core/SettingsKeys.h"
#include "data/Goal.h"
#include "data/records/Database.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "host/HostTable.h"
#include "host/ScriptedVideo.h"
#include "services/KALOFirebaseManager.h"
#include "services/ResourceEventsManager.h"

#include <sqlite3.h>

namespace {

void closeGoals() {
    const Transaction together;
    Goal& goals = *Goal::sharedManager();
    goals.loadAllGoals();
    for (const auto& goal : goals.allGoals) {
        goal->myGoal->goalStatus = DBMyGoal::Paid;
        goal->myGoal->updateDatabase();
    }
    Goal::unload();
}

} // namespace

WholeGame::WholeGame(const GameSetup& wanted)
    : Bench(wanted.window), setup(wanted), folderBefore(Files::writableFolder()) {
    useTitle();
    if (setup.safeArea)
        setWindow(setup.window, *setup.safeArea);
    Files::setWritableFolder(setup.folder.empty() ? ownFolder.path : setup.folder);
    Settings::reload();
    if (Settings::getInt(SettingsKeys::kUserDomainId) == 0)
        Settings::setInt(SettingsKeys::kUserDomainId, 1);
    for (const auto& [key, value] : setup.settings)
        Settings::setText(key, value);

    ResourceEventsManager::getInstance()->init();
    KALOFirebaseManager::sharedManager()->init();

    HostTable::install();
    ScriptedVideo::install();
    HostTable::record(true);
    for (const auto& [key, value] : setup.remote)
        HostTable::setRemote(key, value);
    if (setup.scene)
        app.createMainScene = setup.scene;
    if (!setup.skipsLoading)
        return;

    launch();
    app.initializeOthers();
    if (!setup.saveSql.empty()) {
        ASSERT(app.saveDatabase, "the save is open");
        ASSERT(app.saveDatabase->attempt(setup.saveSql), sqlite3_errmsg(app.saveDatabase->connection()));
        app.loadSave();
    }
    if (!setup.hasOpenGoals)
        closeGoals();
    // The hand-over, then the frame in which the HUD completes itself.
    step(0);
    step(0);
}

WholeGame::~WholeGame() {
    Engine::shared().clear();
    HostTable::reset();
    *Goal::sharedManager() = {};
    Files::setWritableFolder(folderBefore);
    Settings::reload();
}

void WholeGame::launch() {
    Engine::shared().launch(app);
}

void WholeGame::step(float seconds) {
    HostTable::advance(seconds);
    Bench::step(seconds);
}
