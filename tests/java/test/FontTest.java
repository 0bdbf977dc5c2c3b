import com.qz.common.font.AndroidFontManager;
import com.qz.common.font.VisibleCharInfo;
import java.nio.file.Files;

public class FontTest {
    private static final AndroidFontManager FONTS = Engine.FONTS;

    @Test
    public void knowsTheFontsOfTheApplication() {
        int sans = FONTS.getFontIndex("Liberation Sans");
        Check.that(sans >= 0, "a font of the application");
        String path = FONTS.getFontFilePath(sans, true, false);
        Check.that(path.endsWith("/LiberationSans-Bold.ttf"), "the bold font, not " + path);
        Check.equal(2048, FONTS.getFontEmSquareFUnit(sans, false, false));
        Check.equal(0.667f, Math.round(FONTS.getCharAdvanceRatio(sans, 'A', false, false) * 1000)
                / 1000f);
        VisibleCharInfo visible = FONTS.confirmVisibleChar(sans, 'A', false, false);
        Check.equal(sans, visible.fontIndex);
        Check.equal((int) 'A', visible.codePoint);
    }

    @Test
    public void bearsNonsense() {
        Check.equal(-1, FONTS.getFontIndex("Nobody has this font"));
        Check.equal(-1, FONTS.getFontIndex(null));
        Check.that(!FONTS.initializeForWrite(null), "no fonts without a folder");
        for (int index : new int[] {-1, Integer.MIN_VALUE, Integer.MAX_VALUE}) {
            Check.equal(0, FONTS.getFontEmSquareFUnit(index, false, false));
            Check.that(FONTS.getCharAdvanceRatio(index, -1, true, true) >= 0, "a width");
            Check.that(FONTS.confirmVisibleChar(index, -1, true, true) != null, "a record");
        }
    }

    @Test
    public void startsAgainFromTheCache() {
        int sans = FONTS.getFontIndex("Liberation Sans");
        FONTS.uninitialize();
        Check.equal(-1, FONTS.getFontIndex("Liberation Sans"));
        Check.equal(0f, FONTS.getCharAdvanceRatio(sans, 'A', false, false));
        Check.that(FONTS.initialize(Engine.FOLDER + "/"), "the fonts of before");
        Check.equal(sans, FONTS.getFontIndex("Liberation Sans"));
    }

    /** An activity may end while its documents go on. */
    @Test
    public void stayForOpenDocuments() throws Exception {
        int docId = Engine.open(Files.writeString(Engine.FOLDER.resolve("font.txt"), "Words\n"));
        Engine.WRITE.layout(docId, false, 0);
        FONTS.uninitialize();
        Check.that(Engine.WRITE.replaceText(docId, 0, 0, "Ä", 1, 0, false, true), "an edit");
        Engine.NATIVE.save(Engine.WORD, docId, Engine.FOLDER.resolve("font.docx").toString(),
                Engine.DOCX);
        Check.equal(0.0, Engine.await(Engine.EXPORT_ENDED).second);
        Engine.NATIVE.close(Engine.WORD, docId);
        FONTS.uninitialize();
        Check.equal(-1, FONTS.getFontIndex("Liberation Sans"));
        Check.that(FONTS.initialize(Engine.FOLDER + "/"), "the fonts of before");
    }
}
