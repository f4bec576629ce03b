// The game's side of AdsApp.java.

#include "ads/Ads.h"
#include "ads/AdBanner.h"
#include "ads/ConditionalAdsManager.h"
#include "ads/GDPRConsentManager.h"
#include "core/GameApplication.h"
#include "core/PlayQueue.h"
#include "data/records/DBUserInfo.h"
#include "engine/system/Files.h"
#include "engine/system/HostCallback.h"
#include "engine/tree/Engine.h"
#include "engine/tree/Screen.h"
#include "services/KALOFirebaseManager.h"

namespace {

// The smallest game the ads can run in: a user, an empty scene as hud, and an open queue.
class Game : public GameApplication, public Tracked, public ConditionalVideoAdsDelegate {
public:
    bool launched() override {
        userInfo = DBUserInfo::create();
        const auto scene = Scene::create();
        hud = scene;
        Screen::run(scene);
        PlayQueue::open();
        return true;
    }

    void provideContentForConditionalAd(const std::string& text) override {
        // The thread is checked here and told in place of the text, so the Java side sees a reward
        // that came on the wrong one.
        HostBridge::call("appbridge/AdsApp", "paid", "(Ljava/lang/String;)V",
                         {MainThread::isCurrent() ? text : "wrong thread"});
    }
};

Game& game() {
    // The pointer on the heap is never deleted, so the game outlives all callbacks and no
    // destructor runs at exit.
    static const auto& shared = *new auto(std::make_shared<Game>());
    return *shared;
}

} // namespace

HOST_CALLBACK_ANY_THREAD(AdsApp, onStart, (std::string)folder) {
    // Comes before the launch, in which launched() already creates the user record.
    Files::setWritableFolder(folder);
    Engine::shared().launch(game());
}

// Starts the ads as a new run does.
HOST_CALLBACK_ANY_THREAD(AdsApp, onMainScene) {
    // Needs onStart first, as launched() sets the hud.
    game().hud->stopActions();
    KALOFirebaseManager::sharedManager()->init();
    Ads::install();
    game().adsStarted = true;
    GDPRConsentManager::getConsent();
}

HOST_CALLBACK_ANY_THREAD(AdsApp, onFrame, (double)seconds) {
    Engine::shared().step(static_cast<float>(seconds));
}

HOST_CALLBACK_ANY_THREAD(AdsApp, onPress) {
    ConditionalAdsManager::sharedManager()->showConditionalVideoAds(&game(), "Java");
}

HOST_CALLBACK_ANY_THREAD(AdsApp, onBanner) {
    AdBanner::show();
    // Removed in the same call, with no frame between, so the banner may still be on its way.
    AdBanner::remove();
}
