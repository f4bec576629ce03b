package appbridge;

import java.util.ArrayList;
import java.util.Arrays;
import java.util.Collections;
import java.util.List;

/**
 * The host app of the outside services. It is run twice: with the library as it is shipped,
 * and with one that also has Services.cpp, which runs frames and makes the game's calls.
 */
public class ServicesApp {
    private static final List<String> notes = Collections.synchronizedList(new ArrayList<>());

    static void note(String method, Object... arguments) {
        notes.add(method + Arrays.toString(arguments));
    }

    // -- Services.cpp

    static void heard(String what) {
        notes.add(what);
    }

    static native void onStart(String folder);

    static native void onCalls();

    static native void onMainScene();

    // -- checks

    /** The arguments are the library and, only if it has Services.cpp, a folder for the save. */
    public static void run(String[] arguments) throws Exception {
        System.load(arguments[0]);
        boolean isDriven = arguments.length > 1;
        if (isDriven) {
            onStart(arguments[1]);
            checkCalls();
        }
        checkCallbacks();
        if (isDriven) {
            FirebaseManager.remote.put("adSearchOrder2", "201");
            FirebaseManager.remote.put("isTenjinEnabled", "1");
            onMainScene();
            String unit = "ca-app-pub-0000000000000000/0000000",
                    load = "sendAnalyticsEvent[gaeInterstitial_Load, 0, 0, 1]";
            expect("failed", "loaded", "finished 😃 with 8", "closed",
                    "initInterstitialAd2[]", "loadInterstitialAd2[" + unit + "401]", load,
                    "initInterstitialAd3[]", "loadInterstitialAd3[" + unit + "402]", load,
                    "initTenjin[" + "0".repeat(32) + "]", "order 201",
                    "sendAnalyticsEvent[gaeGameOpenFromNotification, 4HourNotification, 684638, 0]",
                    "gems " + (24 + 10 + 3 + 25));
        }
        System.out.println("All well");
    }

    private static void checkCalls() {
        FirebaseManager.remote.put("motto", "😃");
        onCalls();
        expect("initFireAnalytics[]", "initGoogleAnalytics[]", "initRemoteConfig[]",
                "logAnalyticEvent[gaeTap, 😃, , 7]", "sendGoogleAnalyticsEvent[gaeTap, 😃, , 7]",
                "sendAnalyticsEvent[gaeTap, 😃, , 7]", "setCurrentScreen[Battle, MapDesign]",
                "initAdmob[]", "loadRewardedVideoAd[video]", "isAdsAvailable[]", "showRewardedAd[]",
                "initInterstitialAd[]", "loadInterstitialAd[slot]", "isInterstitialAdsAvailable[]",
                "showInterstitialAd[]", "cancelLocalNotification[50000]",
                "showLocalNotification[Title, Its time to beat the BOSS 👊. Defeat him to collect mysterious "
                        + "rewards. 😃, 60, 50000, Replace/Store/IntroScene-bg.png, false, true]");
    }

    private static void checkCallbacks() throws Exception {
        FirebaseManager.remote.put("AnalyticsService", "3");
        // No callback does anything before the next frame.
        fire(FirebaseManager::onFireAdmobInitialized,
                () -> FirebaseManager.onFireAdmobRewardedVideoAdFailedToLoad(null),
                () -> FirebaseManager.onFireAdmobRewardedVideoAdLoaded(""),
                () -> FirebaseManager.onFireAdmobRewardedVideoAdOpened(""),
                () -> FirebaseManager.onFireAdmobRewardedVideoStarted(""),
                () -> FirebaseManager.onFireAdmobRewardedVideoAdLeftApplication(""),
                () -> FirebaseManager.onFireAdmobRewardedVideoCompleted(""),
                () -> FirebaseManager.onFireAdMobRewarded("😃", "second", 8),
                () -> FirebaseManager.onFireAdmobRewardedVideoAdClosed(""),
                () -> FirebaseManager.onFireAdmobInterstitial2AdLoaded(""),
                () -> FirebaseManager.onFireAdmobInterstitial2AdFailedToLoad(""),
                () -> FirebaseManager.onFireAdmobInterstitial2AdClosed(""),
                () -> FirebaseManager.onFireAdmobInterstitial3AdLoaded(""),
                () -> FirebaseManager.onFireAdmobInterstitial3AdFailedToLoad(""),
                () -> FirebaseManager.onFireAdmobInterstitial3AdClosed(""),
                () -> FirebaseManager.onRemoteFetchComplete(true),
                () -> FirebaseManager.onFirebaseInAppMessagingParamsReceived("type=rewardgems&rewardamount=10"),
                () -> FirebaseManager.onFirebaseMessagingParamsReceived("firebase=reward&gem=3"),
                () -> GameActivity.onNotificationReceived(684638, null),
                () -> GameActivity.onNotificationClicked(684632));
        expect();
    }

    /** Runs each callback on its own thread. What a callback throws is printed, and that fails the test. */
    private static void fire(Runnable... callbacks) throws Exception {
        for (Runnable callback : callbacks) {
            Thread thread = new Thread(callback);
            thread.start();
            thread.join();
        }
    }

    private static void expect(String... texts) {
        if (!List.of(texts).equals(notes))
            throw new AssertionError("expected " + List.of(texts) + ", found " + notes);
        notes.clear();
    }
}
