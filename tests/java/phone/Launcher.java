import java.net.URL;
import java.net.URLClassLoader;
import java.nio.file.Path;
import java.util.Arrays;

/**
 * Starts an application as a phone does: its classes have a loader of their own, so that threads
 * which the application didn't start can't find them.
 */
public final class Launcher {
    private Launcher() {}

    /** Takes the jars with colons between them, the main class and its arguments. */
    public static void main(String[] arguments) throws Exception {
        String[] jars = arguments[0].split(":");
        URL[] urls = new URL[jars.length];
        for (int i = 0; i < jars.length; ++i) {
            urls[i] = Path.of(jars[i]).toUri().toURL();
        }
        Object rest = Arrays.copyOfRange(arguments, 2, arguments.length);
        ClassLoader loader = new URLClassLoader(urls);
        Thread.currentThread().setContextClassLoader(loader);
        loader.loadClass(arguments[1]).getMethod("main", String[].class).invoke(null, rest);
    }
}
