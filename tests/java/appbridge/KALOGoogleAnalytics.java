package appbridge;

/** The second analytics service. */
public class KALOGoogleAnalytics {
    static void initGoogleAnalytics() {
        ServicesApp.note("initGoogleAnalytics");
    }

    static void sendGoogleAnalyticsEvent(String name, String p1, String p2, int value) {
        ServicesApp.note("sendGoogleAnalyticsEvent", name, p1, p2, value);
    }
}
