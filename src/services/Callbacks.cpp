// What the host app reports to the services. Remote settings, messages and notifications wait in the
// PlayQueue until the main scene is open.
#include "core/PlayQueue.h"
#include "data/News.h"
#include "engine/system/HostCallback.h"
#include "services/KALOFirebaseManager.h"
#include "services/LocalNotificationManager.h"

// -- remote settings and messages

HOST_CALLBACK_ANY_THREAD(FirebaseManager, onRemoteFetchComplete, (bool)success) {
    PlayQueue::post([success] { KALOFirebaseManager::sharedManager()->onRemoteFetchCompleted(success); });
}

HOST_CALLBACK_ANY_THREAD(FirebaseManager, onFirebaseInAppMessagingParamsReceived, (std::string)payload) {
    KALOFirebaseManager::sharedManager()->onFirebaseInAppMessagingParamsReceived(payload);
}

HOST_CALLBACK_ANY_THREAD(FirebaseManager, onFirebaseMessagingParamsReceived, (std::string)payload) {
    PlayQueue::post(
        [payload] { KALOFirebaseManager::sharedManager()->onFirebaseMessagingParamsReceived(payload); });
}

// -- notifications

HOST_CALLBACK_ANY_THREAD(GameActivity, onNotificationReceived, (int)id, (std::string)text) {
    PlayQueue::post([id] { LocalNotificationManager::sharedManager()->onNotificationReceived(id); });
}

HOST_CALLBACK_ANY_THREAD(GameActivity, onNotificationClicked, (int)id) {
    PlayQueue::post([id] { LocalNotificationManager::sharedManager()->onNotificationClicked(id); });
}

// -- AdMob

HOST_CALLBACK(FirebaseManager, onFireAdMobRewarded, (std::string)rewardType, (std::string)second,
              (double)amount) {
    News<AdListener>::tell(
        [=](AdListener& listener) { listener.onRewardedVideoFinished(amount, rewardType); });
}

HOST_CALLBACK(FirebaseManager, onFireAdmobRewardedVideoAdLoaded, (std::string)text) {
    News<AdListener>::tell([](AdListener& listener) { listener.onRewardedVideoLoaded(); });
}

HOST_CALLBACK(FirebaseManager, onFireAdmobRewardedVideoAdFailedToLoad, (std::string)text) {
    News<AdListener>::tell([](AdListener& listener) { listener.onRewardedVideoFailedToLoad(); });
}

HOST_CALLBACK(FirebaseManager, onFireAdmobRewardedVideoAdClosed, (std::string)text) {
    News<AdListener>::tell([](AdListener& listener) { listener.onRewardedVideoClosed(); });
}

HOST_CALLBACK(FirebaseManager, onFireAdmobInterstitial2AdClosed, (std::string)text) {
    KALOFirebaseManager::sharedManager()->onFireAdmobInterstitial2AdClosed();
}

HOST_CALLBACK(FirebaseManager, onFireAdmobInterstitial3AdClosed, (std::string)text) {
    KALOFirebaseManager::sharedManager()->onFireAdmobInterstitial3AdClosed();
}

// Of no use to the game, but Java throws when it calls a native method that is not there.
HOST_CALLBACK_ANY_THREAD(FirebaseManager, onFireAdmobInitialized) {}
HOST_CALLBACK_ANY_THREAD(FirebaseManager, onFireAdmobRewardedVideoAdOpened, (std::string)text) {}
HOST_CALLBACK_ANY_THREAD(FirebaseManager, onFireAdmobRewardedVideoAdLeftApplication, (std::string)text) {}
HOST_CALLBACK_ANY_THREAD(FirebaseManager, onFireAdmobRewardedVideoStarted, (std::string)text) {}
HOST_CALLBACK_ANY_THREAD(FirebaseManager, onFireAdmobRewardedVideoCompleted, (std::string)text) {}
HOST_CALLBACK_ANY_THREAD(FirebaseManager, onFireAdmobInterstitial2AdLoaded, (std::string)text) {}
HOST_CALLBACK_ANY_THREAD(FirebaseManager, onFireAdmobInterstitial2AdFailedToLoad, (std::string)text) {}
HOST_CALLBACK_ANY_THREAD(FirebaseManager, onFireAdmobInterstitial3AdLoaded, (std::string)text) {}
HOST_CALLBACK_ANY_THREAD(FirebaseManager, onFireAdmobInterstitial3AdFailedToLoad, (std::string)text) {}
