/*
 * Selects a table or one of its cells, either around the current selection or at a tapped point.
 * Run holds the layout tree lock while selectAround starts from the focus range, or selectAt first
 * turns the point into a model position. Both end in selectTable or selectCell, and a tap can also
 * just place the caret. Nothing here remembers the last tap: the next step follows from the type
 * and ranges of the selection itself. finishSelecting runs after the lock is released, and only if
 * something was found.
 */
#include "write/ctrl/editing/tables/SelectTable.h"

#include <algorithm>
#include <mutex>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/V2MParam.h"
#include "write/ctrl/navigation/CaretQueries.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/Story.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_text::NodeUtils;

namespace {

SelectTable::Result selectTable(WriteSelection& selection, int storyId, const Node& table) {
    selectWholeTable(selection, storyId, table);
    return SelectTable::TABLE;
}

// Mark and dot both take the full range of the cell, so both ends of the selection lie on this one
// cell.
SelectTable::Result selectCell(WriteSelection& selection, int storyId,
                               const qro_write::CellNode& cell) {
    const Range range = getCellRange(storyId, cell);
    selectRange(selection, range, WriteSelection::CELLS);
    selection.SetMarkRange(range);
    selection.SetDotRange(range);
    return SelectTable::CELL;
}

SelectTable::Result selectAround(WriteDocumentSession& session, bool cell) {
    WriteSelection& selection = session.GetSelection();
    const Node* table = GetTableNode(selection, *session.GetDocument());
    if (!table)
        return SelectTable::NOTHING;
    const Range focus = *selection.GetFocusRange();
    // Once the table or a part of it is selected, the whole table is taken even if the caller asks
    // for a cell. A cell comes only from the other selection types.
    const bool isPart = selection.GetType() == WriteSelection::TABLE ||
                        selection.GetType() == WriteSelection::ROWS ||
                        selection.GetType() == WriteSelection::CELLS;
    if (isPart || !cell)
        return selectTable(selection, focus.storyId, *table);
    const CompositeNode& root = *session.GetDocument()->GetStory(focus.storyId)->GetRootNode();
    const qro_write::CellNode* around = findCellOrLast(root, focus.GetLow());
    return around ? selectCell(selection, focus.storyId, *around) : SelectTable::NOTHING;
}

// Climbs from inner through its parents until it meets outer. A node counts as around itself, and
// a null inner gives false.
bool isAround(const Node& outer, const Node* inner) {
    while (inner && inner != &outer)
        inner = inner->GetParent();
    return inner;
}

SelectTable::Result selectAt(WriteDocumentSession& session, qro_graphics::Point point) {
    WriteSelection& selection = session.GetSelection();
    const int page = selection.GetAdjacentPageIndex();
    if (page < 0)
        return SelectTable::NOTHING;
    V2MParam query(session, point.x, point.y, session.GetDocumentView()->GetZoom());
    session.GetDocumentView()->GetPageFlowLayout()->ViewToModel(query, page);
    if (!query.IsSuccess() || !query.result.GetFocusRange())
        return SelectTable::NOTHING;
    qro_write::Document& document = *session.GetDocument();
    const Range hit = *query.result.GetFocusRange();
    const CompositeNode& root = *document.GetStory(hit.storyId)->GetRootNode();
    const Node* table = GetNode(root, qro_text::NODE_TABLE, hit.GetLow(), false);
    const qro_write::CellNode* hitCell = findCellOrLast(root, hit.GetLow());
    if (!table || !hitCell)
        return SelectTable::NOTHING;

    const int newPage = query.result.GetAdjacentPageIndex();
    // Set only after the tap has hit a table and a cell, so a miss leaves the selection as it was.
    // A query without a page (below 0) keeps the old one.
    selection.SetAdjacentPageIndex(newPage >= 0 ? newPage : page);
    const qro_write::CellNode& cell = *hitCell;
    const Node* selectedTable = GetTableNode(selection, document);
    if (selection.GetType() == WriteSelection::CELLS && selectedTable == table) {
        const Range cellRange = getCellRange(hit.storyId, cell);
        const WriteSelection::Ranges* ranges = selection.GetRanges(hit.storyId);
        // A selected range counts if it lies fully within the tapped cell. For a cell from 10 to
        // 20, a range from 10 to 20 gives UNCHANGED, while one from 10 to 30 makes this cell the
        // only selection.
        const bool isSelected =
            ranges && std::any_of(ranges->begin(), ranges->end(), [&](const auto& range) {
                return range->GetLow() >= cellRange.start && range->GetHigh() <= cellRange.end;
            });
        return isSelected ? SelectTable::UNCHANGED : selectCell(selection, hit.storyId, cell);
    }
    if (selection.GetType() == WriteSelection::TABLE && selectedTable == table)
        return selectCell(selection, hit.storyId, cell);
    // Holds for the tapped table itself and for tables nested in or around it. A tap in an
    // unrelated table goes on to select that table.
    if (selection.GetType() == WriteSelection::TEXT && selectedTable &&
        (isAround(*table, selectedTable) || isAround(*selectedTable, table))) {
        const int offset = GetValidOffset(hit, true, document);
        selectRange(selection, Range(hit.storyId, offset, offset, hit.startBias, hit.startBias,
                                     hit.shapeId, hit.containerIndex));
        return SelectTable::CARET;
    }
    return selectTable(selection, hit.storyId, *table);
}

}  // namespace

bool SelectTable::Run(const ActionRequest& request, float x, float y, bool useSelection, bool cell,
                      unsigned int* result) {
    WriteDocumentSession& session = request.session;
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        const PageFlowLayout* pages = session.GetDocumentView()->GetPageFlowLayout();
        if (!pages || pages->GetChildCount() == 0)
            return false;
        *result = useSelection ? selectAround(session, cell)
                               : selectAt(session, toPageFlow(*session.GetDocumentView(), x, y));
    }
    // UNCHANGED is not NOTHING, so a tap on a selected cell still finishes the selection and
    // succeeds.
    if (*result == NOTHING)
        return false;
    finishSelecting(request);
    return true;
}

}  // namespace qro_write_ctrl
