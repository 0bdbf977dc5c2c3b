#pragma once

#include <functional>
#include <list>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "ctrl/ModuleNativeInterface.h"
#include "ctrl/NativeInterface.h"
#include "write/ctrl/layout/query/ShapeInfo.h"
#include "write/ctrl/queries/CellFormatStatus.h"
#include "write/ctrl/queries/EditingAbilities.h"
#include "write/ctrl/queries/TableFormatStatus.h"
#include "write/ctrl/queries/WaterMarkQueries.h"
#include "write/ctrl/session/WriteSessionLease.h"
#include "write/ctrl/story/Range.h"

namespace qro_drawing_ctrl {
class ChartManager;
}

namespace qro_write {
struct CommentInfo;
}

namespace qro_write_ctrl {

struct PageHyperlinkInfo;
struct ParagraphFormatStatus;
struct RunFormatStatus;
struct TOCInfo;
struct TitleParagraphInfo;
struct WriteFormatStatus;

// What the host may ask of word-processor documents alone. It keeps nothing of its own: queries
// read the session, commands run an action on it.
class WriteNativeInterface : public qro_ctrl::ModuleNativeInterface {
public:
    struct PageMargins {
        float top = 0;
        float left = 0;
        float bottom = 0;
        float right = 0;
        float header = 0;
        float footer = 0;
        float gutter = 0;
    };

    struct PageInfo {
        float width = 0;
        float height = 0;
        bool portrait = true;
        PageMargins margins;
        bool gutterAtTop = false;
    };

    // What a reference to a bookmark shows besides its text, or in place of it.
    struct ReferenceSwitches {
        bool separator = false;  // between the numbers of a sequence and a page
        bool noteNumber = false;
        bool hyperlink = false;
        bool paragraphNumber = false;
        bool relativePosition = false;
        bool relativeNumber = false;
        bool numbersOnly = false;
        bool fullNumber = false;
    };

    explicit WriteNativeInterface(qro_ctrl::NativeInterface& owner) : owner_(owner) {}

    qro_ctrl::ActionListeners& GetActionListeners(qro_ctrl::ActionContext& context,
                                                  int docId) override;
    int GetDocType() override { return 0; }
    int GetFileType(const char* path) override;
    bool IsLargeFile(const char* path, int fileType, int level) override;
    void OnActionEnded(qro_ctrl::ActionEvent& event,
                       qro_ctrl::INativeEventNotifier* notifier) override;

    // Commands. They answer whether they were done; what can't be done now changes nothing.

    // View and selection. Points are pixels of the view.

    // Lays out at most so many more pages; 0 means all.
    bool Layout(int docId, bool async, int pageBudget);
    bool ChangePage(int docId, int page);
    // The event is a SELECTION_EVENT. The first answers what the new selection is, 0 for nothing.
    unsigned int MoveSelection(int docId, float x, float y, unsigned int event);
    bool MoveSelectionHandler(int docId, float x, float y, unsigned int event, bool startHandle);
    // The flag adds the shape to those that are selected, or takes it away.
    bool SelectShape(int docId, float x, float y, bool multiple);
    bool SelectIntersectedShapes(int docId, float x, float y, float width, float height);
    // These answer what is selected now, 0 for nothing. The flag asks for the table at the
    // selection.
    unsigned int SelectTable(int docId, float x, float y, bool useSelection);
    unsigned int SelectCell(int docId, float x, float y, bool useSelection);
    bool MoveToSelectionWordStart(int docId);
    bool SelectNextWord(int docId);
    bool RemoveSelection(int docId);

    // Text.

