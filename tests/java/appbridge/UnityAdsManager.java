package appbridge;

/** Unity Ads' videos. */
public class UnityAdsManager {
    private static final AdSlot video = new AdSlot(() -> onRewardedAdLoaded(),
            () -> onRewardedVideoCompleted("coins", 1), () -> onRewardedVideoClosed(null));

    static void initUnityAds(String gameId) {}

    static void loadUnityAds(String unit) {
        video.load(unit);
    }

    static boolean isUnityAdLoaded(String unit) {
        return video.isLoaded(unit);
    }

    static void showUnityAd(String unit) {
        video.show(unit);
    }

    static native void onRewardedAdLoaded();

    static native void onRewardedError();

    static native void onRewardedVideoCompleted(String type, double amount);

    static native void onRewardedVideoClosed(String text);
}
