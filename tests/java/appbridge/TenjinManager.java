package appbridge;

/** Attribution. */
public class TenjinManager {
    static void initTenjin(String key) {
        ServicesApp.note("initTenjin", key);
    }
}