    // Replaces what lies between two positions. A text of one line feed is the break that its kind
    // says. The composed text may be replaced by the next call; the last flag puts the caret behind
    // the text.
    bool ReplaceText(int docId, int start, int end, const std::u16string& text, int breakKind,
                     bool composing, bool collapse);
    bool ProcessSpecialKey(int docId, int key, bool control, bool alt, bool shift);
    bool Find(int docId, const std::u16string& text, bool matchCase, bool wholeWord, int direction);
    bool Replace(int docId, const std::u16string& text, int direction);
    bool ReplaceSelectedWord(int docId, const std::u16string& word);
    bool ReplaceAll(int docId, const std::u16string& text);

    // Formats and lists.
    bool ChangeParagraphStyle(int docId, const std::u16string& name);
    bool ChangeParagraphDropCap(int docId, int kind);
    bool ChangeParagraphOutlineLevel(int docId, int level);
    bool ChangeRunFormat(int docId, const RunFormatStatus& status);
    bool ChangeParagraphFormat(int docId, const ParagraphFormatStatus& status);
    // A list of the host's own has the text of a level and its font.
    bool ApplyList(int docId, unsigned int templateCode, const std::string* levelText = nullptr,
                   const std::string* fontName = nullptr);

    // Columns and sections.
    bool ChangeColumns(int docId, int columns);
    bool ChangeColumnsSeperater(int docId, bool on);
    bool ChangeColumnProperties(int docId, int columns, bool separator, int extent, bool newColumn);
    bool ChangeSectionDirection(int docId, bool rightToLeft);

    // Breaks. They are for the body alone.
    bool InsertPageBreak(int docId, bool markBefore);
    bool InsertColumnBreak(int docId);
    bool InsertNextPageSectionBreak(int docId);
    bool InsertSamePageSectionBreak(int docId);
    bool InsertEvenPageSectionBreak(int docId);
    bool InsertOddPageSectionBreak(int docId);

    // Page setup. Lengths are twips.
    bool ChangePageInfo(int docId, const PageInfo& info);
    bool ChangePageSize(int docId, float width, float height);
    bool ChangePageMargin(int docId, const PageMargins& margins);
    bool ChangePageOrientation(int docId, bool portrait);
    bool ChangePageBorder(int docId, int extent, int display, int kind, int lineStyle, float width,
                          int color);
    bool ChangeHeaderFooterOption(int docId, int option, bool on);
    bool ChangeTextFlow(int docId, int flow);
    // Begins or ends the editing of the header or the footer.
    bool EnableHeaderFooter(int docId, bool enable, bool header);
    bool ApplyPageNumber(int docId, bool inHeader, int numberFormat, bool show, int alignment);
    bool InsertTextWaterMark(int docId, const std::string& text, const std::string& font,
                             int fontSize, int color, bool semitransparent, bool diagonal);
    // Without a path the picture stays.
    bool InsertPictureWaterMark(int docId, const std::string* path, int scale, bool washout);
    bool RemoveWaterMark(int docId);

    // Tables.
    bool InsertTable(int docId, int rows, int columns);
    bool InsertRowAbove(int docId);
    bool InsertRowBelow(int docId);
    bool InsertColumnLeft(int docId);
    bool InsertColumnRight(int docId);
    bool DeleteRow(int docId);
    bool DeleteColumn(int docId);
    bool DeleteTable(int docId);
    bool MergeCells(int docId);
    // Into so many cells across and down.
    bool SplitCells(int docId, int columns, int rows);
    bool DistributeTableRows(int docId);
    bool DistributeTableColumns(int docId);
    bool ChangeTableDirection(int docId, bool rightToLeft);
    bool ChangeTableStyle(int docId, const std::u16string& name);
    bool ChangeTableStyleOption(int docId, int option);
    bool ChangeCellShadeColor(int docId, int color);
    bool ChangeCellBorder(int docId, int style, float width, int color, int sides);
    bool ChangeCellAlignment(int docId, int alignment);
    bool ChangeTableCellOptions(int docId, bool whole, const TableFormatStatus* table,
                                const CellFormatStatus* cell);
    bool ChangeTableProperties(int docId, const TableFormatStatus& status);
    // These take the table handle that is being dragged.
    bool ChangeTableBounds(int docId);
    bool ResizeTableRowHeight(int docId);
    bool ResizeTableColumnWidth(int docId);

