/*
 * Answers where the selection lies with regard to tables, and puts a new selection on a table, on
 * cells or at a caret. readSelectedTable joins the model's table with its layout grid and marks
 * the selected cells, so that a structure change can work on one snapshot. The functions that get
 * an EditScope queue SELECTION_CHANGED on it after the new selection stands; selectWholeTable gets
 * just the selection and queues nothing itself.
 */
#include "write/ctrl/editing/tables/TableSelection.h"

#include "ctrl/actions/EventCodes.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

bool isTableSelected(const WriteDocumentSession& session) {
    const WriteSelection& selection = session.GetSelection();
    const qro_write::Document& document = *const_cast<WriteDocumentSession&>(session).GetDocument();
    return selection.GetAllRanges().size() < 2 && GetTableNode(selection, document);
}

bool isInOneCell(WriteDocumentSession& session) {
    const WriteSelection& selection = session.GetSelection();
    // Selected cells or a selected table answer true without a look at their ends, as just text
    // and shapes are checked.
    if (selection.GetType() != WriteSelection::TEXT &&
        selection.GetType() != WriteSelection::SHAPES)
        return true;
    const Range& focus = *selection.GetFocusRange();
    const qro_text::CompositeNode& root =
        *session.GetDocument()->GetStory(focus.storyId)->GetRootNode();
    return findCell(root, focus.GetLow()) == findCell(root, focus.GetHigh());
}

TableMatrix readSelectedTable(WriteDocumentSession& session) {
    const qro_write::Document& document = *session.GetDocument();
    const qro_write::TableNode& table = *GetTableNode(session.GetSelection(), document);
    // Without a layout for the table the matrix gets no grid and has to make do with the model.
    const TableLayout* layout = session.GetDocumentView()->GetTableLayouts().Find(&table);
    TableMatrix matrix(table, layout ? &layout->GetGrid() : nullptr, document.GetFormatManager());
    matrix.Select(session.GetSelection());
    return matrix;
}

void selectWholeTable(WriteSelection& selection, int storyId, const qro_text::Node& table) {
    const int start = qro_text::NodeUtils::GetAbsStart(table);
    selectRange(selection,
                Range(storyId, start, start + static_cast<int>(table.GetSize()), Range::FORWARD,
                      Range::BACKWARD, -1, -1),
                WriteSelection::TABLE);
}

// The list must not be empty, as its front gives the mark. The story comes from the focus range,
// so it is read before the selection is cleared.
void selectCells(EditScope& scope, const std::vector<qro_write::CellNode*>& cells) {
    WriteSelection& selection = scope.GetSession().GetSelection();
    const auto& formats = scope.GetSession().GetDocument()->GetFormatManager().GetCellFormats();
    const int storyId = selection.GetFocusRange()->storyId;
    clearSelection(selection);
    selection.SetType(WriteSelection::CELLS);
    const qro_write::CellNode* last = cells.front();
    for (const qro_write::CellNode* cell : cells) {
        selection.AddRange(new Range(getCellRange(storyId, *cell)), true);
        // The dot goes to the last cell that doesn't continue a vertical merge. Of A, B and C,
        // where C continues one, the mark is on A and the dot on B, though C gets its range too.
        if (!CheckContinueCell(*cell, formats))
            last = cell;
    }
    selection.SetMarkRange(getCellRange(storyId, *cells.front()));
    selection.SetDotRange(getCellRange(storyId, *last));
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
}

void selectCaret(EditScope& scope, int offset) {
    WriteSelection& selection = scope.GetSession().GetSelection();
    selectRange(selection, Range(selection.GetFocusRange()->storyId, offset, offset, Range::FORWARD,
                                 Range::FORWARD, -1, -1));
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
}

}  // namespace qro_write_ctrl
