/*
 * Gathers what a draw needs from a session into a WriteRenderContext, mostly as pointers to what
 * the view owns. fillRenderContext sets the pages, caches and background colour;
 * setEditorRenderingContext adds marks, selection, caret and dimming, and calls
 * SetSelectedTableNode for the table and its cells. The selection is read when these run, so a
 * context shows that moment and has to be set again for a later one.
 */
#include "write/ctrl/render/WriteRenderContext.h"

#include "text/nodes/CompositeNode.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/query/CaretPlace.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/Story.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_write::CellNode;
using qro_write::TableNode;

namespace {

template <typename NodeClass>
NodeClass* FindInnermost(const CompositeNode& root, int position, int type) {
    // The cast isn't checked, so NodeClass has to be the class of the nodes that have this type.
    return static_cast<NodeClass*>(root.GetChildNode(position, type, false));
}

CellNode* FindCell(const CompositeNode& root, int position) {
    return FindInnermost<CellNode>(root, position, qro_text::NODE_CELL);
}

TableNode* FindTable(const CompositeNode& root, int position) {
    return FindInnermost<TableNode>(root, position, qro_text::NODE_TABLE);
}

CellNode* FindMergeStart(const qro_write::Document& document, CellNode* cell) {
    return cell ? GetRestartCellNode(*cell, document) : nullptr;
}

int GetAbsEnd(const TableNode& table) {
    return qro_text::NodeUtils::GetAbsStart(table) + static_cast<int>(table.GetSize());
}

}  // namespace

void fillRenderContext(PagedSession& session, qro_ctrl::ActionListeners& listeners,
                       WriteRenderContext& context) {
    fillRenderContext(session, session.GetDocumentView()->GetPageFlowLayout(), listeners, context);
}

void fillRenderContext(PagedSession& session, PageFlowLayout* pages,
                       qro_ctrl::ActionListeners& listeners, WriteRenderContext& context) {
    WriteDocumentView& view = *session.GetDocumentView();
    context.pageFlowLayout = pages;
    context.backgroundColor = view.GetDocumentViewBgColor();
    context.fontSizeStorage = &view.GetFontSizeStorage();
    context.runFontsSizeStorage = &view.GetRunFontsSizeStorage();
    context.viewShapeLayouts = &view.GetShapeLayouts();
    context.drawingCacheManager = &view.GetDrawingCacheManager();
    context.tabsCacheManager = &view.GetTabsCacheManager();
    context.session = &session;
    context.listeners = &listeners;
}

void SetSelectedTableNode(WriteRenderContext& context, PagedSession* session) {
    const WriteSelection& selection = session->GetSelection();
    const Range* focus = selection.GetFocusRange();
    const qro_write::Story* story =
        focus ? session->GetDocument()->GetStory(focus->storyId) : nullptr;
    // No focus, or one in a story that the document lacks, leaves the context's table and cells as
    // they were.
    if (!story)
        return;
    const CompositeNode& root = *story->GetRootNode();
    // Ranges of other stories don't count, since a position has a meaning within one story.
    // Without ranges in this one, the focus stands for both ends.
    const WriteSelection::Ranges* ranges = selection.GetRanges(focus->storyId);
    const Range& first = ranges ? **ranges->begin() : *focus;
    const Range& last = ranges ? **ranges->rbegin() : *focus;
    const qro_write::Document& document = *session->GetDocument();

    context.selectedTable = nullptr;
    switch (selection.GetType()) {
        case WriteSelection::SHAPES:
            return;
        case WriteSelection::TABLE:
            context.selectedTable = FindTable(root, focus->GetLow());
            return;
        case WriteSelection::CELLS:
            context.selectedTable = FindTable(root, focus->GetLow());
            // The ends of the cell selection are replaced by what GetRestartCellNode gives for
            // them. An end outside a cell stays null.
            context.firstSelectedCell = FindMergeStart(document, FindCell(root, first.GetLow()));
            context.lastSelectedCell = FindMergeStart(document, FindCell(root, last.GetLow()));
            return;
        default:
            break;
    }

    // A bare caret lies in at most one innermost table, so one lookup is enough.
    if (selection.GetType() == WriteSelection::TEXT && focus->IsEmpty() &&
        selection.GetAllRanges().size() < 2) {
        context.selectedTable = FindTable(root, focus->GetLow());
    } else {
        // The table that reaches further down, where the selection begins or ends in one.
        TableNode* begin = FindTable(root, first.GetLow());
        // The high end isn't part of the range: with 10 to 20 the last character is at 19, and a
        // table that starts at 20 isn't touched.
        TableNode* end = FindTable(root, last.GetHigh() - 1);
        // When a selection runs from an outer table that ends at 80 into a nested one that ends at
        // 50, the outer one is taken. With just one end in a table, none is.
        if (begin && end)
            context.selectedTable = GetAbsEnd(*begin) > GetAbsEnd(*end) ? begin : end;
    }
    if (context.selectedTable) {
        // Here both ends name the cell at the beginning, without a look at merged cells, also when
        // the text runs on into further ones.
        context.firstSelectedCell = FindCell(root, first.GetLow());
        context.lastSelectedCell = context.firstSelectedCell;
    }
}

void setEditorRenderingContext(PagedSession* session, WriteDocumentView& view,
                               WriteRenderContext& context) {
    const FormattingMarks& marks = session->GetFormattingMarks();
    context.showParagraphMarks = marks.showParagraphMarks;
    context.showLineBreakMarks = marks.showLineBreakMarks;
    context.showBreakMarks = marks.showBreakMarks;
    context.showTabMarks = marks.showTabMarks;
    context.showSpaceMarks = marks.showSpaceMarks;
    context.showSoftHyphenMarks = marks.showSoftHyphenMarks;
    context.showAllMarks = marks.showAllMarks;
    context.showDrawingGrid = marks.showDrawingGrid;
    context.showDrawingGridColumns = marks.showDrawingGridColumns;
    SetSelectedTableNode(context, session);

    const WriteSelection& selection = session->GetSelection();
    const Range* focus = selection.GetFocusRange();
    // A caret needs a single empty text range, as in SetSelectedTableNode, and GetCaretBlink to be
    // true. Otherwise the rectangle is null and none is drawn.
    const bool hasCaret = selection.GetType() == WriteSelection::TEXT && focus &&
                          focus->IsEmpty() && selection.GetAllRanges().size() < 2 &&
                          view.GetCaretBlink();
    context.caretRect = hasCaret ? selection.GetCaretRectangle() : nullptr;
    context.dimMode = IsInHeaderFooter(*session, focus) ? WriteRenderContext::DIM_BODY
                                                        : WriteRenderContext::DIM_HEADERS;
}

}  // namespace qro_write_ctrl