    // Shapes.

    // The phase of a drag is 1 while it lasts and 2 when it ends. Places and sizes are twips,
    // unlike those that the questions about shapes answer.
    bool ChangeShapeInlinePosition(int docId, unsigned int dragPhase, const ShapeInfo& before,
                                   const ShapeInfo& after);
    bool ChangeShapeBounds(int docId, unsigned int dragPhase, const ShapeInfo& before,
                           const ShapeInfo& after, bool keepOutOfUndo, bool pictureChanged,
                           bool significant);
    bool ChangeShapeRotation(int docId, unsigned int dragPhase, const ShapeInfo& before,
                             const ShapeInfo& after, bool keepOutOfUndo, bool pictureChanged,
                             bool significant);
    bool PositionShapeWithTextWrapping(int docId, int horizontal, int vertical);
    bool ChangeShapeWrapType(int docId, int wrapType);
    bool ChangeShapeZIndex(int docId, int order);
    bool ChangeShapeGrouping(int docId);
    bool ChangeShapeUngrouping(int docId);
    bool ChangeTextBoxVAlign(int docId, int alignment);
    bool ChangeTextBoxTextFlow(int docId, int flow);
    // The count says how many shapes are still to be removed in this go, with this one.
    bool RemoveShape(int docId, int storyId, int shapeId, int count, bool bringIntoView);
    bool RemoveScribbleShape(int docId, int storyId, int shapeId, int count, bool bringIntoView);
    // Deletes both files.
    bool InsertOleData(int docId, const std::string& path, int kind, const std::string& picturePath,
                       int width, int height);

    // Notes, comments and bookmarks.
    bool InsertEndnote(int docId);
    bool InsertFootnote(int docId);
    bool ChangeNotes(int docId);
    bool InsertComment(int docId, const std::u16string& author, const std::u16string& initials,
                       const std::u16string& text);
    bool ModifyComment(int docId, int index, const std::u16string& text);
    bool DeleteComment(int docId, int index);
    bool InsertBookmark(int docId, const std::u16string& name);
    bool DeleteBookmark(int docId, const std::u16string& name);
    bool GoToBookmark(int docId, const std::u16string& name);

    // Hyperlinks.
    bool InsertHyperlinkInfo(int docId, bool keepSelection, const std::u16string& target,
                             const std::u16string& tooltip, const std::u16string& text) override;
    bool UpdateHyperlinkInfo(int docId, bool keepText, const std::u16string& target,
                             const std::u16string& tooltip, const std::u16string& text) override;
    void DeleteHyperlink(int docId) override;
    // Makes a link of the address that was typed before a position.
    bool FindHyperlinkFormatAndInsert(int docId, int end);
    bool InsertTitleHyperlink(int docId, int storyId, int position, bool keepText,
                              const std::u16string& title, const std::u16string& text,
                              bool updateExisting);
    bool InsertBookmarkHyperlink(int docId, bool keepText, const std::u16string& name,
                                 const std::u16string& text, bool updateExisting);

    // Fields. Texts that may be null are left out then.
    bool ToggleField(int docId);
    bool UpdateField(int docId);
    bool InsertFieldCharacter(int docId, int fieldType, bool mergeFormat, int capitals,
                              const std::u16string* value);
    bool InsertFieldNumber(int docId, int fieldType, bool mergeFormat, int numberFormat,
                           const std::u16string* picture);
    bool InsertFieldDateTime(int docId, int fieldType, bool mergeFormat,
                             const std::u16string* picture);
    bool InsertFieldInfo(int docId, bool mergeFormat, int category, int capitals,
                         const std::u16string* value);
    bool InsertFieldDocProperty(int docId, bool mergeFormat, int property);
    bool InsertFieldRef(int docId, bool mergeFormat, int capitals,
                        const ReferenceSwitches& switches, const std::u16string* separator,
                        const std::u16string* bookmark);
    // The relative position is a word like "above".
    bool InsertFieldPageRef(int docId, bool mergeFormat, int numberFormat, bool hyperlink,
                            bool relativePosition, const std::u16string* bookmark,
                            const std::u16string* picture);
    bool InsertFieldNoteRef(int docId, bool mergeFormat, bool noteFormat, bool hyperlink,
                            bool relativePosition, const std::u16string* bookmark);

