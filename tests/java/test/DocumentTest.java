import com.qz.ni.NativeInterface;
import java.nio.file.Files;
import java.nio.file.Path;

public class DocumentTest {
    private static final NativeInterface NATIVE = Engine.NATIVE;

    // What is asked about passwords.
    private static final int SET_WRITE_PASSWORD = -1;
    private static final int CHECK_WRITE_PASSWORD = 0;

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

    /** The file has only a hash of the password, and the document is protected all the same. */
    @Test
    public void tellsThatADocumentIsWriteProtected() throws Exception {
        int plain = Engine.open(Files.writeString(Engine.FOLDER.resolve("free.txt"), "Hello\n"));
        Check.that(!NATIVE.hasWritePassword(Engine.WORD, plain), "no protection");
        NATIVE.password(Engine.WORD, plain, "abc", SET_WRITE_PASSWORD);
        Check.that(NATIVE.hasWritePassword(Engine.WORD, plain), "a new protection");
        Path saved = Engine.FOLDER.resolve("protected.docx");
        NATIVE.save(Engine.WORD, plain, saved.toString(), Engine.DOCX);
        Check.equal(0.0, Engine.await(Engine.EXPORT_ENDED).second);
        NATIVE.close(Engine.WORD, plain);

        int docId = Engine.open(saved);
        Check.that(NATIVE.hasWritePassword(Engine.WORD, docId), "protection in the file");
        Check.that(!NATIVE.password(Engine.WORD, docId, "abd", CHECK_WRITE_PASSWORD), "a refusal");
        Check.that(NATIVE.password(Engine.WORD, docId, "abc", CHECK_WRITE_PASSWORD), "a match");
        NATIVE.close(Engine.WORD, docId);
        Check.that(!NATIVE.hasWritePassword(Engine.WORD, docId), "no document");
    }
}
