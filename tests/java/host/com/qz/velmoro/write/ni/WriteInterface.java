package com.qz.velmoro.write.ni;

import android.graphics.Bitmap;
import com.qz.ni.Bounds;
import com.qz.ni.NativeInterface;
import com.qz.ni.PageHyperlinkInfo;
import com.qz.ni.Range;
import com.qz.ni.StyleInfo;
import com.qz.velmoro.write.ni.ui.CellFormatStatus;
import com.qz.velmoro.write.ni.ui.CommentInfo;
import com.qz.velmoro.write.ni.ui.FormatStatus;
import com.qz.velmoro.write.ni.ui.PageInfo;
import com.qz.velmoro.write.ni.ui.ParagraphFormatStatus;
import com.qz.velmoro.write.ni.ui.RunFormatStatus;
import com.qz.velmoro.write.ni.ui.ShapeInfo;
import com.qz.velmoro.write.ni.ui.TOCInfo;
import com.qz.velmoro.write.ni.ui.TableFormatStatus;
import com.qz.velmoro.write.ni.ui.TitleParagraphInfo;
import com.qz.velmoro.write.ni.util.WaterMarkInfo;
import java.util.ArrayList;

/** What only word-processor documents have. */
public class WriteInterface {
    private static final WriteInterface INSTANCE = new WriteInterface();

    private WriteInterface() {
        NativeInterface.getInstance();  // loads the library
    }

    public static WriteInterface getInstance() {
        return INSTANCE;
    }

    // Layout, pages and view.

    public native void layout(int docId, boolean async, int pageBudget);
    public native void changePage(int docId, int page);
    public native int getCurrentPage(int docId);
    public native int getTotalPageCount(int docId);
    public native boolean getPageBounds(int docId, int page, Bounds bounds);
    public native boolean getLayoutBounds(int docId, Bounds bounds);
    public native boolean getContentLayoutBounds(int docId, Bounds bounds);
    public native float getContainerLayoutHeight(int docId);
    public native void getPageBoundsListInScreen(int docId, ArrayList<Bounds> list,
            boolean unclipped);
    public native float getFittedZoomAtScreen(int docId);
    public native boolean modelToScreen(int docId, boolean atStart, Bounds bounds);
    public native boolean getAdjustedCaretLoaction(int docId, float x, float y,
            boolean enterTextBoxes, Bounds bounds);
    public native boolean screenToModel(int docId, float x, float y, Range range);
    public native boolean hasCaret(int docId);
    public native boolean isTopFirstLine(int docId);
    public native boolean isTopLastLine(int docId);
    public native int getLineContentWidth(int docId, int offset);
    public native int getCharSizeOnCaret(int docId, boolean forward);
    public native void setDisplayFormattingMarks(int docId, int marks);

    // Drawing into bitmaps.

    public native boolean drawPage(int docId, Bitmap bitmap, int page, float width, float height);
    public native boolean drawShape(int docId, Bitmap bitmap, int shapeId, float width,
            float height);
    public native boolean drawOverlayShape(int docId, Bitmap bitmap, int shapeId, float width,
            float height);
    public native boolean drawFrame(int docId, Bitmap bitmap, float scale, float originX,
            float originY, float width, float height, float areaX, float areaY, float areaWidth,
            float areaHeight);
    public native boolean drawShapeGradient(int docId, int shapeId, boolean forLine,
            int presetIndex, Bitmap bitmap);
    public native void drawPreviewTable(int docId, String styleName, int rows, int columns,
            Bitmap bitmap);
    public native void drawPreviewList(int docId, int listCode, String text, Bitmap bitmap);
    public native boolean savePicturePage(int docId, String path, int page, float width,
            float height);

    // Selection, caret and text.