    // Tables of contents.
    bool InsertTOC(int docId, bool showPages, bool alignPages, int deepestLevel,
                   bool useOutlineLevels, int tabLeader);
    // Updates the selected fields, or only the numbers of pages in them.
    bool UpdateTOC(int docId, bool onlyPageNumbers);
    // These take the table at the selection, or the first one.
    bool SelectTOC(int docId, bool atSelection);
    bool RemoveTOC(int docId, bool atSelection);

    // Drawing on a canvas of the host. Sizes are pixels.

    // A page as wide as the given width.
    bool DrawPage(int docId, qro_renderer::Canvas& canvas, int pageIndex, int mode, float width,
                  float height);
    bool DrawShape(int docId, qro_renderer::Canvas& canvas, int shapeId, int mode, float width,
                   float height);
    bool DrawOverlayShape(int docId, qro_renderer::Canvas& canvas, int shapeId, int mode,
                          float width, float height);
    // What a view would show at a place, which is in twips.
    bool DrawFrame(int docId, qro_renderer::Canvas& canvas, float zoom,
                   const qro_graphics::Point& origin, float viewWidth, float viewHeight,
                   const qro_graphics::Rect& clip);
    bool DrawPreviewTable(int docId, const std::u16string& style, int rows, int columns,
                          qro_renderer::Canvas& canvas, unsigned int width, unsigned int height);
    bool DrawPreviewList(int docId, unsigned int templateCode, const std::u16string& caption,
                         qro_renderer::Canvas& canvas, unsigned int width, unsigned int height);

    // Questions. They change nothing but what they say. Rectangles are empty, and texts too, for
    // what isn't there.

    // Pages and view.
    int GetTotalPageCount(int docId);
    // The one with the caret if that can be seen, else the first one in the view.
    int GetCurrentPage(int docId);
    // Where the page lies among the others, and all of them, in twips.
    qro_graphics::Rect GetPageBounds(int docId, int index);
    qro_graphics::Rect GetLayoutBounds(int docId);
    // Of all pages, in pixels.
    float GetContainerLayoutHeight(int docId);
    // The parts of pages that the view shows, in its pixels; with `extend` they reach beyond it on
    // the right and at the bottom.
    std::vector<qro_graphics::Rect> GetPageBoundsListInScreen(int docId, bool extend);
    // The section of the page with the selection; null without one.
    const qro_write::SectionProperties* GetActiveSectionProperties(int docId);
    // The settings of the whole document; null when it isn't open.
    const qro_write::DocProperties* GetActiveDocumentProperties(int docId);
    // 0 is whether that section's first page has a header and footer of its own, any other option
    // whether even pages have.
    bool GetHeaderFooterOptionStatus(int docId, int option);

