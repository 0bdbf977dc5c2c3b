import java.io.File;
import java.lang.reflect.InvocationTargetException;
import java.lang.reflect.Method;
import java.util.Comparator;
import java.util.List;
import java.util.jar.JarFile;
import java.util.stream.Stream;

/** Runs the tests of the jar, each on a new object of its class, and reports as GoogleTest does. */
public final class TestRunner {
    private TestRunner() {}

    /** Takes a part of the names of the tests that are to run; without it, all do. */
    public static void main(String[] arguments) throws Exception {
        String wanted = arguments.length > 0 ? arguments[0] : "";
        int runCount = 0;
        int failureCount = 0;
        List<Method> tests = findTestClasses().stream()
                .flatMap(type -> Stream.of(type.getMethods()))
                .filter(method -> method.isAnnotationPresent(Test.class))
                .filter(method -> getName(method).contains(wanted))
                .sorted(Comparator.comparing(TestRunner::getName))
                .toList();
        for (Method test : tests) {
            ++runCount;
            failureCount += run(test) ? 0 : 1;
        }
        System.out.println(runCount + " tests, " + failureCount + " failed");
        // Threads of the engine must not keep the machine alive.
        System.exit(runCount > 0 && failureCount == 0 ? 0 : 1);
    }

    private static List<Class<?>> findTestClasses() throws Exception {
        String jar = new File(TestRunner.class.getProtectionDomain().getCodeSource().getLocation()
                .toURI()).getPath();
        try (JarFile file = new JarFile(jar)) {
            List<String> names = file.stream()
                    .map(entry -> entry.getName())
                    .filter(name -> name.endsWith("Test.class") && !name.equals("Test.class"))
                    .map(name -> name.substring(0, name.length() - ".class".length()))
                    .toList();
            Class<?>[] types = new Class<?>[names.size()];
            for (int i = 0; i < types.length; ++i) {
                types[i] = Class.forName(names.get(i).replace('/', '.'));
            }
            return List.of(types);
        }
    }

    private static String getName(Method test) {
        return test.getDeclaringClass().getSimpleName() + "." + test.getName();
    }

    private static boolean run(Method test) throws ReflectiveOperationException {
        String name = getName(test);
        System.out.println("[ RUN      ] " + name);
        long start = System.nanoTime();
        Throwable failure = null;
        try {
            test.invoke(test.getDeclaringClass().getConstructor().newInstance());
        } catch (InvocationTargetException error) {
            failure = error.getCause();
            failure.printStackTrace(System.out);
        } finally {
            Engine.closeDocuments();
        }
        long milliseconds = (System.nanoTime() - start) / 1_000_000;
        System.out.println((failure == null ? "[       OK ] " : "[  FAILED  ] ") + name + " ("
                + milliseconds + " ms)");
        return failure == null;
    }
}