    public native boolean hasSelection(int docId);
    public native boolean isHeaderFooterMode(int docId);
    public native int moveSelection(int docId, float x, float y, int event);
    public native boolean moveSelectionHandler(int docId, float x, float y, int event,
            boolean startHandle);
    public native boolean setRange(int docId, int start, int end);
    public native int getStoryLength(int docId);
    public native void getRange(int docId, Range range);
    public native void getInformedRange(int docId, Range range);
    public native void getWhitespaceRange(int docId, int start, int end, Range range);
    public native boolean adjustDeleteRange(int docId, int start, int end, Range range);
    public native int getChar(int docId, int offset);
    public native String getText(int docId, int start, int length);
    public native String getTextInBody(int docId, int start, int length);
    public native String getSelectedText(int docId);
    public native boolean moveToDotOrMark(int docId, boolean toDot);
    public native int getSelectionType(int docId);
    public native int getStoryType(int docId);
    public native boolean isCaretInBody(int docId);
    public native boolean isCaretInNote(int docId);
    public native boolean isCaretInTable(int docId);
    public native int checkSelectionType(int docId, float x, float y);
    public native void moveToSelectionWordStart(int docId);
    public native boolean selectNextWord(int docId);
    public native void removeSelection(int docId);
    public native boolean processSpecialKey(int docId, int key, boolean control, boolean alt,
            boolean shift);
    public native boolean replaceText(int docId, int start, int end, String text, int length,
            int breakKind, boolean composing, boolean collapse);
    public native boolean changeRangeForInputOnShape(int docId);
    public native boolean isFocusedTextBox(int docId);
    public native boolean isModificableForSelectedText(int docId);
    public native boolean canUndo(int docId);
    public native boolean canRedo(int docId);
    public native boolean hasClipContents(int docId);
    public native boolean hasClipFormat(int docId);
    public native String getClipContents(int docId, int mimeType);

    // Find and replace.

    public native void find(int docId, String text, boolean matchCase, boolean wholeWord, int mode);
    public native void replace(int docId, String text, int mode);
    public native void replaceSelectedWord(int docId, String text);
    public native void replaceAll(int docId, String text);
    public native boolean isFindInfoChanged(int docId, String text, boolean matchCase,
            boolean wholeWord, int mode);
    public native void resetFindContext(int docId);
    public native void goToFindStartRange(int docId);
    public native void resetFindItemVisitedInfo(int docId);
    public native boolean isAllFindItemVisited(int docId);
    public native boolean isInLastFindItem(int docId);
    public native boolean isInFirstFindItem(int docId);
    public native int getFindTotalCount(int docId);

    // Tables.

    public native void insertTable(int docId, int rows, int columns);
    public native boolean deleteTable(int docId);
    public native boolean insertRowAbove(int docId);
    public native boolean insertRowBelow(int docId);
    public native boolean insertColumnLeft(int docId);
    public native boolean insertColumnRight(int docId);
    public native boolean deleteRow(int docId);
    public native boolean deleteColumn(int docId);
    public native boolean mergeCells(int docId);
    public native boolean splitCells(int docId, int columns, int rows);
    public native boolean distributeTableRows(int docId);
    public native boolean distributeTableColumns(int docId);
    public native void changeTableDirection(int docId, boolean rightToLeft);
    public native void changeTableStyle(int docId, String styleName);
    public native boolean changeTableStyleOption(int docId, int option);
    public native boolean changeCellShadeColor(int docId, int color);
    public native boolean changeCellBorder(int docId, int lineStyle, float width, int color,
            int borders);
    public native boolean changeCellAlignment(int docId, int alignment);
    public native boolean changeTableBounds(int docId, float x, float y, boolean ignored);
    public native boolean resizeTableRowHeight(int docId, float x, float y, boolean ignored);
    public native boolean resizeTableColumnWidth(int docId, float x, float y, boolean ignored);
    public native int selectTable(int docId, float x, float y, boolean useSelection);
    public native int selectCell(int docId, float x, float y, boolean useSelection);
    public native boolean canInsertTable(int docId);
    public native boolean canInsertRows(int docId, int limit);
    public native boolean canInsertCols(int docId, int limit);
    public native boolean canEditTable(int docId);
    public native boolean canCellsBeMerged(int docId);
    public native boolean canCellsBeSplitted(int docId);
    /** Takes hold of the grip at a point, if there is one. */
    public native int checkTableHandler(int docId, float x, float y);
    /** Drags it to a distance from that point. */
    public native void updateTableHandler(int docId, float dx, float dy);
    public native void getTableHandlerBoundsList(int docId, int handleType, ArrayList<Bounds> list);
    public native void getTableFormatStatus(int docId, TableFormatStatus status);
    public native void getCellFormatStatus(int docId, CellFormatStatus status);
    public native boolean changeTableProperties(int docId, TableFormatStatus status);
    public native boolean changeTableCellOptions(int docId, boolean forTable,
            TableFormatStatus tableStatus, CellFormatStatus cellStatus);

    // References, notes and embedded objects.

