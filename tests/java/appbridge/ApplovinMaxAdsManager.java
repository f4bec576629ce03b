package appbridge;

/** AppLovin MAX: videos, interstitials and the banner. */
public class ApplovinMaxAdsManager {
    private static final AdSlot video = new AdSlot(() -> onRewardedAdLoaded(""),
            () -> onRewardedVideoCompleted("coins", 1), () -> onRewardedVideoClosed(null));
    private static final AdSlot interstitial = new AdSlot(AdSlot::nothing);

    static void initApplovinMax() {}

    static void initRewardedAd(String unit) {}

    static void loadRewardedAd() {
        video.load("");
    }

    static boolean isRewardedAdLoaded() {
        return video.isLoaded("");
    }

    static void showRewardedAd() {
        video.show("");
    }

    static void initInterstitialAd(String unit) {}

    static void loadInterstitialAd() {
        interstitial.load("");
    }

    static boolean isInterstitialAdLoaded() {
        return interstitial.isLoaded("");
    }

    static void showInterstitialAd() {
        interstitial.show("");
    }

    static void initBannerAd(String unit) {}

    static void loadBannerAd() {}

    static boolean isBannerAdsAvailable() {
        return true;
    }

    /** Position 1, the only one, is the bottom edge of the safe area. */
    static void showBannerAd(int position) {
        AdsApp.note("showBannerAd " + position);
    }

    static void removeBannerAd() {
        AdsApp.note("removeBannerAd");
    }

    static native void onRewardedAdLoaded(String text);

    static native void onRewardedError(String text, String error);

    static native void onRewardedVideoCompleted(String type, double amount);

    static native void onRewardedVideoClosed(String text);

    static native void onBannerAdLoaded();

    static native void onBannerAdLoadFailed();

    static native void onBannerAdClicked();

    static native void onBannerAdShow();

    static native void onBannerAdRemove();
}
