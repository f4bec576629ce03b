package appbridge;

import java.util.ArrayList;
import java.util.Collections;
import java.util.List;

/** A small host app: loads the game's library, calls it from several threads and answers its calls. */
public class HostApp {
    // -- what the game calls

    private static final List<String> received = Collections.synchronizedList(new ArrayList<>());

    static void receive(String text) {
        received.add(text);
    }

    static String echo(String text) {
        return text;
    }

    static String describe(String text, int whole, boolean truth, double real) {
        return text + " " + whole + " " + truth + " " + real;
    }

    static boolean isYes(String text) {
        return text.equals("yes");
    }

    static String nothing() {
        return null;
    }

    static String fail() {
        throw new IllegalStateException("on purpose");
    }

    // -- callbacks of this test, in tests/java/Callbacks.cpp

    static native void onText(String text);

    static native void onTextForOtherThread(String text);

    static native void onQuestions();

    static native void onArrival(int thread, int number);

    static native void onFrame();

    // -- checks

    /** Arguments: the game's library, and the library with the callbacks of this test. */
    public static void run(String[] libraries) throws Exception {
        for (String library : libraries)
            System.load(library);
        onFrame(); // from now on this is the game's main thread
        expect("first frame", "0 in order");

        String[] texts = {"", "plain", "é€", "😃 and 👩‍🚒", "with \0 inside", "x".repeat(100_000)};
        for (String text : texts) {
            onText(text);
            expect("text", text);
            onTextForOtherThread(text);
            expect("text of a thread that has ended", text);
        }
        onText(null);
        expect("null", "");
        onText("half \uD83D a pair");
        expect("broken text", "half \uFFFD a pair");

        onQuestions();
        expect("answers", "a 7 true 0.25", "yes: true, no: false", "null: ''", "exception: ''", "class: ''",
                "method: ''", "descriptor: false", "class again: ''", "method again: ''");

        List<Thread> threads = new ArrayList<>();
        for (int i = 0; i < 4; i++) {
            int thread = i;
            threads.add(new Thread(() -> {
                for (int number = 0; number < 250; number++) {
                    onArrival(thread, number);
                    onText("from " + thread);
                }
            }));
        }
        threads.forEach(Thread::start);
        for (Thread thread : threads)
            thread.join();
        check("calls of four threads", 1000, received.size());
        received.clear();
        onFrame();
        expect("main thread", "1000 in order");
        System.out.println("All well");
    }

    private static void expect(String what, String... texts) {
        check(what, List.of(texts), List.copyOf(received));
        received.clear();
    }

    private static void check(String what, Object expected, Object found) {
        if (!expected.equals(found))
            throw new AssertionError(what + ": expected " + expected + ", found " + found);
    }
}
