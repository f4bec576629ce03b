package appbridge;

/** The Audience Network: videos and interstitials. It also hears every analytics event. */
public class FBAudienceNetworkManager {
    private static final AdSlot video = new AdSlot(() -> onRewardedAdLoaded(""),
            () -> onRewardedVideoCompleted("coins", 1), () -> onRewardedVideoClosed(null));
    private static final AdSlot interstitial =
            new AdSlot(() -> onInterstitialLoad(true, 0), () -> onInterstitialDismissed());

    static void sendAnalyticsEvent(String name, String p1, String p2, int value) {
        ServicesApp.note("sendAnalyticsEvent", name, p1, p2, value);
    }

    static void setTestSettings() {}

    static void loadRewardedAd(String unit) {
        video.load("");
    }

    static boolean isRewardedAdLoaded() {
        return video.isLoaded("");
    }

    static void showRewardedAd() {
        video.show("");
    }

    static void initInterstitialAd(String unit) {
        interstitial.load("");
    }

    static boolean isInterstitialAdLoaded() {
        return interstitial.isLoaded("");
    }

    static void showInterstitialAd() {
        interstitial.show("");
    }

    static native void onRewardedAdLoaded(String text);

    static native void onRewardedError(String text, String error);

    static native void onRewardedVideoCompleted(String type, double amount);

    static native void onRewardedVideoClosed(String text);

    static native void onRewardedAdClicked(String text);

    static native void onRewardedLoggingImpression(String text);

    static native void onInterstitialLoad(boolean loaded, int code);

    static native void onInterstitialDisplayed();

    static native void onInterstitialDismissed();

    static native void onError();

    static native void onAdLoaded();

    static native void onAdClicked();

    static native void onLoggingImpression();
}
