import com.qz.ni.Bounds;
import com.qz.ni.HyperlinkInfo;
import com.qz.ni.NativeInterface;
import com.qz.ni.PageHyperlinkInfo;
import com.qz.ni.Range;
import com.qz.ni.StyleInfo;
import com.qz.velmoro.write.ni.WriteInterface;
import com.qz.velmoro.write.ni.ui.CellFormatStatus;
import com.qz.velmoro.write.ni.ui.CommentInfo;
import com.qz.velmoro.write.ni.ui.FormatStatus;
import com.qz.velmoro.write.ni.ui.PageInfo;
import com.qz.velmoro.write.ni.ui.ShapeInfo;
import com.qz.velmoro.write.ni.ui.TableFormatStatus;
import com.qz.velmoro.write.ni.ui.TitleParagraphInfo;
import com.qz.velmoro.write.ni.util.WaterMarkInfo;
import java.nio.file.Files;
import java.util.List;

/** What an application sends in records comes back, in its own units and colours. */
public class RecordTest {
    private static final NativeInterface NATIVE = Engine.NATIVE;
    private static final WriteInterface WRITE = Engine.WRITE;
    private static final int BLUE = 0xFF204060;
    private static final int RGB = 0xFFFFFF;

    private final int docId;

    public RecordTest() throws Exception {
        docId = Engine.open(Files.writeString(Engine.FOLDER.resolve("r.txt"),
                "Some words\nMore\n"));
        NATIVE.onSizeChanged(600, 800);
        WRITE.layout(docId, false, 0);
    }

    @Test
    public void pages() throws Exception {
        PageInfo wanted = new PageInfo();
        Check.that(WRITE.getPageInfo(docId, wanted), "a page");
        Check.equal("-1 -1.0 0", describeBorder(wanted));
        wanted.width = 8000;
        wanted.height = 12000;
        wanted.marginTop = 1100;
        wanted.marginLeft = 1200;
        wanted.marginBottom = 1300;
        wanted.marginRight = 1400;
        wanted.marginHeader = 500;
        wanted.marginFooter = 600;
        wanted.marginGutter = 100;
        Check.that(WRITE.changePageInfo(docId, wanted), "another page");
        PageInfo now = new PageInfo();
        WRITE.getPageInfo(docId, now);
        Check.equal(Engine.describe(wanted), Engine.describe(now));
        Check.that(WRITE.changePageBorder(docId, 0, 0, 0, 0, 11, 1, 1.5f, BLUE & RGB), "a border");
        WRITE.getPageInfo(docId, now);
        Check.equal("1 1.5 " + BLUE, describeBorder(now));

        Bounds page = new Bounds();
        Check.that(WRITE.getPageBounds(docId, 0, page), "the bounds of a page");
        Check.equal(8000, page.right - page.left);
        Check.equal(12000, page.bottom - page.top);
        Check.that(!WRITE.getPageBounds(docId, 1, page), "no second page");
    }

    @Test
    public void tables() throws Exception {
        TableFormatStatus table = new TableFormatStatus();
        table.mTableStyle = "kept";
        WRITE.getTableFormatStatus(docId, table);
        Check.equal("-1 kept -1.0 0.0", table.mId + " " + table.mTableStyle + " " + table.mWidth
                + " " + table.mHPosition);

        WRITE.setRange(docId, 0, 0);
        WRITE.insertTable(docId, 2, 3);
        WRITE.getTableFormatStatus(docId, table);
        Check.equal("Table Grid", table.mTableStyle);
        table.mIndent = 300;
        table.mTcMarLeft = 150;
        Check.that(WRITE.changeTableProperties(docId, table), "another table");
        TableFormatStatus now = new TableFormatStatus();
        WRITE.getTableFormatStatus(docId, now);
        Check.equal(Engine.describe(table), Engine.describe(now));

        CellFormatStatus cell = new CellFormatStatus();
        WRITE.getCellFormatStatus(docId, cell);
        cell.mCellMarginEnabled = true;
        cell.mTcMarTop = 70;
        cell.mNoWrap = 1;
        Check.that(WRITE.changeTableCellOptions(docId, false, null, cell), "another cell");
        CellFormatStatus changed = new CellFormatStatus();
        WRITE.getCellFormatStatus(docId, changed);
        Check.equal(Engine.describe(cell), Engine.describe(changed));
    }

    @Test
    public void watermarks() {
        WaterMarkInfo mark = new WaterMarkInfo();
        mark.text = "kept";
        WRITE.getWaterMarkInfo(docId, mark);
        Check.that(!mark.exists && mark.text.equals("kept"), "nothing new");
        WRITE.insertTextWaterMark(docId, "Entwürfe 😀", "Liberation Serif", 48, BLUE & RGB, false,
                true);
        WRITE.getWaterMarkInfo(docId, mark);
        Check.that(mark.exists && mark.isRotate && !mark.isTransient && !mark.isPicture, "a text");
        Check.equal("Entwürfe 😀, Liberation Serif, 48", mark.text + ", " + mark.fontName + ", "
                + mark.fontSize);
        Check.equal(BLUE, mark.fontColor);
    }