    /** The deepest level counts from 0, and that of getCurrentTOCInfo from 1. */
    public native void insertTOC(int docId, boolean showPageNumbers, boolean rightAlignPageNumbers,
            int maxLevelFromZero, boolean includeOutlineLevels, int tabLeaderType);
    public native void updateTOC(int docId, boolean onlyPageNumbers);
    public native void removeTOC(int docId, boolean atSelection);
    public native void selectTOC(int docId, boolean atSelection);
    public native boolean isTOCExist(int docId, boolean atSelection);
    public native boolean isTOCEntryExist(int docId);
    public native boolean getCurrentTOCInfo(int docId, TOCInfo info);
    public native void changeParagraphOutlineLevel(int docId, int level);
    public native void insertBookmarkHyperlink(int docId, boolean keepText, String bookmark,
            String text);
    public native void updateBookmarkHyperlink(int docId, boolean keepText, String bookmark,
            String text);
    public native void insertTitleHyperlink(int docId, int storyId, int pos, boolean keepText,
            String title, String text);
    public native void updateTitleHyperlink(int docId, int storyId, int pos, boolean keepText,
            String title, String text);
    public native boolean findHyperlinkFormatAndInsert(int docId, int end);
    public native ArrayList<PageHyperlinkInfo> makePageHyperlinkInfo(int docId, int page,
            String folder);
    public native ArrayList<TitleParagraphInfo> makeTitleParagraphInfo(int docId);
    public native void insertBookmark(int docId, String name);
    public native void deleteBookmark(int docId, String name);
    public native void goToBookmark(int docId, String name);
    public native String[] getBookmarkNames(int docId, boolean sort, boolean includeHidden);
    public native void insertComment(int docId, String author, String initial, String text);
    public native void modifyComment(int docId, int index, String text);
    public native void deleteComment(int docId, int index);
    public native boolean isComment(int docId);
    public native int getCommentIndex(int docId);
    public native String[] getCommentNames(int docId);
    public native boolean getCommentInfo(int docId, int index, CommentInfo info);
    public native boolean insertFootnote(int docId);
    public native boolean insertEndnote(int docId);
    public native boolean changeNotes(int docId);
    public native void applyPageNumber(int docId, boolean inHeader, int numberFormat, boolean show,
            int alignment);
    public native boolean enableHeaderFooter(int docId, boolean enable, boolean header);
    public native boolean changeHeaderFooterOption(int docId, int option, boolean on);
    public native int getHeaderFooterOptionStatus(int docId, int option);
    /** The files are the engine's from then on: once they are in the document, it deletes them. */
    public native void insertOleData(int docId, String objectFile, int kind, String pictureFile,
            int cx, int cy);
    public native String saveSelectedOleInfo(int docId, String path);

    // Shapes and watermarks.

    public native int checkShape(int docId, float x, float y, ShapeInfo info);
    /** In pixels, as all answers about shapes are. */
    public native void getSelectedShapeInfo(int docId, ShapeInfo info);
    public native void updateSelectedShapeInfo(int docId, ShapeInfo info);
    public native void getCopiedShapeInfo(int docId, ShapeInfo info);
    public native ArrayList<ShapeInfo> getSelectedShapeList(int docId);
    public native boolean isShapeSelected(int docId, int shapeId, int unused);
    public native boolean selectShape(int docId, float x, float y, boolean multiple);
    public native boolean selectIntersectedShapes(int docId, float x, float y, float width,
            float height);
    // These three take places and sizes in twips, unlike those that getSelectedShapeInfo answers.
    public native boolean changeShapeInlinePosition(int docId, int dragPhase, ShapeInfo before,
            ShapeInfo after);
    public native boolean changeShapeBounds(int docId, int dragPhase, ShapeInfo before,
            ShapeInfo after, boolean keepOutOfUndo, boolean pictureChanged, boolean significant);
    public native boolean changeShapeRotation(int docId, int dragPhase, ShapeInfo before,
            ShapeInfo after, boolean keepOutOfUndo, boolean pictureChanged, boolean significant);
    public native boolean positionShapeWithTextWrapping(int docId, int horizontal, int vertical);
    public native boolean changeShapeWrapType(int docId, int wrapType);
    public native boolean changeShapeZIndex(int docId, int order);
    public native boolean changeShapeGrouping(int docId);
    public native boolean changeShapeUngrouping(int docId);
    public native boolean canDoGroupingShapes(int docId);
    public native boolean canDoUngroupingShapes(int docId);
    public native int getKindOfGroupShape(int docId, int shapeId);
    public native boolean removeShape(int docId, int storyId, int shapeId, int count,
            boolean bringIntoView);
    public native boolean removeScribbleShape(int docId, int storyId, int shapeId, int count,
            boolean bringIntoView);
    public native boolean canInsertTextbox(int docId);
    public native boolean changeTextBoxVAlign(int docId, int alignment);
    public native boolean changeTextBoxTextFlow(int docId, int textFlow);
    public native boolean insertTextWaterMark(int docId, String text, String fontName, int fontSize,
            int color, boolean semiTransparent, boolean rotated);
    public native boolean insertPictureWaterMark(int docId, String path, int scale,
            boolean washout);
    public native boolean removeWaterMark(int docId);
    public native void getWaterMarkInfo(int docId, WaterMarkInfo info);