    // The caret and the selection.
    bool HasCaret(int docId) override;
    bool HasSelection(int docId);
    // A WriteSelection::Type.
    int GetSelectionType(int docId);
    bool IsCaretInBody(int docId);
    bool IsCaretInNote(int docId);
    bool IsCaretInTable(int docId);
    bool IsHeaderFooterMode(int docId);
    bool IsFocusedTextBox(int docId);
    bool IsShapeSelected(int docId, int shapeId);
    // The node type of the story with the selection, and its length.
    int GetStoryType(int docId);
    int GetStoryLength(int docId);
    // Where the host shall edit, and the same for what it has asked about with InformPosition.
    std::optional<Range> GetRange(int docId);
    std::optional<Range> GetInformedRange(int docId);
    // Moves the edges of the selection.
    bool SetRange(int docId, int start, int end);
    // Puts the caret behind the selected shape, for text that is typed now.
    bool ChangeRangeForInputOnShape(int docId);
    // Scrolls to where the selection ends, or starts.
    bool MoveToDotOrMark(int docId, bool toDot);
    // Whether the selection is in the first or the last line of its story or cell.
    bool IsTopFirstLine(int docId);
    bool IsTopLastLine(int docId);

    // These answer for the caret, or for the end of text that is being composed, in pixels of the
    // view.
    bool IsCaretVisible(int docId) override;
    qro_graphics::Rect GetCaretBounds(int docId) override;
    // What the last edit changed, with a margin; empty when everything has to be drawn again.
    qro_graphics::Rect GetModifiedBounds(int docId) override;
    // Where the selection begins or ends, also outside the view.
    qro_graphics::Rect ModelToScreen(int docId, bool atStart);
    // How wide the line with a position is, in twips.
    int GetLineContentWidth(int docId, int position);

    // What lies at a point of the view.
    std::optional<Range> ScreenToModel(int docId, float x, float y);
    // What a tap would select; a table where it would place the caret in one.
    int CheckSelectionType(int docId, float x, float y);
    bool CheckHyperlink(int docId, float x, float y) override;
    std::optional<qro_graphics::Rect> GetAdjustedCaretLocation(int docId, float x, float y,
                                                               bool enterTextBoxes);
    std::optional<ShapeInfo> CheckShape(int docId, float x, float y);
    std::optional<ShapeInfo> GetSelectedShapeInfo(int docId);
    // One of several selected shapes.
    std::optional<ShapeInfo> UpdateSelectedShapeInfo(int docId, int shapeId);

    // The text, without what stands for shapes, comments and fields.
    std::u16string GetText(int docId, int start, int length);
    std::u16string GetTextInBody(int docId, int start, int length);
    std::u16string GetSelectedText(int docId);
    char16_t GetChar(int docId, int position);
    std::optional<char32_t> GetCharOnCaret(int docId, bool forward);
    // The first blanks between two positions, as the positions of the first and the last one.
    std::optional<std::pair<int, int>> GetWhitespaceRange(int docId, int start, int end);
    // Whether all that is selected is text of one paragraph.
    bool IsModificableForSelectedText(int docId);
    // What of a range may be deleted at once; nothing when all of it may.
    std::optional<std::pair<int, int>> AdjustDeleteRange(int docId, int start, int end);

    // Whether a command makes sense at the selection.
    bool CanUndo(int docId);
    bool CanRedo(int docId);
    bool CanApplyDropCap(int docId);
    std::vector<ColumnExtent> GetChangeColumnApplyToList(int docId);
    bool CanDoGroupingShapes(int docId);
    bool CanDoUngroupingShapes(int docId);
    // Flags of GroupContent.
    int GetKindOfGroupShape(int docId, int shapeId);
    bool CanEditTable(int docId);
    bool CanInsertTextbox(int docId);
    bool CanInsertTable(int docId);
    bool CanInsertRows(int docId, int maximum);
    // Whether the format painter holds a format.
    bool HasClipFormat(int docId);
    bool CanCellsBeMerged(int docId);
    bool CanCellsBeSplitted(int docId);
    bool CanInsertCols(int docId, int maximum);
    // Whether there is memory for so many bytes more; the host hears when there isn't.
    bool CheckAvailableMemory(int type, int docId, int size);

    // What was copied or cut last: its text, and the id and size of its first shape.
    bool HasClipContents(int docId);
    std::u16string GetClipContents(int docId);
    std::optional<ShapeInfo> GetCopiedShapeInfo(int docId);

