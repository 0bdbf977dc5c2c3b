import com.qz.ni.NativeInterface;
import java.nio.file.Files;
import java.nio.file.Path;

public class DocumentTest {
    private static final NativeInterface NATIVE = Engine.NATIVE;

    @Test
    public void opensFilesWithAnyName() throws Exception {
        for (String name : new String[] {"letter.txt", "Grüße 😀.txt"}) {
            Path path = Files.writeString(Engine.FOLDER.resolve(name), "Hello 😀\n");
            int before = NATIVE.getDocumentOpenCount();
            int docId = Engine.open(path);
            Check.equal(before + 1, NATIVE.getDocumentOpenCount());
            Check.that(NATIVE.getPosition(Engine.WORD, docId) != null, "a position");
            NATIVE.close(Engine.WORD, docId);
            Check.equal(null, NATIVE.getPosition(Engine.WORD, docId));
        }
    }
}
