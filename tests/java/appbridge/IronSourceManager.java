package appbridge;

/** IronSource: videos, interstitials and the banner. */
public class IronSourceManager {
    private static final AdSlot video = new AdSlot(() -> onRewardedAdLoaded(""),
            () -> onRewardedVideoCompleted("coins", 1), () -> onRewardedVideoClosed(null));
    private static final AdSlot interstitial = new AdSlot(AdSlot::nothing);

    static void initIronSourceAds(String appKey) {}

    static void loadRewardedAd(String unit) {
        video.load(unit);
    }

    static boolean isRewardedAdLoaded(String unit) {
        return video.isLoaded(unit);
    }

    static void showRewardedAd(String unit) {
        video.show(unit);
    }

    static void loadInterstitialAd(String unit) {
        interstitial.load(unit);
    }

    static boolean isInterstitialAdLoaded(String unit) {
        return interstitial.isLoaded(unit);
    }

    static void showInterstitialAd(String unit) {
        interstitial.show(unit);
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
