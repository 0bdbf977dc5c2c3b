package com.qz.ni;

import java.util.ArrayList;
import java.util.concurrent.BlockingQueue;
import java.util.concurrent.LinkedBlockingQueue;
import java.util.concurrent.TimeUnit;

/** What all kinds of documents have in common. Colours are 0xAARRGGBB. */
public class NativeInterface {
    static {
        System.loadLibrary("qro");
    }

    // The formats that files are saved in.
    public static final int FORMAT_DOC = 151;
    public static final int FORMAT_DOCX = 161;
    public static final int FORMAT_HTML = 181;
    public static final int FORMAT_TEXT = 182;

    // Where pasted contents come from.
    public static final int PASTE_COPIED = 0;  // copied in the same document
    public static final int PASTE_TEXT = 1;  // the text that is given
    public static final int PASTE_FORMATTED = 2;  // copied in any document, with its formats

    /** The zoom that fits the page into the view. */
    public static final float ZOOM_FIT_PAGE = -1;

    private static final NativeInterface INSTANCE = new NativeInterface();

    private final BlockingQueue<NativeEvent> events = new LinkedBlockingQueue<>();

    public static NativeInterface getInstance() {
        return INSTANCE;
    }

    /** The engine calls these two, on any of its threads. */
    public void onNativeEvent(int code, int docId, int first, int second) {
        events.add(new NativeEvent(code, docId, first, second));
    }

    public void onNativeEvent(int code, int docId, float first, float second) {
        events.add(new NativeEvent(code, docId, first, second));
    }

    /** The oldest event that nobody has taken yet; null when none comes in time. */
    public NativeEvent takeEvent(long milliseconds) throws InterruptedException {
        return events.poll(milliseconds, TimeUnit.MILLISECONDS);
    }

    // Start-up.

    public native boolean load(int resolution, int firstValue, int secondValue, String systemLocale,
            String applicationLocale, String uiLocale);
    public native void unload();
    public native void setFileStoragePath(String folder);
    public native void setConstantFileStoragePath(String folder);
    public native void setClipboardPath(String folder);
    public native void setApplicationName(String name);
    public native void setLocale(String systemLocale, String applicationLocale, String uiLocale);
    public native void setSystemLocale(String locale);
    public native void setApplicationLocale(String locale);
    public native void setUILocale(String locale);

    // Documents and files.

    public native void open(int moduleType, String path, String password, int fileType,
            String encoding, String folder, boolean async);
    /** The format is one of FORMAT_DOC and the others. */
    public native void save(int moduleType, int docId, String path, int format);
    public native void close(int moduleType, int docId);
    public native int getFileType(int moduleType, String path);
    public native boolean isLargeFile(int moduleType, String path, int fileType, int level);
    public native int getDocumentOpenCount();
    public native void requestStopFiltering(int moduleType, int docId);
    public native void stopBackgroundJob(int moduleType, int docId);
    public native void pauseBackgroundJob(int moduleType, int docId);
    public native void resumeBackgroundJob(int moduleType, int docId);
    public native boolean password(int moduleType, int docId, String password, int mode);
    public native boolean hasWritePassword(int moduleType, int docId);
    public native void setMode(int moduleType, int docId, int mode);
    public native int getMode(int moduleType, int docId);
    public native boolean canDocumentBePreviewed(int moduleType, int docId);
    public native String[] getFontNames(int moduleType, int docId, int kind);
    public native int getDocumentBackgroundColor(int moduleType, int docId);
    public native void setDocumentViewBackgroundColor(int moduleType, int docId, int color);
    public native int getDocumentViewBackgroundColor(int moduleType, int docId);
    public native void setDisplaySelection(int moduleType, int docId, boolean show);
    public native void setDisplayCaret(int moduleType, int docId, boolean show);
    public native void setDisplayComment(int moduleType, int docId, boolean show);
    public native void changeDisplayFormattingMarks(int moduleType, int docId, int marks);
    public native void setInputLanguage(String tag);
    public native boolean isOverwriteMode();
    public native int saveAsPDF(int moduleType, int docId, String path, int from, int to,
            boolean async);
    public native int saveAsPDFPage(int moduleType, int docId, String path, int[] pages,
            boolean async);

    // View and position.

