package appbridge;

/** A spare slot that the game never calls. */
public class ApplovinMaxAdsJumpManager {
    static native void onInterstitialAdError(String error);

    static native void onInterstitialAdLoaded();

    static native void onInterstitialAdClosed();
}
