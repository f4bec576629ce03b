package appbridge;

import java.util.Set;
import java.util.concurrent.ConcurrentHashMap;

/**
 * A network's place for ads. It has one ad in each round of the test, and answers from its own threads; a
 * real network also reports when it has none.
 */
public class AdSlot {
    private final Runnable loaded;
    private final Runnable[] shown;
    private final Set<String> ready = ConcurrentHashMap.newKeySet();
    private int filledIn = -1;

    public AdSlot(Runnable loaded, Runnable... shown) {
        this.loaded = loaded;
        this.shown = shown;
    }

    public void load(String unit) {
        if (filledIn == AdsApp.round)
            return;
        filledIn = AdsApp.round;
        AdsApp.answer(() -> ready.add(unit), loaded);
    }

    public boolean isLoaded(String unit) {
        return ready.contains(unit);
    }

    public void show(String unit) {
        if (ready.remove(unit)) {
            AdsApp.note("show");
            AdsApp.answer(shown);
        }
    }

    public static void nothing() {}
}
