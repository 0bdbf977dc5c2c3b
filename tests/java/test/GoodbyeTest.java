import com.qz.ni.NativeInterface;
import java.nio.file.Files;
import java.nio.file.Path;

public class GoodbyeTest {
    private static final NativeInterface NATIVE = Engine.NATIVE;

    @Test
    public void endsEventsUntilTheApplicationIsBack() throws Exception {
        Path file = Files.writeString(Engine.FOLDER.resolve("last.txt"), "Words\n");
        int docId = Engine.open(file);
        Engine.WRITE.layout(docId, false, 0);
        NATIVE.unload();
        NATIVE.unload();
        try {
            while (NATIVE.takeEvent(0) != null) {
                // Those of before.
            }
            Check.that(Engine.WRITE.replaceText(docId, 0, 5, "Bye", 3, 0, false, true), "an edit");
            Check.equal("Bye", Engine.WRITE.getText(docId, 0, 3));
            Check.equal(null, NATIVE.takeEvent(0));
        } finally {
            Check.that(Engine.load(), "an engine that starts again");
        }
        Check.equal("Bye", Engine.WRITE.getText(docId, 0, 3));
        NATIVE.close(Engine.WORD, docId);
        NATIVE.close(Engine.WORD, Engine.open(file));
    }
}
