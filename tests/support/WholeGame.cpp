#include "support/WholeGame.h"

#include "ads/Ads.h"
#include "core/SettingsKeys.h"
#include "data/Goal.h"
#include "data/WinUpdate.h"
#include "data/records/Database.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "features/jigsaw/JigsawMainNode.h"
#include "host/Front.h"
#include "host/HostTable.h"
#include "host/ads/HostAds.h"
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
    Settings::setText("deviceOsVersion", "13"); // without a version, `isLowDevice` would be true
    for (const auto& [key, value] : setup.settings)
        Settings::setText(key, value);

    ResourceEventsManager::getInstance()->init();
    KALOFirebaseManager::sharedManager()->init();

    HostTable::install();
    HostTable::record(true);
    for (const auto& [key, value] : setup.remote)
        HostTable::setRemote(key, value);
    if (setup.adsReady) {
        HostTable::setAd("load", {"loaded 0"});
        HostTable::setAd("video", {"completed 0.5, closed 0.5"});
        HostTable::setAd("interstitial", {"closed 0.5"});
    }
    for (const auto& [key, line] : setup.ads)
        HostTable::setAd(key, {line});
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
    // The first frame opens the main scene, the second one completes its HUD.
    step(0);
    step(0);
    if (!setup.keepsJigsawPopUp)
        for (JigsawMainNode* popUp : all<JigsawMainNode>())
            app.hud->removeChild(popUp);
    if (setup.adsReady)
        readyAds();
}

WholeGame::~WholeGame() {
    Engine::shared().clear();
    HostTable::reset();
    Front::setHidden(false);
    *Goal::sharedManager() = {};
    Files::setWritableFolder(folderBefore);
    Settings::reload();
}

void WholeGame::launch() {
    Engine::shared().launch(app);
}

void WholeGame::step(float seconds) {
    WinUpdate::finish(); // frames take no real time here: thousands could pass before the worker is done
    Front::beforeFrame(seconds);
    Bench::step(seconds);
    Front::afterFrame();
}

// None of the game's time passes.
void WholeGame::readyAds() {
    constexpr double kUntilFetched = 0.5;
    Ads::startAtOnce();
    HostTable::advance(kUntilFetched);
    step(0);
    step(0);
}

bool WholeGame::isAdShown() {
    Front::afterFrame();
    return HostAds::page().has_value();
}

bool WholeGame::watchAd() {
    if (!isAdShown())
        return false;
    ASSERT(HostAds::page()->secondsLeft, "this ad ends by itself");
    while (HostAds::page())
        step();
    step();
    return true;
}

bool WholeGame::closeAd() {
    if (!isAdShown())
        return false;
    Front::back();
    step();
    step();
    return true;
}
