package appbridge.ads.admob.interstitial.mediation;

import appbridge.AdSlot;

/** AdMob's interstitials. */
public class AdmobIntMedAdsAndroid {
    private static final AdSlot slot = new AdSlot(() -> onIntLoaded(), () -> onIntClosed());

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
