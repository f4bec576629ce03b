package appbridge;

/** What the services ask about the device. */
public class ApplicationManager {
    static String getDeviceOSVersion() {
        return "13";
    }

    static String getUserCountryCode() {
        return "US";
    }
}
