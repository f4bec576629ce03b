package appbridge;

/** The ad network that hears every analytics event. */
public class FBAudienceNetworkManager {
    static void sendAnalyticsEvent(String name, String p1, String p2, int value) {
        ServicesApp.note("sendAnalyticsEvent", name, p1, p2, value);
    }
}
