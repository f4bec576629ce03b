package appbridge;

/** What the game asks about the device and the app, and what it tells the system to do. */
public class ApplicationManager {
    static String getApplicationPackageName() {
        return "com.ludobrite.emberkeep";
    }

    static String getDeviceUDID() {
        return "0123456789abcdef";
    }

    static String getDeviceOSVersion() {
        return "13";
    }

    static String getDeviceName() {
        return "Sample";
    }

    static String getUserCountryCode() {
        return "US";
    }

    /** Offline, some ads pay fewer gems. */
    static boolean isConnectedToInternet() {
        return true;
    }

    // -- for the app's own records of this user, such as crash reports

    static void setUserIdentifier(String id) {}

    static void setUserEmail(String email) {}

    static void setUserName(String name) {}

    static void setString(String key, String value) {}

    static void log(String message, String source) {}

    // -- sibling games and the store

    static boolean isGameInstalledWithPackageName(String packageId) {
        return false;
    }

    static void startInstalledGameWithPackageName(String packageId) {}

    static void startGameFromPlayStoreWithPackageName(String packageId, String referrer) {}

    /** The store's rating prompt, on systems below version 5. */
    static void showPopUpRate() {}

    /** The review inside the app, from version 5 on. */
    static void inAppReview() {}
}
