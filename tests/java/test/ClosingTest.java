import com.qz.ni.NativeInterface;
import com.qz.velmoro.ni.AndroidInterface;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.concurrent.atomic.AtomicBoolean;

public class ClosingTest {
    private static final int ROUNDS = 200;
    private static final int EXPORTS = 3;

    private final NativeInterface phone = Engine.NATIVE;
    private final Path file;

    public ClosingTest() throws Exception {
        file = Files.writeString(Engine.FOLDER.resolve("closed.txt"), "Some words\n".repeat(100));
    }

    /** A host that closes in the background meets this at every wrong moment. */
    @Test
    public void letsThePhoneTurn() throws Exception {
        AtomicBoolean isDone = new AtomicBoolean();
        Thread turning = new Thread(() -> {
            while (!isDone.get()) {
                phone.onSizeChanged(600, 800);
                phone.onSizeChanged(800, 600);
            }
        });
        turning.start();
        try {
            for (int round = 0; round < ROUNDS; ++round) {
                phone.close(Engine.WORD, Engine.open(file));
            }
        } finally {
            isDone.set(true);
            turning.join();
        }
    }

    @Test
    public void letsPagesBeExported() throws Exception {
        String pages = Engine.FOLDER.resolve("closed.pdf").toString();
        for (int round = 0; round < ROUNDS; ++round) {
            int docId = Engine.open(file);
            Engine.WRITE.layout(docId, false, 0);
            Thread exporting = new Thread(() -> {
                for (int export = 0; export < EXPORTS; ++export) {
                    AndroidInterface.getInstance().savePDFPages(Engine.WORD, docId, pages,
                            new int[] {0}, true, null);
                }
            });
            exporting.start();
            phone.close(Engine.WORD, docId);
            exporting.join();
            Check.equal(null, phone.getPosition(Engine.WORD, docId));
        }
    }
}
