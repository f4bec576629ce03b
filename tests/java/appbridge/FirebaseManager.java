package appbridge;

/** Analytics, remote settings, messages and AdMob. */
public class FirebaseManager {
    static final java.util.Map<String, String> remote = new java.util.concurrent.ConcurrentHashMap<>();
    private static final AdSlot video = new AdSlot(() -> onFireAdmobRewardedVideoAdLoaded(""),
            () -> onFireAdMobRewarded("coins", "", 1), () -> onFireAdmobRewardedVideoAdClosed(null));

    static String getRemoteConfigValue(String key) {
        return remote.get(key);
    }

    static void initFireAnalytics() {
        ServicesApp.note("initFireAnalytics");
    }

    static void logAnalyticEvent(String name, String p1, String p2, int value) {
        ServicesApp.note("logAnalyticEvent", name, p1, p2, value);
    }

    static void setCurrentScreen(String screenName, String screenClass) {
        ServicesApp.note("setCurrentScreen", screenName, screenClass);
    }

    static void initRemoteConfig() {
        ServicesApp.note("initRemoteConfig");
    }

    static void initAdmob() {
        ServicesApp.note("initAdmob");
    }

    static void loadRewardedVideoAd(String unitId) {
        ServicesApp.note("loadRewardedVideoAd", unitId);
        video.load("");
    }

    static void showRewardedAd() {
        ServicesApp.note("showRewardedAd");
        video.show("");
    }

    static boolean isAdsAvailable() {
        ServicesApp.note("isAdsAvailable");
        return AdsApp.round < 0 || video.isLoaded("");
    }

    static void initInterstitialAd() {
        ServicesApp.note("initInterstitialAd");
    }

    static void loadInterstitialAd(String unitId) {
        ServicesApp.note("loadInterstitialAd", unitId);
    }

    static void showInterstitialAd() {
        ServicesApp.note("showInterstitialAd");
    }

    static boolean isInterstitialAdsAvailable() {
        ServicesApp.note("isInterstitialAdsAvailable");
        return true;
    }

    static void initInterstitialAd2() {
        ServicesApp.note("initInterstitialAd2");
    }

    static void loadInterstitialAd2(String unitId) {
        ServicesApp.note("loadInterstitialAd2", unitId);
    }

    static void initInterstitialAd3() {
        ServicesApp.note("initInterstitialAd3");
    }

    static void loadInterstitialAd3(String unitId) {
        ServicesApp.note("loadInterstitialAd3", unitId);
    }

    static native void onFireAdmobInitialized();

    static native void onRemoteFetchComplete(boolean success);

    static native void onFireAdMobRewarded(String rewardType, String second, double amount);

    static native void onFireAdmobRewardedVideoAdLeftApplication(String text);

    static native void onFireAdmobRewardedVideoAdClosed(String text);

    static native void onFireAdmobRewardedVideoAdFailedToLoad(String text);

    static native void onFireAdmobRewardedVideoAdLoaded(String text);

    static native void onFireAdmobRewardedVideoAdOpened(String text);

    static native void onFireAdmobRewardedVideoStarted(String text);

    static native void onFireAdmobRewardedVideoCompleted(String text);

    static native void onFireAdmobInterstitial2AdClosed(String text);

    static native void onFireAdmobInterstitial2AdFailedToLoad(String text);

    static native void onFireAdmobInterstitial2AdLoaded(String text);

    static native void onFireAdmobInterstitial3AdClosed(String text);

    static native void onFireAdmobInterstitial3AdFailedToLoad(String text);

    static native void onFireAdmobInterstitial3AdLoaded(String text);

    static native void onFirebaseInAppMessagingParamsReceived(String payload);

    static native void onFirebaseMessagingParamsReceived(String payload);
}
