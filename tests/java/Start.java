import java.net.URL;
import java.net.URLClassLoader;
import java.nio.file.Path;
import java.util.Arrays;

/**
 * Starts the host app as a phone does: its classes belong to a class loader of their own, unknown to threads
 * that Java didn't start. Arguments: folder of the app's classes, the class to run, and the arguments of that
 * class.
 */
public class Start {
    public static void main(String[] arguments) throws Exception {
        URL[] folders = {Path.of(arguments[0]).toUri().toURL()};
        ClassLoader loader = new URLClassLoader(folders, null);
        Thread.currentThread().setContextClassLoader(loader);
        loader.loadClass("appbridge." + arguments[1])
                .getMethod("run", String[].class)
                .invoke(null, (Object) Arrays.copyOfRange(arguments, 2, arguments.length));
    }
}