    public native void onSizeChanged(int width, int height);
    public native void moveBy(int moduleType, int docId, float dx, float dy);
    public native void moveTo(int moduleType, int docId, float x, float y);
    /**
     * A number keeps how many pixels are scrolled, and so shows other text. ZOOM_FIT_PAGE keeps the
     * text at the top, as after turning the phone.
     */
    public native void changeZoom(int moduleType, int docId, float zoom);
    public native float getZoom(int moduleType, int docId);
    public native Position getPosition(int moduleType, int docId);
    public native boolean getPosition2(int moduleType, int docId, Position out);
    public native boolean getScrollInfo(int moduleType, int docId, ScrollInfo out);
    public native void informPosition(int moduleType, int docId, float x, float y, boolean first,
            boolean second, boolean third);
    public native void selectPosition(int moduleType, int docId);
    public native void navigate(int moduleType, int docId, int target, boolean extend,
            boolean byWord);
    public native void goToWhatNumber(int moduleType, int docId, int what, int number, int mode);

    // Caret.

    public native void setCaretBlink(int moduleType, int docId, boolean blink);
    public native boolean isCaretVisible(int moduleType, int docId);
    public native void getCaretBounds(int moduleType, int docId, Bounds out);
    public native void getModifiedBounds(int moduleType, int docId, Bounds out);

    // Editing and clipboard.

    public native void insertText(int moduleType, int docId, String text);
    public native void removeText(int moduleType, int docId);
    public native void copyContents(int moduleType, int docId);
    public native void cutContents(int moduleType, int docId);
    /** The source is one of PASTE_COPIED and the others. */
    public native void pasteContents(int moduleType, int docId, int source, String text);
    public native void copyFormat(int moduleType, int docId);
    public native void pasteFormat(int moduleType, int docId);
    public native void selectWord(int moduleType, int docId);
    public native void selectParagraph(int moduleType, int docId);
    public native void selectAll(int moduleType, int docId);
    public native void indent(int moduleType, int docId);
    public native void outdent(int moduleType, int docId);
    public native void changeMargin(int moduleType, int docId, int left, int right, int firstLine);

    // Undo.

    public native void undo(int moduleType, int docId, int count, boolean moveCaret);
    public native void redo(int moduleType, int docId, int count, boolean moveCaret);
    public native int getUndoCount(int moduleType, int docId);
    public native ArrayList<UndoActionEdit> getUndoableActionEditList(int moduleType, int docId);
    public native void setUndoMode(int moduleType, int docId, boolean mode);
    public native void setPreviewUndoMode(int moduleType, int docId);
    public native void setMainUndoMode(int moduleType, int docId, boolean keep);
    public native boolean isPreviewUndoMode(int moduleType, int docId);

    // Formats and hyperlinks.

