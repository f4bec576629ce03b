#include "app/MainApplication.h"

#include "ads/Ads.h"
#include "app/GameNode.h"
#include "app/IntroScene.h"
#include "core/Config.h"
#include "core/PlayQueue.h"
#include "core/SettingsKeys.h"
#include "data/records/DBUserInfo.h"
#include "engine/system/Log.h"
#include "engine/system/Settings.h"
#include "engine/tree/Screen.h"
#include "features/daily/DailyTaskPanel.h"
#include "services/ResourceEventsManager.h"
#include "ui/RatePrompt.h"
#include "ui/ShortageAlert.h"

#include <system_error>
#include <thread>

namespace {

constexpr float kFrameInterval = 1.0f / 60;
constexpr int kTutorialOver = 99999;

void startThread(const std::function<void()>& work) {
    try {
        std::thread(work).detach();
    } catch (const std::system_error&) {
        Log::line("No thread for the start-up: the loading scene stands still meanwhile");
        work();
    }
}

} // namespace

Application* createApplication() {
    return new MainApplication;
}

MainApplication::MainApplication() : createMainScene(GameNode::createScene), startWorker(startThread) {
    // If the save does not open, this stays the session's player.
    userInfo = DBUserInfo::create();
}

MainApplication* MainApplication::shared() {
    return dynamic_cast<MainApplication*>(sharedApplication());
}

bool MainApplication::launched() {
    if (!View::isOpen())
        View::open("KALO");
    View::setFrameInterval(kFrameInterval);
    View::setDesignSize(View::frameSize());

    setDeviceScale();
    Config::sharedManager();
    setTitle(Config::kPackageId);
    levelFromBattleProgress = Config::kLevelFromBattleProgress;

    Settings::setInt(SettingsKeys::kTutorialProgress, kTutorialOver);
    Settings::flush();
    ResourceEventsManager::getInstance(); // must listen before the first gem moves
    RatePrompt::listen();
    ShortageAlert::listen();
    Ads::install();
    Screen::run(IntroScene::createScene());
    return true;
}

void MainApplication::showMainScene() {
    isHandedOver = true;
    Screen::replace(createMainScene());
    PlayQueue::open();
}

void MainApplication::enteredBackground() {
    GameApplication::enteredBackground();
    // The phone may end the process now, or back the save up without its log.
    if (isHandedOver && saveDatabase)
        saveDatabase->writeBack();
    Settings::flushToDisk();
}

void MainApplication::enteredForeground() {
    GameApplication::enteredForeground();
    if (!isHandedOver)
        return;
    Ads::noteReturn();
    if (saveDatabase)
        saveDatabase->beginLog();
    DailyTaskPanel::restoreEvent();
}
