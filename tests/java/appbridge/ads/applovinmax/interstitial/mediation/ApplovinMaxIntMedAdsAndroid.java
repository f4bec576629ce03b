package appbridge.ads.applovinmax.interstitial.mediation;

import appbridge.AdSlot;

/** AppLovin MAX's interstitials. */
public class ApplovinMaxIntMedAdsAndroid {
    private static final AdSlot slot = new AdSlot(() -> onIntLoaded(), () -> onIntClosed());

    static void initApplovinMax() {}

    static void loadIntAds(String unit) {
        slot.load("");
    }

    static boolean isIntAdLoaded() {
        return slot.isLoaded("");
    }

    static void showIntAd() {
        slot.show("");
    }

    static native void onIntLoaded();

    static native void onIntFailedToLoad();

    static native void onIntFailedToShow();

    static native void onIntClosed();
}
