// What happens behind the loading scene, on its worker.
#include "app/DatabaseFiles.h"
#include "app/IntroScene.h"
#include "app/MainApplication.h"
#include "app/Migrations.h"
#include "core/Numbers.h"
#include "core/SettingsKeys.h"
#include "data/DailyTaskData.h"
#include "data/Goal.h"
#include "data/IdleGameData.h"
#include "data/IdleResources.h"
#include "data/LostTables.h"
#include "data/MapData.h"
#include "data/Resources.h"
#include "data/SaveSchema.h"
#include "data/records/DBScreenInfo.h"
#include "data/records/DBUserInfo.h"
#include "engine/system/Audio.h"
#include "engine/system/Settings.h"
#include "engine/tree/Random.h"
#include "engine/tree/Screen.h"
#include "services/KALOFirebase.h"
#include "services/KALORateApp.h"
#include "ui/SoundPanel.h"

#include <algorithm>
#include <utility>

namespace {

// The app's version at the last start, by which an update is noticed. The save's version can't serve for
// this, since it may be higher than the app's.
constexpr char kAppVersionKey[] = "lastAppVersion";

// Stored by the host app before it starts the game.
constexpr std::pair<const char*, std::string GameApplication::*> kDeviceTexts[] = {
    {"deviceOsVersion", &GameApplication::deviceOsVersion}, {"deviceName", &GameApplication::deviceName},
    {"deviceModel", &GameApplication::deviceModel},         {"deviceUuidFv", &GameApplication::deviceUuidFv},
    {"deviceUuid", &GameApplication::deviceUuid},
};

// In one transaction, since a player who was written without an idle game would never get one.
void loadPlayer() {
    constexpr int kFirstIdleGame = 1;
    const Transaction together;
    DBScreenInfo::reloadScreens();
    if (!DBUserInfo::loadUserInfo())
        IdleGameData::createIdleGameInDatabase(kFirstIdleGame);
}

void loadWallets() {
    Resources::sharedManager()->loadData();
    IdleResources::sharedManager()->loadData();
}

// In this order: `loadScoresFromDB` loads the creatures of the player's screen, and creates the mine's wallet
// where the save has none.
constexpr void (*kLoadSteps[])() = {
    loadPlayer,
    loadScoresFromDB,
    loadWallets,
    // Maps, daily tasks and goals are read from the save when they are first needed.
    MapData::unload,
    DailyTaskData::unload,
    Goal::unload,
    LostTables::settle,
};

} // namespace

void MainApplication::initializeOthers() {
    static constexpr void (MainApplication::*kSteps[])() = {
        &MainApplication::countSession,       // chooses the content variant
        &MainApplication::initVariable,       // device, version of the last start
        &MainApplication::startSound,         // may take long: opens the sound card
        &MainApplication::stampSession,       // from here on play time counts
        &MainApplication::startServices,      // remote settings arrive later
        &MainApplication::initializeDatabase, // copies and opens the files
        &MainApplication::loadSave,           // see kLoadSteps
        &MainApplication::updateDBSchema,     // the migrations work on the loaded lists
        &MainApplication::secureFiles,
    };
    for (const auto step : kSteps)
        (this->*step)();

    if (const auto handler = std::exchange(completionHandler, nullptr))
        handler(true);
    else
        MainThread::post(IntroScene::callGameNode);
}

void MainApplication::countSession() {
    using namespace SettingsKeys;
    if (Settings::getInt(kUserDomainId) == 0)
        Settings::setInt(kUserDomainId, static_cast<int>(Random::next() % 40 / 10 + 1));
    Settings::setInt(kNumberOfSessionPlayed, Numbers::sum(Settings::getInt(kNumberOfSessionPlayed), 1));
}

void MainApplication::initVariable() {
    for (const auto& [key, field] : kDeviceTexts)
        if (const std::string text = Settings::getText(key); !text.empty())
            this->*field = text;
    setLowDeviceEnable();
    storedDbVersion = Migrations::storedVersion();
    const float lastVersion = std::min(storedDbVersion, Settings::getFloat(kAppVersionKey, storedDbVersion));
    Settings::setFloat(kAppVersionKey, appVersion);
    if (lastVersion != 0 && lastVersion < appVersion)
        KALORateApp::setAppRatingVersionUpdated(true);
}

void MainApplication::startSound() {
    // Before the music starts, or a player who has turned it off would hear its first moment.
    SoundPanel::setSoundVolume();
    Audio::playMusic(getBackSound());
}

void MainApplication::stampSession() {
    Settings::setInt(SettingsKeys::kSessionStartTime, getTime());
    startupDone = true;
}

void MainApplication::startServices() {
    KALOFirebase::initFireAnalytics();
    KALOFirebase::initGoogleAnalytics();
    KALOFirebase::initRemoteConfig();
}

void MainApplication::initializeDatabase() {
    contentDatabase = DatabaseFiles::openContent(getUserDomain());
    jointsDatabase = DatabaseFiles::openRigs();
    saveDatabase = DatabaseFiles::openSave();
    // Save and settings belong together: what is played on default settings would spoil a real save.
    if (saveDatabase && Settings::isUnread())
        saveDatabase->stopSaving();
}

void MainApplication::loadSave() {
    if (saveDatabase)
        for (const auto step : kLoadSteps)
            step();
}

void MainApplication::updateDBSchema() {
    if (saveDatabase)
        Migrations::run(storedDbVersion, appVersion);
}

// The player may leave before the main scene comes.
void MainApplication::secureFiles() {
    if (saveDatabase) {
        saveDatabase->writeBack();
        saveDatabase->beginLog();
        saveDatabase->stopWaitingForLocks();
    }
    Settings::flushToDisk();
}
