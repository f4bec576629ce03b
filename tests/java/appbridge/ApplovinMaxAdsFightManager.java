package appbridge;

/** A spare slot that the game fills and never shows. */
public class ApplovinMaxAdsFightManager {
    static void initInterstitialAd(String unit) {}

    static void loadInterstitialAd() {
        AdsApp.answer(() -> onInterstitialAdLoaded());
    }

    static native void onInterstitialAdError(String error);

    static native void onInterstitialAdLoaded();

    static native void onInterstitialAdClosed();
}