    // How shapes look.

    public native int getShapeGradientIndex(int docId, int shapeId, boolean forLine);
    public native int getShapeGradientType(int docId, int shapeId, boolean forLine);
    public native int getShapeGradientAngle(int docId, int shapeId, boolean forLine);
    public native int getGradientIndex(int docId, int type, boolean forLine);
    public native int getGradientType(int docId, boolean forLine);
    public native int getGradientAngle(int docId, boolean forLine);
    public native boolean isGrayscale(int docId);
    public native boolean isBiLevel(int docId);
    public native boolean isSepia(int docId);
    public native boolean isImageEffectsNone(int docId);
    public native int getDuotoneIndex(int docId);
    public native boolean isDontcareBrightness(int docId);
    public native boolean isDontcareContrast(int docId);
    public native float getBrightness(int docId);
    public native float getContrast(int docId);
    public native float getShapeImageSourceRectangle(int docId, int shapeId, int edge);
    public native float getImageSourceRectangle(int docId, int edge);
    public native boolean isDontcareImageSourceRectangle(int docId, int edge);
    public native int getTopBevelIndex(int docId);
    public native int getBottomBevelIndex(int docId);
    public native boolean is3DShape(int docId);
    public native boolean isContained3DShape(int docId);
    public native int getChartColorIndex(int docId);
    public native int getChartStyleIndex(int docId);
    public native int getChartTypeIndex(int docId);
    public native int[] getChartFormIndexes(int docId);
    public native void getChartDataLabel();
    public native void getChartAxis();
    public native void getChartLegend();

    // Formats, sections and properties.

    public native void updateFormatStatus(int docId, FormatStatus status);
    public native void getRunFormatStatus(int docId, RunFormatStatus status);
    public native void getParagraphFormatStatus(int docId, ParagraphFormatStatus status);
    public native void changeRunFormat(int docId, RunFormatStatus status);
    public native void changeParagraphFormat(int docId, ParagraphFormatStatus status);
    public native void changeParagraphStyle(int docId, String name);
    public native ArrayList<StyleInfo> getStyleList(int docId);
    public native void changeParagraphDropCap(int docId, int kind);
    public native boolean canApplyDropCap(int docId);
    public native void applyList(int docId, int listCode, String levelText, String fontName);
    public native int[] getBulletedNumberingList(int docId);
    public native int[] getNumberedNumberingList(int docId);
    public native int[] getMultiLevelNumberingList(int docId);
    public native void changeColumns(int docId, int count);
    public native void changeColumnsSeperater(int docId, boolean separator);
    public native void changeColumnProperties(int docId, int preset, boolean separator, int applyTo,
            boolean newColumn);
    public native int[] getChangeColumnApplyToList(int docId);
    public native boolean getPageInfo(int docId, PageInfo info);
    public native boolean changePageInfo(int docId, PageInfo info);
    public native boolean changePageSize(int docId, float width, float height);
    public native boolean changePageMargin(int docId, float top, float left, float bottom,
            float right, float header, float footer, float gutter);
    public native boolean changePageOrientation(int docId, boolean portrait);
    public native boolean changePageBorder(int docId, int extent, int display, int ignored,
            int alsoIgnored, int kind, int style, float width, int color);
    public native boolean changeTextFlow(int docId, int textFlow);
    public native boolean insertPageBreak(int docId);
    public native boolean insertPageBreakFromKeypad(int docId);
    public native boolean insertColumnBreak(int docId);
    public native boolean insertNextPageSectionBreak(int docId);
    public native boolean insertSamePageSectionBreak(int docId);
    public native boolean insertEvenPageSectionBreak(int docId);
    public native boolean insertOddPageSectionBreak(int docId);
    public native String getDocInfo(int docId, int key);
    public native void setDocInfo(int docId, int key, String value);
    public native int[] getThemeColors(int docId);
}