    // What the dialogs for tables and cells begin with; nothing outside of a table.
    std::optional<TableFormatStatus> GetTableFormatStatus(int docId);
    std::optional<CellFormatStatus> GetCellFormatStatus(int docId);
    // The grips on the selected table. A touch takes hold of one, whose TableHandler::Type is the
    // answer, 0 for none; then it is dragged to a distance from there.
    int CheckTableHandler(int docId, float x, float y);
    bool UpdateTableHandler(int docId, float dx, float dy);
    std::vector<qro_graphics::Rect> GetTableHandlerBoundsList(int docId, int type);

    // The selected chart. Indices are -1, and records stay as they are, when the host knows none.
    int GetChartColorIndex(int docId);
    int GetChartStyleIndex(int docId);
    int GetChartTypeIndex(int docId);
    std::list<int> GetChartFormIndexes(int docId);
    void GetChartDataLabel(int docId, int which, void* record);
    void GetChartAxis(int docId, int which, void* record);
    void GetChartLegend(int docId, void* record);

    // How shapes look. Gradients are those of the shape, or of its line; their types, angles and
    // places in the gallery are -1 for what has none. The sides of a crop are a CropSide.
    int GetShapeGradientType(int docId, int shapeId, bool line);
    int GetShapeGradientAngle(int docId, int shapeId, bool line);
    int GetShapeGradientIndex(int docId, int shapeId, bool line);
    float GetShapeImageSourceRectangle(int docId, int shapeId, int side);
    // The same for all selected shapes, and -1 or 0 when they differ, which "Dontcare" tells.
    int GetGradientType(int docId, bool line);
    int GetGradientAngle(int docId, bool line);
    int GetGradientIndex(int docId, int type, bool line);
    float GetImageSourceRectangle(int docId, int side);
    bool IsDontcareImageSourceRectangle(int docId, int side);
    float GetBrightness(int docId);
    bool IsDontcareBrightness(int docId);
    float GetContrast(int docId);
    bool IsDontcareContrast(int docId);
    int GetTopBevelIndex(int docId);
    int GetBottomBevelIndex(int docId);
    int GetDuotoneIndex(int docId);
    // Whether all selected shapes are pictures of that kind.
    bool IsGrayscale(int docId);
    bool IsBiLevel(int docId);
    bool IsSepia(int docId);
    bool IsImageEffectsNone(int docId);
    // Whether one of them is drawn in three dimensions.
    bool Is3DShape(int docId);
    bool IsContained3DShape(int docId);
    // Nothing can be changed that way yet.
    bool ChangeShapeAdjustValues(int /*docId*/, unsigned int /*dragPhase*/,
                                 const ShapeInfo& /*info*/, int /*first*/, int /*second*/) {
        return true;
    }
    // Shows a shape's gradient in a direction of the gallery, -1 for its own. Sizes are pixels.
    bool DrawShapeGradient(int docId, int shapeId, bool line, int direction,
                           qro_renderer::Canvas& canvas, unsigned int width, unsigned int height);

    // The watermark of the page with the selection.
    std::optional<WaterMarkInfo> GetWaterMarkInfo(int docId);
    // Writes the selected embedded object into a file and answers its extension. The path comes
    // without one.
    std::optional<std::u16string> WriteSelectedOleData(int docId, const std::string& path);

    // The last search.
    bool IsAllFindItemVisited(int docId);
    bool IsFindInfoChanged(int docId, const std::u16string& text, bool matchCase, bool wholeWord);
    bool IsInFirstFindItem(int docId);
    bool IsInLastFindItem(int docId);
    int GetFindTotalCount(int docId);
    void ResetFindContext(int docId);
    void ResetFindItemVisitedInfo(int docId);
    // Selects the place where it began.
    void GoToFindStartRange(int docId);

