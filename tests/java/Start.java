import java.net.URL;
import java.net.URLClassLoader;
import java.nio.file.Path;
import java.util.Arrays;

/**
 * Starts the host app as a phone does: its classes belong to a class loader of their own, which threads that Java
 * didn't start know nothing of. Arguments: folder of the app's classes, the class to run, and
 * what that one takes.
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
