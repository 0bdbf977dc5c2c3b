import com.qz.ni.NativeInterface;
import java.nio.file.Files;

public class GoodbyeTest {
    private static final NativeInterface NATIVE = Engine.NATIVE;

    @Test(last = true)
    public void endsEventsButNotTheEngine() throws Exception {
        int docId = Engine.open(Files.writeString(Engine.FOLDER.resolve("last.txt"), "Words\n"));
        Engine.WRITE.layout(docId, false, 0);
        NATIVE.unload();
        NATIVE.unload();
        while (NATIVE.takeEvent(0) != null) {
            // Those of before.
        }
        Check.that(Engine.WRITE.replaceText(docId, 0, 5, "Bye", 3, 0, false, true), "an edit");
        Check.equal("Bye", Engine.WRITE.getText(docId, 0, 3));
        NATIVE.close(Engine.WORD, docId);
        Check.equal(null, NATIVE.takeEvent(0));
    }
}