    public native void changeBold(int moduleType, int docId, boolean on);
    public native void changeItalic(int moduleType, int docId, boolean on);
    public native void changeUnderline(int moduleType, int docId, int kind, boolean automaticColor,
            int color);
    public native void changeVertAlign(int moduleType, int docId, int align);
    public native void changeAllCaps(int moduleType, int docId, boolean on);
    public native void changeSmallCaps(int moduleType, int docId, boolean on);
    public native void changeStrike(int moduleType, int docId, boolean on);
    public native void changeDoubleStrike(int moduleType, int docId, boolean on);
    public native void changeOutline(int moduleType, int docId, boolean on);
    public native void changeShadow(int moduleType, int docId, boolean on);
    public native void changeEmboss(int moduleType, int docId, boolean on);
    public native void changeImprint(int moduleType, int docId, boolean on);
    public native void changeEmphasis(int moduleType, int docId, int mark);
    public native void changeFontColor(int moduleType, int docId, boolean automatic, int color);
    public native void changeHighlightColor(int moduleType, int docId, int paletteIndex);
    public native void changeFontName(int moduleType, int docId, String name);
    public native void increaseFontSize(int moduleType, int docId, int maximum);
    public native void decreaseFontSize(int moduleType, int docId, int minimum);
    public native void changeFontSize(int moduleType, int docId, float size);
    public native void increaseFontSpacing(int moduleType, int docId, int maximum);
    public native void decreaseFontSpacing(int moduleType, int docId, int minimum);
    public native void changeFontSpacing(int moduleType, int docId, float spacing);
    public native void increaseFontPosition(int moduleType, int docId, int maximum);
    public native void decreaseFontPosition(int moduleType, int docId, int minimum);
    public native void changeFontPosition(int moduleType, int docId, float position);
    public native void increaseFontWidth(int moduleType, int docId, int maximum);
    public native void decreaseFontWidth(int moduleType, int docId, int minimum);
    public native void changeFontWidth(int moduleType, int docId, float width);
    public native void changeParagraphAlign(int moduleType, int docId, int align);
    public native void changeParagraphDirection(int moduleType, int docId, boolean rightToLeft);
    public native void changeParagraphSpacingAfter(int moduleType, int docId, int spacing,
            int lines, int automatic);
    public native void changeParagraphSpacingBefore(int moduleType, int docId, int spacing,
            int lines, int automatic);
    public native void changeParagraphSpacingLine(int moduleType, int docId, int spacing, int rule);
    public native void changeSectionDirection(int moduleType, int docId, boolean rightToLeft);
    public native boolean isHyperlink(int moduleType, int docId);
    public native void visitHyperlink(int moduleType, int docId);
    public native void deleteHyperlink(int moduleType, int docId);
    public native boolean checkHyperlink(int moduleType, int docId, float x, float y);
    public native HyperlinkInfo getHyperlinkInfo(int moduleType, int docId, boolean readText);
    public native void insertHyperlink(int moduleType, int docId, boolean keepSelection,
            String target, String tooltip, String text);
    public native void updateHyperlink(int moduleType, int docId, boolean keepText, String target,
            String tooltip, String text);

    // Shapes, pictures and charts.