    // The document.
    // By a DocumentInfo::Kind. Dates are texts like "2024-05-06T07:08:09Z".
    std::u16string GetDocInfo(int docId, int kind);
    void SetDocInfo(int docId, int kind, const std::u16string& value);
    // The paragraph styles that are offered first.
    std::vector<const qro_write::Style*> GetStyleList(int docId);
    // The codes of the list templates that are offered.
    std::vector<unsigned int> GetBulletedNumberingList(int docId);
    std::vector<unsigned int> GetNumberedNumberingList(int docId);
    std::vector<unsigned int> GetMultiLevelNumberingList(int docId);
    // The formats at the selection, read anew; null when the document isn't open. They belong to
    // it.
    const WriteFormatStatus* RefreshFormatStatus(int docId);
    // Reads the scroll position anew. The record belongs to the view.
    const qro_common::ScrollInfo* GetScrollInfo(int docId) override;
    // As ABGR.
    unsigned int GetDocumentColor(int docId) override;
    void SetDocumentViewBackgroundColor(int docId, unsigned int color) override;
    unsigned int GetDocumentViewBackgroundColor(int docId) override;
    // The zoom at which the pages are as wide as the view.
    float GetFittedZoomAtScreen(int docId) override;
    void SetCaretBlink(int docId, bool blink) override;

    // Links. They are those of the selection, and of the body's text on a page.
    bool IsHyperlink(int docId) override;
    bool GetHyperlinkInfo(int docId, bool readText, qro_common::HyperlinkInfo& info) override;
    // Makes it look followed.
    void VisitHyperlink(int docId) override;
    // With the embedded objects, if there is a folder to write them into; it ends with a slash.
    std::vector<PageHyperlinkInfo> MakePageHyperlinkInfos(int docId, int page,
                                                          const std::string& folder);
    // The headings that links can lead to.
    std::vector<TitleParagraphInfo> FindTitleParagraphInfos(int docId);

    // Tables of contents.
    bool IsTOCExist(int docId, bool atSelection);
    bool IsTOCEntryExist(int docId);
    bool GetCurrentTOCInfo(int docId, TOCInfo& info);

    // Comments and bookmarks.
    bool IsComment(int docId);
    // -1 without one.
    int GetCommentIndex(int docId);
    std::vector<std::u16string> GetCommentNames(int docId);
    bool GetCommentInfo(int docId, int index, qro_write::CommentInfo& info);
    std::vector<std::u16string> GetBookmarkNames(int docId, bool sort, bool includeHidden);

private:
    template <typename... Values>
    bool Run(unsigned int actionId, int docId, const Values&... values) {
        return owner_.Run(GetDocType(), actionId, docId, values...);
    }
    // For a last argument that the action can do without.
    template <typename... Values>
    bool RunWithText(unsigned int actionId, int docId, const std::u16string* text,
                     const Values&... values) {
        return text ? Run(actionId, docId, values..., *text) : Run(actionId, docId, values...);
    }
    template <typename... Values>
    bool InsertBreak(int docId, int kind, const Values&... values);

    // Empty when the document isn't open.
    WriteSessionLease GetSession(int docId) const;
    // Asks a function over the session, with the layout-tree mutex held. A document that isn't open
    // answers with nothing.
    template <typename Query, typename... Values>
    auto Ask(int docId, const Query& query, const Values&... values) const;
    // Runs a function over the session as a command: between two others, and without another lock,
    // as it may tell the host.
    template <typename Function>
    auto RunInTurn(int docId, const Function& function) const;
    // Asks for what changes the selection.
    template <typename Query, typename... Values>
    auto AskInTurn(int docId, const Query& query, const Values&... values) const;
    void AskChart(int docId,
                  const std::function<void(qro_drawing_ctrl::ChartManager&, int docId, int chart)>&
                      ask) const;

    qro_ctrl::NativeInterface& owner_;
    qro_ctrl::ActionListeners noListeners_;  // of documents that aren't open
};

}  // namespace qro_write_ctrl
