#include "write/ctrl/session/WriteNativeInterface.h"

#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/editing/shapes/ChangeShapeBounds.h"
#include "write/ctrl/editing/text/InsertBreak.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/navigation/GoToTarget.h"

namespace qro_write_ctrl {

namespace {

// Numbers that actions read.
constexpr int DOCPROPERTY_FIELD = FieldType::DOCPROPERTY;
constexpr int EMBED_FIELD = FieldType::EMBED;
constexpr int INFO_FIELD = FieldType::INFO;
constexpr int NOTEREF_FIELD = FieldType::NOTEREF;
constexpr int PAGEREF_FIELD = FieldType::PAGEREF;
constexpr int REF_FIELD = FieldType::REF;
constexpr int TOC_FIELD = FieldType::TOC;

}  // namespace

template <typename... Values>
bool WriteNativeInterface::InsertBreak(int docId, int kind, const Values&... values) {
    return IsCaretInBody(docId) && Run(ActionId::INSERT_BREAK, docId, kind, values...);
}

bool WriteNativeInterface::Layout(int docId, bool async, int pageBudget) {
    return Run(ActionId::LAYOUT, docId, async, pageBudget);
}

bool WriteNativeInterface::ChangePage(int docId, int page) {
    return Run(ActionId::CHANGE_PAGE, docId, page);
}

bool WriteNativeInterface::SelectShape(int docId, float x, float y, bool multiple) {
    return Run(ActionId::SELECT_SHAPE, docId, x, y, multiple);
}

bool WriteNativeInterface::SelectIntersectedShapes(int docId, float x, float y, float width,
                                                   float height) {
    return Run(ActionId::SELECT_INTERSECTED_SHAPES, docId, x, y, width, height);
}

bool WriteNativeInterface::MoveToSelectionWordStart(int docId) {
    return Run(ActionId::MOVE_TO_SELECTION_WORD_START, docId);
}

bool WriteNativeInterface::SelectNextWord(int docId) {
    return Run(ActionId::SELECT_NEXT_WORD, docId);
}

bool WriteNativeInterface::RemoveSelection(int docId) {
    return Run(ActionId::REMOVE_SELECTION, docId);
}

bool WriteNativeInterface::ReplaceText(int docId, int start, int end, const std::u16string& text,
                                       int breakKind, bool composing, bool collapse) {
    return Run(ActionId::REPLACE_TEXT, docId, start, end, text, static_cast<int>(text.size()),
               breakKind, composing, collapse, false);
}

bool WriteNativeInterface::ProcessSpecialKey(int docId, int key, bool control, bool alt,
                                             bool shift) {
    return Run(ActionId::PROCESS_SPECIAL_KEY, docId, key, control, alt, shift);
}

bool WriteNativeInterface::Find(int docId, const std::u16string& text, bool matchCase,
                                bool wholeWord, int direction) {
    return Run(ActionId::FIND, docId, text, matchCase, wholeWord, direction);
}

bool WriteNativeInterface::Replace(int docId, const std::u16string& text, int direction) {
    return Run(ActionId::REPLACE, docId, text, direction);
}

bool WriteNativeInterface::ReplaceSelectedWord(int docId, const std::u16string& word) {
    return Run(ActionId::REPLACE_SELECTED_WORD, docId, word);
}

bool WriteNativeInterface::ReplaceAll(int docId, const std::u16string& text) {
    return Run(ActionId::REPLACE_ALL, docId, text);
}

bool WriteNativeInterface::ChangeParagraphStyle(int docId, const std::u16string& name) {
    return Run(ActionId::CHANGE_PARAGRAPH_STYLE, docId, name, static_cast<int>(name.size()));
}

bool WriteNativeInterface::ChangeParagraphDropCap(int docId, int kind) {
    return Run(ActionId::CHANGE_PARAGRAPH_DROP_CAP, docId, kind);
}

bool WriteNativeInterface::ChangeParagraphOutlineLevel(int docId, int level) {
    return Run(ActionId::CHANGE_PARAGRAPH_OUTLINE_LEVEL, docId, level);
}

bool WriteNativeInterface::ChangeRunFormat(int docId, const RunFormatStatus& status) {
    return Run(ActionId::CHANGE_RUN_FORMAT, docId, &status);
}

bool WriteNativeInterface::ChangeParagraphFormat(int docId, const ParagraphFormatStatus& status) {
    return Run(ActionId::CHANGE_PARAGRAPH_FORMAT, docId, &status);
}

bool WriteNativeInterface::ChangeColumns(int docId, int columns) {
    return Run(ActionId::CHANGE_COLUMNS, docId, columns);
}

bool WriteNativeInterface::ChangeColumnsSeperater(int docId, bool on) {
    return Run(ActionId::CHANGE_COLUMNS_SEPARATOR, docId, on);
}

bool WriteNativeInterface::ChangeColumnProperties(int docId, int columns, bool separator,
                                                  int extent, bool newColumn) {
    return Run(ActionId::CHANGE_COLUMN_PROPERTIES, docId, columns, separator, extent, newColumn);
}

bool WriteNativeInterface::ChangeSectionDirection(int docId, bool rightToLeft) {
    return Run(ActionId::CHANGE_SECTION_DIRECTION, docId, rightToLeft);
}

bool WriteNativeInterface::InsertPageBreak(int docId, bool markBefore) {
    return InsertBreak(docId, BREAK_SPEC::PAGE, markBefore);
}

bool WriteNativeInterface::InsertColumnBreak(int docId) {
    return InsertBreak(docId, BREAK_SPEC::COLUMN);
}

bool WriteNativeInterface::InsertNextPageSectionBreak(int docId) {
    return InsertBreak(docId, BREAK_SPEC::NEXT_PAGE_SECTION);
}

bool WriteNativeInterface::InsertSamePageSectionBreak(int docId) {
    return InsertBreak(docId, BREAK_SPEC::SAME_PAGE_SECTION);
}

bool WriteNativeInterface::InsertEvenPageSectionBreak(int docId) {
    return InsertBreak(docId, BREAK_SPEC::EVEN_PAGE_SECTION);
}

bool WriteNativeInterface::InsertOddPageSectionBreak(int docId) {
    return InsertBreak(docId, BREAK_SPEC::ODD_PAGE_SECTION);
}

bool WriteNativeInterface::ChangePageInfo(int docId, const PageInfo& info) {
    return Run(ActionId::CHANGE_PAGE_INFO, docId, info.width, info.height, info.portrait,
               info.margins.top, info.margins.left, info.margins.bottom, info.margins.right,
               info.margins.header, info.margins.footer, info.margins.gutter, info.gutterAtTop);
}

bool WriteNativeInterface::ChangePageSize(int docId, float width, float height) {
    return Run(ActionId::CHANGE_PAGE_SIZE, docId, width, height);
}

bool WriteNativeInterface::ChangePageMargin(int docId, const PageMargins& margins) {
    return Run(ActionId::CHANGE_PAGE_MARGIN, docId, margins.top, margins.left, margins.bottom,
               margins.right, margins.header, margins.footer, margins.gutter);
}

bool WriteNativeInterface::ChangePageOrientation(int docId, bool portrait) {
    return Run(ActionId::CHANGE_PAGE_ORIENTATION, docId, portrait);
}

bool WriteNativeInterface::ChangePageBorder(int docId, int extent, int display, int kind,
                                            int lineStyle, float width, int color) {
    return Run(ActionId::CHANGE_PAGE_BORDER, docId, extent, display, 0, 0, kind, lineStyle, width,
               color);
}

bool WriteNativeInterface::ChangeHeaderFooterOption(int docId, int option, bool on) {
    return Run(ActionId::CHANGE_HEADER_FOOTER_OPTION, docId, option, on);
}

bool WriteNativeInterface::ChangeTextFlow(int docId, int flow) {
    return Run(ActionId::CHANGE_TEXT_FLOW, docId, flow);
}

bool WriteNativeInterface::EnableHeaderFooter(int docId, bool enable, bool header) {
    return Run(ActionId::ENABLE_HEADER_FOOTER, docId, enable, header);
}

bool WriteNativeInterface::ApplyPageNumber(int docId, bool inHeader, int numberFormat, bool show,
                                           int alignment) {
    return Run(ActionId::APPLY_PAGE_NUMBER, docId, inHeader ? 0 : 1, -1, alignment, show,
               numberFormat);
}

bool WriteNativeInterface::InsertTextWaterMark(int docId, const std::string& text,
                                               const std::string& font, int fontSize, int color,
                                               bool semitransparent, bool diagonal) {
    return Run(ActionId::INSERT_TEXT_WATER_MARK, docId, text, font, fontSize, color,
               semitransparent, diagonal);
}

bool WriteNativeInterface::RemoveWaterMark(int docId) {
    return Run(ActionId::CHANGE_WATER_MARK, docId);
}

bool WriteNativeInterface::InsertTable(int docId, int rows, int columns) {
    return Run(ActionId::INSERT_TABLE, docId, rows, columns);
}

bool WriteNativeInterface::InsertRowAbove(int docId) {
    return Run(ActionId::INSERT_ROW_ABOVE, docId);
}

bool WriteNativeInterface::InsertRowBelow(int docId) {
    return Run(ActionId::INSERT_ROW_BELOW, docId);
}

bool WriteNativeInterface::InsertColumnLeft(int docId) {
    return Run(ActionId::INSERT_COLUMN_LEFT, docId);
}

bool WriteNativeInterface::InsertColumnRight(int docId) {
    return Run(ActionId::INSERT_COLUMN_RIGHT, docId);
}

bool WriteNativeInterface::DeleteRow(int docId) {
    return Run(ActionId::DELETE_ROW, docId);
}

bool WriteNativeInterface::DeleteColumn(int docId) {
    return Run(ActionId::DELETE_COLUMN, docId);
}

bool WriteNativeInterface::DeleteTable(int docId) {
    return Run(ActionId::DELETE_TABLE, docId);
}

bool WriteNativeInterface::MergeCells(int docId) {
    return Run(ActionId::MERGE_CELLS, docId);
}

bool WriteNativeInterface::SplitCells(int docId, int columns, int rows) {
    return Run(ActionId::SPLIT_CELLS, docId, columns, rows);
}

bool WriteNativeInterface::DistributeTableRows(int docId) {
    return Run(ActionId::DISTRIBUTE_TABLE_ROWS, docId);
}

bool WriteNativeInterface::DistributeTableColumns(int docId) {
    return Run(ActionId::DISTRIBUTE_TABLE_COLUMNS, docId);
}

bool WriteNativeInterface::ChangeTableDirection(int docId, bool rightToLeft) {
    return Run(ActionId::CHANGE_TABLE_DIRECTION, docId, rightToLeft);
}

bool WriteNativeInterface::ChangeTableStyle(int docId, const std::u16string& name) {
    return Run(ActionId::CHANGE_TABLE_STYLE, docId, name);
}

bool WriteNativeInterface::ChangeTableStyleOption(int docId, int option) {
    return Run(ActionId::CHANGE_TABLE_STYLE_OPTION, docId, option);
}

bool WriteNativeInterface::ChangeCellShadeColor(int docId, int color) {
    return Run(ActionId::CHANGE_CELL_SHADE_COLOR, docId, color);
}

bool WriteNativeInterface::ChangeCellBorder(int docId, int style, float width, int color,
                                            int sides) {
    return Run(ActionId::CHANGE_CELL_BORDER, docId, style, width, color, sides);
}

bool WriteNativeInterface::ChangeCellAlignment(int docId, int alignment) {
    return Run(ActionId::CHANGE_CELL_ALIGNMENT, docId, alignment);
}

bool WriteNativeInterface::ChangeTableProperties(int docId, const TableFormatStatus& status) {
    return Run(ActionId::CHANGE_TABLE_PROPERTIES, docId, &status);
}

bool WriteNativeInterface::ChangeTableBounds(int docId) {
    return Run(ActionId::CHANGE_TABLE_BOUNDS, docId);
}

bool WriteNativeInterface::ResizeTableRowHeight(int docId) {
    return Run(ActionId::RESIZE_TABLE_ROW_HEIGHT, docId);
}

bool WriteNativeInterface::ResizeTableColumnWidth(int docId) {
    return Run(ActionId::RESIZE_TABLE_COLUMN_WIDTH, docId);
}

bool WriteNativeInterface::ChangeShapeInlinePosition(int docId, unsigned int dragPhase,
                                                     const ShapeInfo& before,
                                                     const ShapeInfo& after) {
    return Run(ActionId::CHANGE_SHAPE_BOUNDS, docId, dragPhase, &before, &after, false, false,
               false, &INLINE_POSITION);
}

bool WriteNativeInterface::ChangeShapeBounds(int docId, unsigned int dragPhase,
                                             const ShapeInfo& before, const ShapeInfo& after,
                                             bool keepOutOfUndo, bool pictureChanged,
                                             bool significant) {
    return Run(ActionId::CHANGE_SHAPE_BOUNDS, docId, dragPhase, &before, &after, keepOutOfUndo,
               pictureChanged, significant, &SHAPE_BOUNDS);
}

bool WriteNativeInterface::ChangeShapeRotation(int docId, unsigned int dragPhase,
                                               const ShapeInfo& before, const ShapeInfo& after,
                                               bool keepOutOfUndo, bool pictureChanged,
                                               bool significant) {
    return Run(ActionId::CHANGE_SHAPE_ROTATION, docId, dragPhase, &before, &after, keepOutOfUndo,
               pictureChanged, significant);
}

bool WriteNativeInterface::PositionShapeWithTextWrapping(int docId, int horizontal, int vertical) {
    return Run(ActionId::POSITION_SHAPE_WITH_TEXT_WRAPPING, docId, horizontal, vertical);
}

bool WriteNativeInterface::ChangeShapeWrapType(int docId, int wrapType) {
    return Run(ActionId::CHANGE_SHAPE_WRAP_TYPE, docId, wrapType);
}

bool WriteNativeInterface::ChangeShapeZIndex(int docId, int order) {
    return Run(ActionId::CHANGE_SHAPE_Z_INDEX, docId, order);
}

bool WriteNativeInterface::ChangeShapeGrouping(int docId) {
    return Run(ActionId::CHANGE_SHAPE_GROUPING, docId);
}

bool WriteNativeInterface::ChangeShapeUngrouping(int docId) {
    return Run(ActionId::CHANGE_SHAPE_UNGROUPING, docId);
}

bool WriteNativeInterface::ChangeTextBoxVAlign(int docId, int alignment) {
    return Run(ActionId::CHANGE_TEXT_BOX_V_ALIGN, docId, alignment);
}

bool WriteNativeInterface::ChangeTextBoxTextFlow(int docId, int flow) {
    return Run(ActionId::CHANGE_TEXT_BOX_TEXT_FLOW, docId, flow);
}

bool WriteNativeInterface::RemoveShape(int docId, int storyId, int shapeId, int count,
                                       bool bringIntoView) {
    return Run(ActionId::REMOVE_SHAPE, docId, storyId, shapeId, count, bringIntoView);
}

bool WriteNativeInterface::RemoveScribbleShape(int docId, int storyId, int shapeId, int count,
                                               bool bringIntoView) {
    return Run(ActionId::REMOVE_SCRIBBLE_SHAPE, docId, storyId, shapeId, count, bringIntoView);
}

bool WriteNativeInterface::InsertOleData(int docId, const std::string& path, int kind,
                                         const std::string& picturePath, int width, int height) {
    return Run(ActionId::INSERT_FIELD_EMBED, docId, EMBED_FIELD, false, path, kind, picturePath,
               width, height);
}

bool WriteNativeInterface::InsertEndnote(int docId) {
    return Run(ActionId::INSERT_ENDNOTE, docId);
}

bool WriteNativeInterface::InsertFootnote(int docId) {
    return Run(ActionId::INSERT_FOOTNOTE, docId);
}

bool WriteNativeInterface::ChangeNotes(int docId) {
    return Run(ActionId::CHANGE_NOTES, docId);
}

bool WriteNativeInterface::InsertComment(int docId, const std::u16string& author,
                                         const std::u16string& initials,
                                         const std::u16string& text) {
    return Run(ActionId::INSERT_COMMENT, docId, author, initials, text);
}

bool WriteNativeInterface::ModifyComment(int docId, int index, const std::u16string& text) {
    return Run(ActionId::MODIFY_COMMENT, docId, index, text);
}

bool WriteNativeInterface::DeleteComment(int docId, int index) {
    return Run(ActionId::DELETE_COMMENT, docId, index);
}

bool WriteNativeInterface::InsertBookmark(int docId, const std::u16string& name) {
    return Run(ActionId::INSERT_BOOKMARK, docId, name);
}

bool WriteNativeInterface::DeleteBookmark(int docId, const std::u16string& name) {
    return Run(ActionId::DELETE_BOOKMARK, docId, name);
}

bool WriteNativeInterface::GoToBookmark(int docId, const std::u16string& name) {
    return Run(ActionId::GO_TO, docId, static_cast<int>(GoToKind::BOOKMARK), name);
}

bool WriteNativeInterface::InsertHyperlinkInfo(int docId, bool keepSelection,
                                               const std::u16string& target,
                                               const std::u16string& tooltip,
                                               const std::u16string& text) {
    return Run(ActionId::INSERT_HYPERLINK, docId, false, keepSelection, target, tooltip, text);
}

bool WriteNativeInterface::UpdateHyperlinkInfo(int docId, bool keepText,
                                               const std::u16string& target,
                                               const std::u16string& tooltip,
                                               const std::u16string& text) {
    return Run(ActionId::UPDATE_HYPERLINK, docId, keepText, target, tooltip, text);
}

void WriteNativeInterface::DeleteHyperlink(int docId) {
    Run(ActionId::DELETE_HYPERLINK, docId);
}

bool WriteNativeInterface::FindHyperlinkFormatAndInsert(int docId, int end) {
    return Run(ActionId::INSERT_HYPERLINK, docId, true, end);
}

bool WriteNativeInterface::InsertTitleHyperlink(int docId, int storyId, int position, bool keepText,
                                                const std::u16string& title,
                                                const std::u16string& text, bool updateExisting) {
    return Run(ActionId::INSERT_TITLE_HYPERLINK, docId, storyId, position, keepText, title, text,
               updateExisting);
}

bool WriteNativeInterface::InsertBookmarkHyperlink(int docId, bool keepText,
                                                   const std::u16string& name,
                                                   const std::u16string& text,
                                                   bool updateExisting) {
    return Run(ActionId::INSERT_BOOKMARK_HYPERLINK, docId, keepText, name, text, updateExisting);
}

bool WriteNativeInterface::ToggleField(int docId) {
    return Run(ActionId::TOGGLE_FIELD, docId);
}

bool WriteNativeInterface::UpdateField(int docId) {
    return Run(ActionId::UPDATE_FIELD, docId);
}

bool WriteNativeInterface::InsertFieldCharacter(int docId, int fieldType, bool mergeFormat,
                                                int capitals, const std::u16string* value) {
    return RunWithText(ActionId::INSERT_FIELD_CHARACTER, docId, value, fieldType, mergeFormat,
                       capitals);
}

bool WriteNativeInterface::InsertFieldNumber(int docId, int fieldType, bool mergeFormat,
                                             int numberFormat, const std::u16string* picture) {
    return RunWithText(ActionId::INSERT_FIELD_NUMBER, docId, picture, fieldType, mergeFormat,
                       numberFormat);
}

bool WriteNativeInterface::InsertFieldDateTime(int docId, int fieldType, bool mergeFormat,
                                               const std::u16string* picture) {
    return RunWithText(ActionId::INSERT_FIELD_DATE_TIME, docId, picture, fieldType, mergeFormat);
}

bool WriteNativeInterface::InsertFieldInfo(int docId, bool mergeFormat, int category, int capitals,
                                           const std::u16string* value) {
    return RunWithText(ActionId::INSERT_FIELD_INFO, docId, value, INFO_FIELD, mergeFormat, category,
                       capitals);
}

bool WriteNativeInterface::InsertFieldDocProperty(int docId, bool mergeFormat, int property) {
    return Run(ActionId::INSERT_FIELD_DOC_PROPERTY, docId, DOCPROPERTY_FIELD, mergeFormat,
               property);
}

unsigned int WriteNativeInterface::MoveSelection(int docId, float x, float y, unsigned int event) {
    unsigned int selected = 0;
    Run(ActionId::MOVE_SELECTION, docId, x, y, event, &selected);
    return selected;
}

bool WriteNativeInterface::MoveSelectionHandler(int docId, float x, float y, unsigned int event,
                                                bool startHandle) {
    return Run(ActionId::MOVE_SELECTION_HANDLER, docId, x, y, event, startHandle);
}

unsigned int WriteNativeInterface::SelectTable(int docId, float x, float y, bool useSelection) {
    unsigned int selected = 0;
    Run(ActionId::SELECT_TABLE, docId, x, y, useSelection, false, &selected);
    return selected;
}

unsigned int WriteNativeInterface::SelectCell(int docId, float x, float y, bool useSelection) {
    unsigned int selected = 0;
    Run(ActionId::SELECT_TABLE, docId, x, y, useSelection, true, &selected);
    return selected;
}

bool WriteNativeInterface::ApplyList(int docId, unsigned int templateCode,
                                     const std::string* levelText, const std::string* fontName) {
    return levelText && fontName
               ? Run(ActionId::APPLY_LIST, docId, templateCode, *levelText, *fontName)
               : Run(ActionId::APPLY_LIST, docId, templateCode);
}

bool WriteNativeInterface::InsertPictureWaterMark(int docId, const std::string* path, int scale,
                                                  bool washout) {
    return path ? Run(ActionId::INSERT_PICTURE_WATER_MARK, docId, scale, washout, false, *path)
                : Run(ActionId::INSERT_PICTURE_WATER_MARK, docId, scale, washout, true);
}

bool WriteNativeInterface::ChangeTableCellOptions(int docId, bool whole,
                                                  const TableFormatStatus* table,
                                                  const CellFormatStatus* cell) {
    return Run(whole ? ActionId::CHANGE_TABLE_OPTIONS : ActionId::CHANGE_CELL_OPTIONS, docId, whole,
               table, cell);
}

bool WriteNativeInterface::InsertFieldRef(int docId, bool mergeFormat, int capitals,
                                          const ReferenceSwitches& switches,
                                          const std::u16string* separator,
                                          const std::u16string* bookmark) {
    const auto insert = [&](const auto&... texts) {
        return Run(ActionId::INSERT_FIELD_REF, docId, REF_FIELD, mergeFormat, capitals,
                   switches.separator, switches.noteNumber, switches.hyperlink,
                   switches.paragraphNumber, switches.relativePosition, switches.relativeNumber,
                   switches.numbersOnly, switches.fullNumber, texts...);
    };
    static const std::u16string NO_SEPARATOR;
    const std::u16string& given = separator ? *separator : NO_SEPARATOR;
    if (switches.separator)
        return bookmark ? insert(given, *bookmark) : insert(given);
    return bookmark ? insert(*bookmark) : insert();
}

bool WriteNativeInterface::InsertFieldPageRef(int docId, bool mergeFormat, int numberFormat,
                                              bool hyperlink, bool relativePosition,
                                              const std::u16string* bookmark,
                                              const std::u16string* picture) {
    if (bookmark)
        return RunWithText(ActionId::INSERT_FIELD_PAGE_REF, docId, picture, PAGEREF_FIELD,
                           mergeFormat, numberFormat, hyperlink, relativePosition, true, *bookmark);
    return RunWithText(ActionId::INSERT_FIELD_PAGE_REF, docId, picture, PAGEREF_FIELD, mergeFormat,
                       numberFormat, hyperlink, relativePosition, false);
}

bool WriteNativeInterface::InsertFieldNoteRef(int docId, bool mergeFormat, bool noteFormat,
                                              bool hyperlink, bool relativePosition,
                                              const std::u16string* bookmark) {
    return RunWithText(ActionId::INSERT_FIELD_NOTE_REF, docId, bookmark, NOTEREF_FIELD, mergeFormat,
                       noteFormat, hyperlink, relativePosition);
}

bool WriteNativeInterface::InsertTOC(int docId, bool showPages, bool alignPages, int deepestLevel,
                                     bool useOutlineLevels, int tabLeader) {
    return Run(ActionId::INSERT_FIELD_TOC, docId, TOC_FIELD, false, showPages, alignPages,
               deepestLevel, useOutlineLevels, tabLeader);
}

bool WriteNativeInterface::UpdateTOC(int docId, bool onlyPageNumbers) {
    return Run(ActionId::UPDATE_FIELD, docId, onlyPageNumbers);
}

bool WriteNativeInterface::SelectTOC(int docId, bool atSelection) {
    return Run(ActionId::GO_TO, docId, static_cast<int>(GoToKind::CONTENTS), atSelection);
}

bool WriteNativeInterface::RemoveTOC(int docId, bool atSelection) {
    return Run(ActionId::REMOVE_FIELD_TOC, docId, atSelection);
}

bool WriteNativeInterface::DrawPage(int docId, qro_renderer::Canvas& canvas, int pageIndex,
                                    int mode, float width, float height) {
    return Run(ActionId::DRAW_PAGE, docId, &canvas, pageIndex, mode, width, height);
}

bool WriteNativeInterface::DrawShape(int docId, qro_renderer::Canvas& canvas, int shapeId, int mode,
                                     float width, float height) {
    return Run(ActionId::DRAW_SHAPE, docId, &canvas, shapeId, mode, width, height, false);
}

bool WriteNativeInterface::DrawOverlayShape(int docId, qro_renderer::Canvas& canvas, int shapeId,
                                            int mode, float width, float height) {
    return Run(ActionId::DRAW_SHAPE, docId, &canvas, shapeId, mode, width, height, true);
}

bool WriteNativeInterface::DrawFrame(int docId, qro_renderer::Canvas& canvas, float zoom,
                                     const qro_graphics::Point& origin, float viewWidth,
                                     float viewHeight, const qro_graphics::Rect& clip) {
    return Run(ActionId::DRAW_FRAME, docId, &canvas, zoom, origin.x, origin.y, viewWidth,
               viewHeight, clip.x, clip.y, clip.width, clip.height);
}

bool WriteNativeInterface::DrawPreviewTable(int docId, const std::u16string& style, int rows,
                                            int columns, qro_renderer::Canvas& canvas,
                                            unsigned int width, unsigned int height) {
    return Run(ActionId::DRAW_PREVIEW_TABLE, docId, style, rows, columns, &canvas, width, height);
}

bool WriteNativeInterface::DrawPreviewList(int docId, unsigned int templateCode,
                                           const std::u16string& caption,
                                           qro_renderer::Canvas& canvas, unsigned int width,
                                           unsigned int height) {
    return Run(ActionId::DRAW_PREVIEW_LIST, docId, templateCode, caption, &canvas, width, height);
}

}  // namespace qro_write_ctrl
