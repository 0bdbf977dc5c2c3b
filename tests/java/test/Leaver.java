import com.qz.ni.NativeEvent;
import java.nio.file.Files;
import java.nio.file.Path;

/** An application that ends while its pages are being written. */
public final class Leaver {
    static final String LAST_WORDS = "bye";
    private static final int DOCUMENT_COUNT = 4;
    private static final int WORD_COUNT = 20_000;

    private Leaver() {}

    public static void main(String[] arguments) throws Exception {
        // The library is the first to be loaded, and so the last to end.
        System.loadLibrary("probe");
        Path file = Files.writeString(Engine.FOLDER.resolve("left.txt"),
                "Words ".repeat(WORD_COUNT));
        int[] docIds = new int[DOCUMENT_COUNT];
        for (int i = 0; i < DOCUMENT_COUNT; ++i) {
            docIds[i] = Engine.open(file);
            Engine.WRITE.layout(docIds[i], false, 0);
        }
        for (int docId : docIds) {
            Engine.NATIVE.saveAsPDF(Engine.WORD, docId,
                    Engine.FOLDER.resolve(docId + ".pdf").toString(), 0,
                    Engine.WRITE.getTotalPageCount(docId) - 1, true);
        }
        Engine.await(NativeEvent.EXPORT_PROGRESS);
        System.out.println(LAST_WORDS);
        System.exit(0);
    }
}
