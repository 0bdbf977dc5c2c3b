import com.qz.ni.NativeInterface;
import com.qz.ni.Range;
import com.qz.velmoro.write.ni.WriteInterface;
import com.qz.velmoro.write.ni.ui.RunFormatStatus;
import java.nio.file.Files;
import java.nio.file.Path;

public class EditingTest {
    private static final NativeInterface NATIVE = Engine.NATIVE;
    private static final WriteInterface WRITE = Engine.WRITE;

    @Test
    public void typesUndoesAndSaves() throws Exception {
        int docId = Engine.open(Files.writeString(Engine.FOLDER.resolve("old.txt"), "Hello\n"));
        WRITE.layout(docId, false, 0);
        Range caret = new Range();
        WRITE.setRange(docId, 5, 5);
        WRITE.getRange(docId, caret);
        Check.that(caret.mValid && caret.mStart == 5 && caret.mEnd == 5, "a caret behind the word");

        // The length says how much of the text is meant, and may say too much.
        WRITE.replaceText(docId, 5, 5, " 😀, wörld!", 100, 0, false, true);
        Check.equal("Hello 😀, wörld!", WRITE.getText(docId, 0, 16));
        Check.that(WRITE.canUndo(docId), "something to undo");
        NATIVE.undo(Engine.WORD, docId, 1, true);
        Check.equal("Hello", WRITE.getText(docId, 0, 5));
        Check.equal("\n", WRITE.getText(docId, 5, 1));
        NATIVE.redo(Engine.WORD, docId, 1, true);

        Path saved = Engine.FOLDER.resolve("new 😀.docx");
        NATIVE.save(Engine.WORD, docId, saved.toString(), Engine.DOCX);
        Check.equal(0.0, Engine.await(Engine.EXPORT_ENDED).second);
        NATIVE.close(Engine.WORD, docId);
        int again = Engine.open(saved);
        Check.equal("Hello 😀, wörld!", WRITE.getTextInBody(again, 0, 16));
        NATIVE.close(Engine.WORD, again);
    }

    @Test
    public void undoesPreviewsThatWereLeftStanding() throws Exception {
        int docId = Engine.open(Files.writeString(Engine.FOLDER.resolve("tried.txt"), "Hello\n"));
        WRITE.layout(docId, false, 0);
        WRITE.replaceText(docId, 0, 5, "One two", 7, 0, false, true);
        NATIVE.setPreviewUndoMode(Engine.WORD, docId);
        WRITE.replaceText(docId, 0, 7, "X", 1, 0, false, true);
        NATIVE.setMainUndoMode(Engine.WORD, docId, false);
        for (String text : new String[] {"One two\n", "Hello\n"}) {
            NATIVE.undo(Engine.WORD, docId, 1, true);
            Check.equal(text, WRITE.getText(docId, 0, 100));
        }
        NATIVE.close(Engine.WORD, docId);
    }

    @Test
    public void sendsFormatsThereAndBack() throws Exception {
        int docId = Engine.open(Files.writeString(Engine.FOLDER.resolve("a.txt"), "Some words\n"));
        WRITE.layout(docId, false, 0);
        NATIVE.selectAll(Engine.WORD, docId);
        RunFormatStatus wanted = new RunFormatStatus();
        WRITE.getRunFormatStatus(docId, wanted);
        Check.equal(0, wanted.bold);
        wanted.bold = 1;
        wanted.fontName = "Liberation Serif";
        wanted.colorFlag = 0;
        wanted.colorValue = 0xFF204060;
        wanted.underline = 1;
        wanted.underlineType = 3;
        wanted.underlineColorFlag = 0;
        wanted.underlineColorValue = 0xFFC00000;
        WRITE.changeRunFormat(docId, wanted);
        RunFormatStatus now = new RunFormatStatus();
        WRITE.getRunFormatStatus(docId, now);
        Check.equal(Engine.describe(wanted), Engine.describe(now));

        // Confirmed as it was read, it changes nothing.
        int steps = NATIVE.getUndoCount(Engine.WORD, docId);
        WRITE.changeRunFormat(docId, now);
        Check.equal(steps, NATIVE.getUndoCount(Engine.WORD, docId));
        now.fontName = "A font that no phone has";
        WRITE.changeRunFormat(docId, now);
        WRITE.getRunFormatStatus(docId, wanted);
        Check.equal(now.fontName, wanted.fontName);
        NATIVE.close(Engine.WORD, docId);
    }
}
