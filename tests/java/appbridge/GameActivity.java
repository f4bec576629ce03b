package appbridge;

/** The activity, as far as it deals with notifications. */
public class GameActivity {
    /**
     * In `delay` seconds from now. When `isFile` is "true", `image` is a file below the writable folder,
     * otherwise one of the assets.
     */
    static void showLocalNotification(String title, String message, int delay, int id,
            String image, String isFile, boolean repeat) {
        ServicesApp.note("showLocalNotification", title, message, delay, id, image, isFile, repeat);
    }

    static void cancelLocalNotification(int id) {
        ServicesApp.note("cancelLocalNotification", id);
    }

    static native void onNotificationReceived(int id, String text);

    static native void onNotificationClicked(int id);
}
