package appbridge;

/** The player's consent to ads. */
public class ConsentManager {
    static void getConsentNative() {
        AdsApp.answer(() -> onConsentResult(true));
    }

    static native void onConsentResult(boolean consented);
}
