#include "battle/result/CampaignProgress.h"

#include "app/GameNode.h"
#include "battle/map/UnlockNote.h"
#include "data/DailyTaskData.h"
#include "data/MapData.h"
#include "data/WinUpdate.h"
#include "data/records/DBUserInfo.h"
#include "engine/system/Settings.h"
#include "engine/tree/Screen.h"
#include "services/ResourceEventsManager.h"

namespace {

// Runs under the lock of the databases, and perhaps inside a caller's transaction. So it flushes no settings:
// they would tell of a win that is not yet in the database file.
void writeWin(int mapId, int battleId) {
    Transaction together;
    const int opened = MapData::writeWin(mapId, battleId);
    DailyTaskData::currentDailyTaskComplete(DailyTaskData::BattleWon, false);
    together.commit();
    if (opened >= 0)
        kFirstCampaignUnlock.write(opened);
}

void followWin() {
    Settings::flush();
    const auto& application = *GameApplication::sharedApplication();
    if (application.levelFromBattleProgress) {
        application.userInfo->updateLevel(MapData::getLastCompleteBattleNumber() + 1);
        ResourceEventsManager::getInstance()->updateData();
    }
    if (!application.adsStarted && application.startupDone && application.gameNode)
        application.gameNode->loadFirstAd();
}

} // namespace

void CampaignProgress::updateBattleCampaign(int mapId, int battleId, std::function<void()> completion) {
    WinUpdate::start([=] {
        writeWin(mapId, battleId);
        MainThread::post([completion] {
            followWin();
            completion();
        });
    });
}

void CampaignProgress::updateBattleCampaign2Data(int mapId, int battleId) {
    const Transaction together;
    MapData::writeWin(mapId, battleId);
    if (MapData::isFirstCampaignWon())
        DailyTaskData::currentDailyTaskComplete(DailyTaskData::BattleWon, false);
}
