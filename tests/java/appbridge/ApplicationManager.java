package appbridge;

/** What the services ask about the device. */
public class ApplicationManager {
    static String getDeviceOSVersion() {
        return "13";
    }

    static String getUserCountryCode() {
        return "US";
    }

    static boolean isGameInstalledWithPackageName(String packageId) {
        return false;
    }

    static void startInstalledGameWithPackageName(String packageId) {}

    static void startGameFromPlayStoreWithPackageName(String packageId, String referrer) {}
}
