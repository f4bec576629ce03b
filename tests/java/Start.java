import java.net.URL;
import java.net.URLClassLoader;
import java.nio.file.Path;

/**
 * Starts the host app as a phone does: its classes belong to a class loader of their own, which threads that Java
 * didn't start know nothing of. Arguments: folder of the app's classes, the game's library, the
 * one with the callbacks of this test.
 */
public class Start {
    public static void main(String[] arguments) throws Exception {
        URL[] folders = {Path.of(arguments[0]).toUri().toURL()};
        ClassLoader loader = new URLClassLoader(folders, null);
        Thread.currentThread().setContextClassLoader(loader);
        loader.loadClass("appbridge.HostApp")
                .getMethod("run", String.class, String.class)
                .invoke(null, arguments[1], arguments[2]);
    }
}
