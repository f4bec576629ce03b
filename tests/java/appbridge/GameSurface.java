package appbridge;

/** The game's view; HOSTING.md tells when each method is called. */
public class GameSurface {
    static native void prepare(String assetFolder, String writableFolder, String language, String appVersion);

    static native void storeText(String key, String text);

    static native void onSurface(int width, int height, int top, int bottom);

    static native void drawFrame(double seconds);

    static native void onPaused();

    static native void onResumed();

    static native void onFingerDown(int finger, double x, double y);

    static native void onFingerMoved(int finger, double x, double y);

    static native void onFingerUp(int finger, double x, double y);

    static native void onFingerCancelled(int finger, double x, double y);

    static native void onBackKey();

    // -- what the game calls

    static boolean hasQuit;

    static void vibrate() {}

    static void keepScreenOn(boolean on) {}

    static void openUrl(String url) {}

    static void quit() {
        hasQuit = true;
    }
}
