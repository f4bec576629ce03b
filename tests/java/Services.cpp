// The game's side of ServicesApp.java.

#include "core/PlayQueue.h"
#include "data/News.h"
#include "data/Resources.h"
#include "data/records/DBUserInfo.h"
#include "engine/system/HostCallback.h"
#include "engine/tree/Engine.h"
#include "services/KALOFirebase.h"
#include "services/KALOFirebaseManager.h"
#include "services/LocalNotificationManager.h"
#include "support/TestGame.h"

#include <thread>

namespace {

// Tells Java what the game heard. A listener called off the main thread sends "wrong thread"
// instead, which shows up there as a wrong answer.
void tell(const std::string& what) {
    HostBridge::call("appbridge/ServicesApp", "heard", "(Ljava/lang/String;)V",
                     {MainThread::isCurrent() ? what : "wrong thread"});
}

// Passes each piece of ad news on to Java as a text, so the order of the news can be followed
// there.
class Game : public GameApplication, public Tracked, public AdListener {
public:
    bool launched() override { return true; }

    void searchOrdersLoaded() override {
        tell("order " + std::to_string(KALOFirebaseManager::sharedManager()->adSearchOrder.at(0)));
    }
    void onRewardedVideoLoaded() override { tell("loaded"); }
    void onRewardedVideoFailedToLoad() override { tell("failed"); }
    void onRewardedVideoFinished(double amount, const std::string& type) override {
        tell("finished " + type + " with " + Value(amount).asText());
    }
    void onRewardedVideoClosed() override { tell("closed"); }
};

// Goes through the services in the order they need: each is started before it is used, and an ad
// is loaded before it is shown.
void makeCalls() {
    auto& manager = *KALOFirebaseManager::sharedManager();
    KALOFirebase::initFireAnalytics();
    KALOFirebase::initGoogleAnalytics();
    KALOFirebase::initRemoteConfig();
    manager.sendAnalyticsEvent("gaeTap", manager.getRemoteConfigValue("motto"),
                               manager.getRemoteConfigValue("unset"), 7);
    manager.setCurrentScreen("Battle", "MapDesign");
    KALOFirebase::initAdmob();
    KALOFirebase::loadRewardedVideoAd("video");
    // Asked right after loading, without a wait, so the ad is shown only if it is available by
    // then.
    if (manager.isAdsAvailable())
        manager.showRewardedAd();
    KALOFirebase::initInterstitialAd();
    KALOFirebase::loadInterstitialAd("slot");
    if (manager.isInterstitialAdsAvailable())
        KALOFirebase::showInterstitialAd();
}

} // namespace

HOST_CALLBACK_ANY_THREAD(ServicesApp, onStart, (std::string)folder) {
    Files::setWritableFolder(folder);
    // The pointer is never deleted, which keeps the game alive as a listener after this callback
    // has returned.
    const auto& game = *new std::shared_ptr(std::make_shared<Game>());
    // The database has to be there before the user record is created below. Only resid and amount
    // are filled in; the other columns stay null.
    game->saveDatabase = TestGame::make(
        "scores.sqlite",
        "CREATE TABLE resources (resid INTEGER PRIMARY KEY, res_name, display_name, amount, capacity,"
        " bucks_value, c1, c2, c3, c4, c5);"
        "INSERT INTO resources (resid, amount) VALUES (1, 0), (2, 0), (3, 24), (4, 0);");
    game->userInfo = DBUserInfo::create();
    game->userInfo->level = 1;
    News<AdListener>::listen(game);
    Engine::shared().step(Engine::kNominalFrame);
}

HOST_CALLBACK_ANY_THREAD(ServicesApp, onCalls) {
    // The join makes sure that all these calls are over before the notification is added.
    std::thread(makeCalls).join(); // as in the start-up, Java doesn't know this thread
    LocalNotificationManager::sharedManager()->addNewNotification(50000, 60, true, "Title", "",
                                                                  LocalNotificationManager::kDefaultPicture);
}

HOST_CALLBACK_ANY_THREAD(ServicesApp, onMainScene) {
    // The reward comes while the queue is not yet opened here. The frame after open() lets what
    // was put off run, so that the gems told last include it.
    KALOFirebaseManager::sharedManager()->onFirebaseMessagingRewardCollected();
    PlayQueue::open();
    Engine::shared().step(Engine::kNominalFrame);
    tell("gems " + std::to_string(Resources::sharedManager()->amountOfResource(Resources::kGems)));
}