    public native void insertAutoShape(int moduleType, int docId, int shapeType);
    public native void insertTextbox(int moduleType, int docId, int textDirection);
    public native void insertPicture(int moduleType, int docId, String path, int width, int height);
    public native void changePicture(int moduleType, int docId, String path);
    public native void insertScribbleShape(int moduleType, int docId, float x, float y,
            String points, int capStyle, boolean ignored);
    public native void insertScribbleShapeEx(int moduleType, int docId, float x, float y,
            String points, int capStyle, int shapeType, float rotation, boolean flip,
            boolean startArrow, boolean endArrow, int arrowKind);
    public native void alignShape(int moduleType, int docId, int alignment, int relativeTo);
    public native void distributeShape(int moduleType, int docId, int kind);
    public native void addTextInShape(int moduleType, int docId);
    public native void editTextInShape(int moduleType, int docId);
    public native void changeShapeFillColor(int moduleType, int docId, int color);
    public native void changeShapeFillGradientByIndex(int moduleType, int docId, int gradientType,
            int stops, int angle);
    public native void changeShapeFillGradientByIndexEx(int moduleType, int docId, int gradientType,
            int preset);
    public native void changeShapeFillLinearGradient(int moduleType, int docId, int angle,
            boolean scaled);
    public native void changeShapeFillGradientStopsByIndex(int moduleType, int docId, int index);
    public native void changeShapeFillImage(int moduleType, int docId, String path);
    public native void clearShapeFill(int moduleType, int docId);
    public native void changeShapeLineColor(int moduleType, int docId, int color);
    /** In points, while FormatStatus has the width in twips. */
    public native void changeShapeLineWidth(int moduleType, int docId, float points);
    public native void changeShapeLineStyle(int moduleType, int docId, int dash, int cap, int join);
    public native void changeShapeLineEnd(int moduleType, int docId, int startArrow, int endArrow);
    public native void changeShapeLineStartArrow(int moduleType, int docId, int arrow, int length,
            int width);
    public native void changeShapeLineEndArrow(int moduleType, int docId, int arrow, int length,
            int width);
    public native void changeShapeLinePairArrow(int moduleType, int docId, int startArrow,
            int startLength, int startWidth, int endArrow, int endLength, int endWidth);
    public native void clearShapeLine(int moduleType, int docId);
    public native void changeShapeLineGradientByIndex(int moduleType, int docId, int gradientType,
            int preset);
    public native void changeShapeLineLinearGradient(int moduleType, int docId, int angle,
            boolean scaled);
    public native void changeShapeLineGradientStopsByIndex(int moduleType, int docId, int index);
    public native void changeShapeStyle(int moduleType, int docId, int style);
    public native void changeShapePresetStyle(int moduleType, int docId, int preset);
    public native void changeShapeLockAspectRatio(int moduleType, int docId, boolean lock);
    public native void changeImageStyle(int moduleType, int docId, int style);
    public native void changeImageSourceRectangle(int moduleType, int docId, float top, float left,
            float bottom, float right, boolean keepOutOfUndo);
    public native void compressPictures(int moduleType, int docId, boolean removeCropped,
            boolean reduceResolution, boolean all);
    public native void changeShapeInnerShadow(int moduleType, int docId, int color, float blur,
            float distance, int direction);
    public native void changeShapeOuterShadow(int moduleType, int docId, int color, float blur,
            float distance, int direction, int verticalScale, int horizontalSkew, int alignment,
            boolean rotateWithShape);
    public native void changeShapeGlow(int moduleType, int docId, int color, float radius);
    public native void changeShapeReflection(int moduleType, int docId, float distance,
            int endAlpha, int endPosition);
    public native void changeShapeSoftEdge(int moduleType, int docId, float radius);
    public native void changeShapeInnerShadowByIndex(int moduleType, int docId, int preset);
    public native void changeShapeOuterShadowByIndex(int moduleType, int docId, int preset);
    public native void changeShapeGlowByIndex(int moduleType, int docId, int preset);
    public native void changeShapeReflectionByIndex(int moduleType, int docId, int preset);
    public native void changeShapeSoftEdgeByIndex(int moduleType, int docId, int preset);
    public native void changeShapeTopBevelByIndex(int moduleType, int docId, int preset);
    public native void changeShapeBottomBevelByIndex(int moduleType, int docId, int preset);
    public native void clearShapeInnerShadow(int moduleType, int docId);
    public native void clearShapeOuterShadow(int moduleType, int docId);
    public native void clearShapeGlow(int moduleType, int docId);
    public native void clearShapeReflection(int moduleType, int docId);
    public native void clearShapeSoftEdge(int moduleType, int docId);
    public native void clearShapeBevel(int moduleType, int docId);
    public native void changeImageEffect(int moduleType, int docId, int effect, int value);
    public native void changeImageEffectsGrayscale(int moduleType, int docId);
    public native void changeImageEffectsBiLevel(int moduleType, int docId, int threshold);
    public native void changeImageEffectsBiLevelDefault(int moduleType, int docId);
    public native void changeImageEffectsSepia(int moduleType, int docId);
    public native void changeImageEffectsDuotone(int moduleType, int docId, int color1, int color2);
    public native void changeImageEffectsDuotoneByIndex(int moduleType, int docId, int preset);
    public native void changeImageEffectsLuminance(int moduleType, int docId, int brightness,
            int contrast);
    public native void clearImageEffects(int moduleType, int docId);
    public native void insertChart(int moduleType, int docId, int chart);
    public native void updateChart(int moduleType, int docId, int chart);
    public native void changeChartFormat(int moduleType, int docId);
    public native void changeChartType(int moduleType, int docId, int first, int second);
    public native void switchChartRowColumnData(int moduleType, int docId);
    public native void changeChartElement(int moduleType, int docId, int element);
    public native void changeChartColor(int moduleType, int docId, int first, int second);
    public native void changeChartLayout(int moduleType, int docId, int layout);
    public native void changeChartStyle(int moduleType, int docId, int style);
    public native String[][] getChartData(int moduleType, int docId);
    public native void setChartData(int moduleType, int docId, String[][] data);
    public native int getChartElementStatus(int moduleType, int docId, int element);
    public native int getChartQuickLayoutTileImage(int moduleType, int docId, Object tile,
            int first, int second, int third);
    public native int getChartSeriesChangeColorTileImage(int moduleType, int docId, Object tile,
            int first, int second, int third, int fourth);
    public native int getChartStyleTileImage(int moduleType, int docId, Object tile, int first,
            int second, int third);
    public native void cloneChartData(int moduleType, int docId, int chart);
    public native void getChartTitleProperty(int moduleType, int docId);
    public native void setChartTitleProperty(int moduleType, int docId);
    public native void setChartDataLabel(int moduleType, int docId);
    public native void setChartAxis(int moduleType, int docId);
    public native void setChartLegend(int moduleType, int docId);
}
