package appbridge.ads.unity.interstitial.mediation;

import appbridge.AdSlot;

/** Unity Ads' interstitials. */
public class UnityIntMedAdsAndroid {
    private static final AdSlot slot = new AdSlot(() -> onIntLoaded(), () -> onIntClosed());

    static void initUnityAds(String gameId) {}

    static void setInstanceIds(String units) {}

    static void loadIntAds(String unit) {
        slot.load(unit);
    }

    static boolean isIntAdLoaded(String unit) {
        return slot.isLoaded(unit);
    }

    static void showIntAd(String unit) {
        slot.show(unit);
    }

    static native void onIntLoaded();

    static native void onIntFailedToLoad();

    static native void onIntFailedToShow();

    static native void onIntClosed();
}
