import android.os.Debug;
import com.qz.velmoro.ni.AndroidInterface;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.function.BooleanSupplier;

public class PdfTest {
    private static final int WRITTEN = 10;
    private static final int CANCELLED = 11;
    private static final int OUT_OF_MEMORY = 12;

    /** What an application hands over to be asked whether to go on. */
    public record Cancellation(BooleanSupplier answer) {
        public boolean isCanceled() {
            return answer.getAsBoolean();
        }
    }

    private final Path file = Engine.FOLDER.resolve("pages.pdf");
    private final int docId;

    public PdfTest() throws Exception {
        docId = Engine.open(Files.writeString(Engine.FOLDER.resolve("printed.txt"), "Words\n"));
        Engine.WRITE.layout(docId, false, 0);
    }

    @Test
    public void writesPagesUntilItIsCancelled() throws Exception {
        for (boolean inBackground : new boolean[] {false, true}) {
            export(inBackground, null, WRITTEN);
            export(inBackground, new Cancellation(() -> false), WRITTEN);
            export(inBackground, new Cancellation(() -> true), CANCELLED);
            export(inBackground, new Cancellation(() -> {
                throw new IllegalStateException("expected by this test");
            }), WRITTEN);
        }
    }

    @Test
    public void leavesThePhoneItsMemory() throws Exception {
        Debug.setNativeHeapAllocatedSize(395L << 20);
        try {
            Check.equal(OUT_OF_MEMORY, Engine.NATIVE.saveAsPDF(Engine.WORD, docId, file.toString(),
                    0, 1, false));
        } finally {
            Debug.setNativeHeapAllocatedSize(0);
        }
        Check.that(!Files.exists(file), "no file");
    }

    private void export(boolean inBackground, Object cancellation, int expected) throws Exception {
        int answer = AndroidInterface.getInstance().savePDFPages(Engine.WORD, docId,
                file.toString(), new int[] {0}, inBackground, cancellation);
        Check.equal(inBackground ? WRITTEN : expected, answer);
        Check.equal((double) expected, Engine.await(Engine.EXPORT_ENDED).second);
        Check.equal(expected == WRITTEN, Files.deleteIfExists(file));
    }
}