    @Test
    public void links() throws Exception {
        WRITE.setRange(docId, 5, 10);
        NATIVE.insertHyperlink(Engine.WORD, docId, true, "http://example.org/ü", null, null);
        WRITE.setRange(docId, 7, 7);
        HyperlinkInfo link = NATIVE.getHyperlinkInfo(Engine.WORD, docId, true);
        Check.equal("http://example.org/ü words null", link.data + " " + link.text + " "
                + link.tooltip);
        Check.that(link.type == 1 && link.valid && link.isSingle && !link.resultComplex, "a link");

        List<PageHyperlinkInfo> links = WRITE.makePageHyperlinkInfo(docId, 0, "");
        Check.equal(1, links.size());
        Check.equal(link.data, links.get(0).data);
        Bounds place = links.get(0).bounds.get(0);
        Check.that(place.right > place.left && place.bottom > place.top, "a place to tap on");
        Check.equal(null, WRITE.makePageHyperlinkInfo(docId, 1, null));
        Check.equal(null, NATIVE.getHyperlinkInfo(Engine.WORD, -1, true).data);
    }

    @Test
    public void stylesTitlesAndComments() {
        List<StyleInfo> styles = WRITE.getStyleList(docId);
        StyleInfo heading = styles.get(1);
        Check.equal(1, heading.itemIndex);
        Check.equal("heading 1 14 true 0 480", heading.styleName + " " + heading.size + " "
                + heading.bold + " " + heading.outline + " " + heading.before);
        Check.equal(WRITE.getThemeColors(docId)[6], styles.get(4).borderColor);

        WRITE.setRange(docId, 12, 12);
        WRITE.changeParagraphStyle(docId, heading.styleName);
        List<TitleParagraphInfo> titles = WRITE.makeTitleParagraphInfo(docId);
        Check.equal(1, titles.size());
        Check.equal("More 11", titles.get(0).text + " " + titles.get(0).pos);

        WRITE.insertComment(docId, "Änne", "", "No initials");
        WRITE.insertComment(docId, "Änne", "Ä", "Why?");
        CommentInfo comment = new CommentInfo();
        Check.that(WRITE.getCommentInfo(docId, 0, comment), "a comment");
        Check.equal("1 Änne Ä Why?", comment.total + " " + comment.author + " " + comment.initial
                + " " + comment.data);
    }

    /** The engine tells a shape's place in pixels of the view, and takes it in twips. */
    @Test
    public void shapes() {
        NATIVE.insertAutoShape(Engine.WORD, docId, 1);
        NATIVE.changeShapeFillColor(Engine.WORD, docId, BLUE);
        NATIVE.changeShapeGlow(Engine.WORD, docId, BLUE, 2.5f);
        FormatStatus format = new FormatStatus();
        WRITE.updateFormatStatus(docId, format);
        Check.equal(BLUE, format.shapeFillColor);
        Check.equal(BLUE, format.glowColor);
        Check.equal(2.5f, format.glowRadius);
        for (int percent : new int[] {53, 59, 100}) {
            NATIVE.changeShapeReflection(Engine.WORD, docId, 1, percent, percent);
            WRITE.updateFormatStatus(docId, format);
            Check.equal(percent, format.reflectionEndAlpha);
            Check.equal(percent, format.reflectionEndPosition);
        }

        float twipsPerPixel = 1440f / Engine.RESOLUTION / NATIVE.getZoom(Engine.WORD, docId);
        ShapeInfo before = WRITE.getSelectedShapeList(docId).get(0);
        float width = before.mW;
        ShapeInfo after = new ShapeInfo();
        WRITE.getSelectedShapeInfo(docId, after);
        before.mW *= twipsPerPixel;
        before.mH *= twipsPerPixel;
        after.mW = before.mW * 2;
        after.mH = before.mH;
        Check.that(WRITE.changeShapeBounds(docId, 2, before, after, false, false, true),
                "a change");
        WRITE.getSelectedShapeInfo(docId, after);
        Check.equal(Math.round(width * 2), Math.round(after.mW));
    }

    @Test
    public void ranges() {
        Range range = new Range();
        WRITE.setRange(docId, 9, 2);
        WRITE.getRange(docId, range);
        Check.that(range.mValid && range.mStart == 2 && range.mEnd == 9, "edges in their order");
        WRITE.getRange(-1, range);
        Check.that(!range.mValid && range.mStart == 2, "no range");

        Bounds place = new Bounds();
        WRITE.modelToScreen(docId, false, place);
        Check.that(WRITE.screenToModel(docId, place.left, place.top + 1, range), "a place");
        Check.equal(9, range.mStart);
        NATIVE.informPosition(Engine.WORD, docId, place.left, place.top + 1, false, false, false);
        WRITE.getWhitespaceRange(docId, 0, 10, range);
        Check.that(range.mStart == 4 && range.mEnd == 4, "the blank between the words");
        WRITE.getWhitespaceRange(docId, 0, 3, range);
        Check.that(range.mValid && range.mStart == -1 && range.mEnd == -1, "no blank");
    }

    private static String describeBorder(PageInfo page) {
        return page.borderStyle + " " + page.borderSize + " " + page.borderColor;
    }
}
