package appbridge;

/** A spare ad slot, which the game never uses. */
public class ApplovinMaxAdsJumpManager {
    static native void onInterstitialAdError(String error);

    static native void onInterstitialAdLoaded();

    static native void onInterstitialAdClosed();
}
