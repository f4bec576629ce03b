package appbridge;

import java.lang.reflect.Array;
import java.lang.reflect.Method;
import java.lang.reflect.Modifier;
import java.util.ArrayList;
import java.util.Arrays;
import java.util.List;

/**
 * Plays the host app's part in the ads. Like ServicesApp it is run twice: with the library as it is shipped,
 * and with one that also has Ads.cpp, which runs frames and presses a video button.
 */
public class AdsApp {
    /** Counts the calls of `check`; while it is -1 no slot gets an ad. */
    static int round = -1;

    private static final String[] CLASSES = {"ConsentManager", "ApplovinMaxAdsManager", "ApplovinMaxAdsFightManager",
        "ApplovinMaxAdsJumpManager", "IronSourceManager", "UnityAdsManager", "FBAudienceNetworkManager",
        "ads.admob.interstitial.mediation.AdmobIntMedAdsAndroid",
        "ads.fbaudience.interstitial.mediation.FBIntMedAdsAndroid",
        "ads.applovinmax.interstitial.mediation.ApplovinMaxIntMedAdsAndroid",
        "ads.ironsource.interstitial.mediation.IronSourceIntMedAdsAndroid",
        "ads.unity.interstitial.mediation.UnityIntMedAdsAndroid"};

    private static final List<Thread> answers = new ArrayList<>();
    private static final List<String> notes = new ArrayList<>();

    static void note(String what) {
        notes.add(what);
    }

    /** Runs the callbacks in a new thread. What a callback throws is printed, and that fails the test. */
    static void answer(Runnable... callbacks) {
        Thread thread = new Thread(() -> Arrays.stream(callbacks).forEach(Runnable::run));
        answers.add(thread);
        thread.start();
    }

    // -- Ads.cpp

    static void paid(String text) {
        note(text);
    }

    static native void onStart(String folder);

    static native void onMainScene();

    static native void onFrame(double seconds);

    static native void onPress();

    static native void onBanner();

    // -- checks

    /** The arguments are the library and, only if it has Ads.cpp, a folder for the settings. */
    public static void run(String[] arguments) throws Exception {
        System.load(arguments[0]);
        if (arguments.length > 1) {
            onStart(arguments[1]);
            checkNetworks();
        }
        fireAllCallbacks();
        if (arguments.length > 1)
            play(1);
        System.out.println("All well");
    }

    private static void checkNetworks() throws Exception {
        String[] paid = {"show", "rewarded Add", "show", "interstitial"};
        check("101", "90301", paid);
        check("201", "90401", paid);
        check("501", "90601", paid);
        check("701", "90801", paid);
        check("901", "91001", paid);

        // An interstitial among the videos pays nothing. These rounds also start IronSource and Unity
        // through their interstitial classes.
        String[] unpaid = {"show", "show", "interstitial"};
        check("301", "90601", unpaid);
        check("601", "91001", unpaid);
        check("801", "90301", unpaid);

        FirebaseManager.remote.put("interstitialAdType", "2");
        for (String type : List.of("2", "3")) {
            FirebaseManager.remote.put("bannerAdType", type);
            check("101", "90801", paid);
            onBanner();
            expect("showBannerAd 1", "removeBannerAd");
        }
    }

    /** From the consent to two presses; the second press finds no video any more. */
    private static void check(String order, String interstitialOrder, String... expected) throws Exception {
        ++round;
        FirebaseManager.remote.put("adSearchOrder2", order);
        FirebaseManager.remote.put("intAdSearchOrder", interstitialOrder);
        onMainScene();
        answer(() -> FirebaseManager.onRemoteFetchComplete(true));
        play(8);
        for (int press = 0; press < 2; ++press) {
            onPress();
            play(3); // an ad that reports no close blocks the button this long
        }
        expect(expected);
    }

    private static void play(int seconds) throws Exception {
        for (int frame = 0; frame < seconds; ++frame) {
            awaitAnswers();
            onFrame(1);
        }
    }

    private static void awaitAnswers() throws Exception {
        for (Thread thread : answers)
            thread.join();
        answers.clear();
    }

    /** Each text argument is null. */
    private static void fireAllCallbacks() throws Exception {
        int count = 0;
        for (String name : CLASSES)
            for (Method method : Class.forName("appbridge." + name).getDeclaredMethods())
                if (Modifier.isNative(method.getModifiers())) {
                    method.setAccessible(true);
                    method.invoke(null, Arrays.stream(method.getParameterTypes())
                            .map(type -> Array.get(Array.newInstance(type, 1), 0)).toArray());
                    ++count;
                }
        if (count != 62)
            throw new AssertionError(count + " callbacks");
    }

    private static void expect(String... texts) {
        if (!List.of(texts).equals(notes))
            throw new AssertionError("round " + round + ": expected " + List.of(texts) + ", found " + notes);
        notes.clear();
    }
}
