import android.graphics.Bitmap;
import android.view.Surface;
import com.qz.common.font.MainActivity;
import com.qz.velmoro.ni.AndroidInterface;
import java.lang.reflect.Array;
import java.lang.reflect.InvocationTargetException;
import java.lang.reflect.Method;
import java.lang.reflect.Modifier;
import java.nio.file.Files;
import java.util.ArrayList;
import java.util.Comparator;
import java.util.List;
import java.util.Set;
import java.util.stream.Stream;

/** Calls every native method with what no application should say. */
public class NonsenseTest {
    private static final AndroidInterface ANDROID = AndroidInterface.getInstance();
    private static final int[] NUMBERS = {0, -1, 1, Integer.MAX_VALUE, Integer.MIN_VALUE};
    private static final float[] FRACTIONS = {0, -1, Float.NaN, Float.MAX_VALUE,
        Float.NEGATIVE_INFINITY};
    /** These begin or end what tests share. */
    private static final Set<String> LEFT_OUT = Set.of("open", "close", "unload", "uninitialize",
            "uninitializeForWrite");

    @Test
    public void isBorneWithoutADocument() throws Exception {
        callAll(-1, Engine.FONTS, Engine.NATIVE, Engine.WRITE, ANDROID, new MainActivity());
    }

    @Test
    public void isBorneWithoutFonts() throws Exception {
        Engine.FONTS.uninitialize();
        callAll(-1, Engine.NATIVE, Engine.WRITE, ANDROID);
        Engine.NATIVE.open(Engine.WORD, "a.txt", null, 0, null, null, false);
        Check.that(Engine.FONTS.initialize(Engine.FOLDER + "/"), "the fonts of before");
    }

    @Test
    public void isBorneByADocument() throws Exception {
        int docId = Engine.open(Files.writeString(Engine.FOLDER.resolve("a.txt"), "Some words\n"));
        Engine.WRITE.layout(docId, false, 0);
        callAll(docId, Engine.NATIVE, Engine.WRITE, ANDROID);
        Engine.NATIVE.close(Engine.WORD, docId);
    }

    private static void callAll(int docId, Object... hosts) throws Exception {
        List<String> missing = new ArrayList<>();
        for (Object host : hosts) {
            List<Method> methods = Stream.of(host.getClass().getDeclaredMethods())
                    .filter(method -> Modifier.isNative(method.getModifiers()))
                    .filter(method -> !LEFT_OUT.contains(method.getName()))
                    .sorted(Comparator.comparing(Method::getName))
                    .toList();
            for (Method method : methods) {
                for (int round = 0; round < NUMBERS.length; ++round) {
                    try {
                        method.invoke(host, makeArguments(host, method, round, docId));
                    } catch (InvocationTargetException error) {
                        missing.add(error.getCause().toString());
                        break;
                    }
                }
            }
        }
        Check.equal(List.of(), missing);
    }

    private static Object[] makeArguments(Object host, Method method, int round, int docId)
            throws ReflectiveOperationException {
        Class<?>[] types = method.getParameterTypes();
        Object[] arguments = new Object[types.length];
        for (int i = 0; i < types.length; ++i) {
            arguments[i] = makeArgument(types[i], round);
        }
        // Most take a document's id: first, or behind the type of the module.
        int place = host == Engine.WRITE ? 0 : 1;
        if (host != Engine.FONTS && types.length > place && types[place] == int.class) {
            arguments[0] = Engine.WORD;
            arguments[place] = docId;
        }
        return arguments;
    }

    /** Objects are null at first, and then as they were made. */
    private static Object makeArgument(Class<?> type, int round)
            throws ReflectiveOperationException {
        if (type == int.class) {
            return NUMBERS[round];
        } else if (type == float.class) {
            return FRACTIONS[round];
        } else if (type == boolean.class) {
            return round % 2 == 1;
        } else if (round == 0) {
            return null;
        } else if (type == String.class) {
            return round == 1 ? "" : Engine.FOLDER + "/\uD83D";
        } else if (type.isArray()) {
            return Array.newInstance(type.getComponentType(), round - 1);
        } else if (type == Bitmap.class) {
            return Bitmap.createBitmap(round, round, Bitmap.Config.values()[round % 2], round);
        } else if (type == Surface.class) {
            return new Surface(round, round, round);
        }
        return type.getConstructor().newInstance();
    }
}
