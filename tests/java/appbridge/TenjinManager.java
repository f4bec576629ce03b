package appbridge;

/** The service that attributes installs to ads. */
public class TenjinManager {
    static void initTenjin(String key) {
        ServicesApp.note("initTenjin", key);
    }
}
