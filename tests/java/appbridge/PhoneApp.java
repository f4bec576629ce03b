package appbridge;

import java.nio.file.Files;
import java.nio.file.Path;
import java.util.Arrays;
import java.util.Comparator;
import java.util.function.BooleanSupplier;
import java.util.stream.IntStream;

/** A phone's app without a phone: loads the library as it is shipped, and plays the game by touches. */
public class PhoneApp {
    private static final int WIDTH = 640, HEIGHT = 960;
    private static final String CREATURES = "SELECT count(*) FROM my_product";
    private static final String GEMS = "SELECT amount FROM resources WHERE resid=3";

    private static Path folder;

    // -- Phone.cpp

    static native boolean newContext(int width, int height);

    static native void makeOwnPictures();

    static native boolean hasOwnPictures();

    static native int[] pixels(int width, int height);

    static native int ask(String file, String question);

    // -- the run

    /** Arguments: the game's library, the library of Phone.cpp, and the assets. */
    public static void run(String[] arguments) throws Exception {
        System.load(arguments[0]);
        System.load(arguments[1]);
        folder = Files.createTempDirectory("emberkeep");
        try {
            start(arguments[2]);
            openShaftAndBuyCreature();
            buyCreatureByVideo();
            loseContext();
        } finally {
            Files.walk(folder).sorted(Comparator.reverseOrder()).forEach(file -> file.toFile().delete());
        }
        System.out.println("All well");
    }

    private static void start(String assets) {
        AdsApp.round = 0;
        FirebaseManager.remote.put("isDerudiAdBuyEnabled", "1");
        GameSurface.drawFrame(1); // too early: nothing happens
        GameSurface.prepare(assets, folder.toString(), "en", "13.62");
        GameSurface.storeText("deviceOsVersion", "13");
        newSurface(WIDTH, HEIGHT);
        GameSurface.drawFrame(0);
        check("the loading scene is drawn", colours() > 1000);
        playUntil("the main scene", () -> settings().contains("firstTimePlayTimeStamp"));
        AdsApp.answer(() -> FirebaseManager.onRemoteFetchComplete(true));
        play(2);
        GameSurface.drawFrame(Double.POSITIVE_INFINITY); // counts as 0
    }

    private static void openShaftAndBuyCreature() {
        GameSurface.onFingerDown(0, 320, 700);
        GameSurface.onFingerMoved(0, 320, 400);
        for (int frame = 0; frame < 83; ++frame) // the builder walks to where shaft and creatures are sold
            GameSurface.drawFrame(1 / 60.0);
        GameSurface.onFingerUp(0, 320, 400);
        playUntil("shaft 1 is open", () -> saved("SELECT item_my_level FROM idle_my_item WHERE idle_item_id=3001") == 1);
        tap(320, 700);
        GameSurface.onFingerDown(0, 497, 228);
        GameSurface.onFingerCancelled(0, 497, 228);
        check("a cancelled finger buys nothing", saved(CREATURES) == 0);
        tap(497, 228);
        check("a creature is bought", saved(CREATURES) == 1);
    }

    private static void buyCreatureByVideo() {
        play(10);
        halveSurface();
        int gems = saved(GEMS);
        tap(160, 350);
        tap(248, 145);
        GameSurface.onPaused(); // the ad covers the app
        GameSurface.onResumed();
        playUntil("the video has paid", () -> saved(CREATURES) == 2);
        check("the creature was free", saved(GEMS) == gems);
    }

    /** The game keeps the size of its first surface, so picture and touches are scaled to a smaller one. */
    private static void halveSurface() {
        GameSurface.drawFrame(0);
        int[] whole = pixels(WIDTH, HEIGHT);
        newSurface(WIDTH / 2, HEIGHT / 2);
        GameSurface.drawFrame(0);
        int[] half = pixels(WIDTH / 2, HEIGHT / 2);
        long alike = IntStream.range(0, half.length)
                .filter(i -> Math.abs((half[i] & 255) - (whole[i / (WIDTH / 2) * 2 * WIDTH + i % (WIDTH / 2) * 2] & 255)) < 32)
                .count();
        check("a smaller surface shows the whole picture", alike > half.length * 0.8);
    }

    private static void loseContext() {
        newSurface(WIDTH, HEIGHT);
        GameSurface.onPaused();
        check("the play time is stored", settings().contains("totalSessionTimeKey"));
        GameSurface.drawFrame(1);
        int[] before = pixels(WIDTH, HEIGHT);
        check("there is a new context", newContext(WIDTH, HEIGHT));
        makeOwnPictures();
        GameSurface.onSurface(WIDTH, HEIGHT, 0, 0);
        check("the app's own pictures stay", hasOwnPictures());
        GameSurface.drawFrame(1);
        check("the same picture in a new context", colours() > 1000 && Arrays.equals(before, pixels(WIDTH, HEIGHT)));
        GameSurface.onResumed();
        play(1);
        check("the game goes on", !Arrays.equals(before, pixels(WIDTH, HEIGHT)) && !GameSurface.hasQuit);
    }

    // -- hands and eyes

    private static void newSurface(int width, int height) {
        check("there is a context", newContext(width, height));
        GameSurface.onSurface(width, height, 0, 0);
    }

    private static void play(double seconds) {
        for (double time = 0; time < seconds; time += 0.5)
            GameSurface.drawFrame(0.5);
    }

    /** The start-up and the ad networks run on threads of their own, in real time. */
    private static void playUntil(String what, BooleanSupplier isReached) {
        for (long end = System.currentTimeMillis() + 20_000; !isReached.getAsBoolean(); play(0.5))
            check(what, System.currentTimeMillis() < end);
    }

    private static void tap(double x, double y) {
        GameSurface.onFingerDown(0, x, y);
        GameSurface.onFingerUp(0, x, y);
        play(0.5);
    }

    private static long colours() {
        return Arrays.stream(pixels(WIDTH, HEIGHT)).distinct().count();
    }

    private static int saved(String question) {
        return ask(folder.resolve("scores.sqlite").toString(), question);
    }

    private static String settings() {
        try {
            return Files.readString(folder.resolve("settings.txt"));
        } catch (java.io.IOException notYet) {
            return "";
        }
    }

    private static void check(String what, boolean isSo) {
        if (!isSo)
            throw new AssertionError("not so: " + what);
    }
}
