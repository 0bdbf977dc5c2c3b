import com.qz.common.font.AndroidFontManager;
import com.qz.ni.NativeEvent;
import com.qz.ni.NativeInterface;
import com.qz.velmoro.write.ni.WriteInterface;
import java.io.IOException;
import java.lang.reflect.Field;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.ArrayList;
import java.util.Comparator;
import java.util.List;

/** The engine, started as an application does it, and the steps that tests share. */
final class Engine {
    /** The word processor's module type. */
    static final int WORD = 0;

    static final int IMPORT_ENDED = 2;
    static final int EXPORT_ENDED = 25;
    static final int CHARTS_ENDED = 33;
    static final int SESSION_CREATED = 44;

    /** The number of the file format. */
    static final int DOCX = 161;

    static final int RESOLUTION = 240;
    private static final long PATIENCE = 60_000;

    static final AndroidFontManager FONTS = AndroidFontManager.getInstance();
    static final NativeInterface NATIVE = NativeInterface.getInstance();
    static final WriteInterface WRITE = WriteInterface.getInstance();

    /** Deleted with all that it holds when the machine ends. */
    static final Path FOLDER = makeFolder();

    private static final List<Integer> OPENED = new ArrayList<>();

    static {
        load();
        startFonts();
    }

    private Engine() {}

    static boolean load() {
        return NATIVE.load(RESOLUTION, 0, 0, "en-US", "en-US", "en-US");
    }

    /** The next event with the code; what comes before it is forgotten. */
    static NativeEvent await(int code) throws InterruptedException {
        for (;;) {
            NativeEvent event = NATIVE.takeEvent(PATIENCE);
            Check.that(event != null, "event " + code);
            if (event.code == code) {
                return event;
            }
        }
    }

    /** Answers the id of the document once it has been read. */
    static int open(Path path) throws InterruptedException {
        String file = path.toString();
        NATIVE.open(WORD, file, null, NATIVE.getFileType(WORD, file), null, FOLDER + "/", true);
        int docId = await(SESSION_CREATED).docId;
        OPENED.add(docId);
        NativeEvent end = await(IMPORT_ENDED);
        Check.equal(docId, end.docId);
        Check.equal(0.0, end.second);
        return docId;
    }

    /** Those that the last test has left open. */
    static void closeDocuments() {
        OPENED.forEach(docId -> NATIVE.close(WORD, docId));
        OPENED.clear();
    }

    /** The fields of a record of the host with their values. */
    static String describe(Object record) throws IllegalAccessException {
        StringBuilder text = new StringBuilder();
        for (Field field : record.getClass().getFields()) {
            text.append(field.getName()).append('=').append(field.get(record)).append(' ');
        }
        return text.toString();
    }

    private static void startFonts() {
        String storage = FOLDER + "/";
        if (!FONTS.initialize(storage)) {
            FONTS.build(storage);
            Check.that(FONTS.initialize(storage), "fonts");
        }
    }

    private static Path makeFolder() {
        try {
            Path folder = Files.createTempDirectory("java-host");
            Runtime.getRuntime().addShutdownHook(new Thread(() -> delete(folder)));
            return folder;
        } catch (IOException error) {
            throw new ExceptionInInitializerError(error);
        }
    }

    private static void delete(Path folder) {
        try (var files = Files.walk(folder)) {
            files.sorted(Comparator.reverseOrder()).forEach(file -> file.toFile().delete());
        } catch (IOException error) {
            System.err.println(error);
        }
    }
}
