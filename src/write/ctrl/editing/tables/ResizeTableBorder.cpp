/*
 * Ends the drag of a table border by turning the way its grip went into a column width or a row
 * height. Both edits take the distance from the activated handler and stop if it is of the other
 * kind or hardly moved. The width goes through TableStructureModifier, as it concerns the whole
 * grid, while the height is a change to the format of one row. A caret then becomes the selection
 * of its cell.
 */
#include "write/ctrl/editing/tables/ResizeTableBorder.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "base/Saturate.h"
#include "base/environment/Environment.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/tables/FormatChange.h"
#include "write/ctrl/editing/tables/TableLimits.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/editing/tables/TableStructureModifier.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/render/TableHandlerManager.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_write::CellNode;

namespace {

// Fingers are never quite still.
constexpr float SMALLEST_DRAG = 2;  // in pixels

// How far the grip of a border was dragged, in twips; nothing when that was no drag.
std::optional<float> getDistance(const WriteDocumentSession& session, TableHandler::Type type) {
    const TableHandlerManager* handlers = session.GetTableHandlerManager();
    const TableHandler* handler = handlers ? handlers->GetActivatedHandler() : nullptr;
    // Each edit answers only to its own kind of border.
    if (!handler || handler->type != type)
        return std::nullopt;
    const float distance = type == TableHandler::COLUMN_BORDER
                               ? handler->bounds.x - handler->pressedBounds.x
                               : handler->bounds.y - handler->pressedBounds.y;
    // An inch has 1440 twips. At 96 pixels per inch 30 twips are 2 pixels and still no drag, while
    // 45 twips are 3 pixels and count.
    const float pixels =
        std::abs(distance) * qro_base::Environment::GetInstance()->GetScreenResolution() / 1440;
    return pixels > SMALLEST_DRAG ? std::optional(distance) : std::nullopt;
}

// The last one that is selected, or the one with the caret; null for anything else.
CellNode* findSelectedCell(WriteDocumentSession& session) {
    const WriteSelection& selection = session.GetSelection();
    const Range& focus = *selection.GetFocusRange();
    const qro_write::Document& document = *session.GetDocument();
    const qro_text::CompositeNode& root = *document.GetStory(focus.storyId)->GetRootNode();
    if (selection.GetType() == WriteSelection::TEXT)
        return findCell(root, focus.GetLow());
    const WriteSelection::Ranges* ranges = selection.GetRanges(focus.storyId);
    if (selection.GetType() != WriteSelection::CELLS || !ranges)
        return nullptr;
    // The cell found may be a lower part of a vertical merge, so the one that starts the merge is
    // taken instead.
    CellNode* cell = findCell(root, **ranges->rbegin());
    return cell ? GetRestartCellNode(*cell, document) : nullptr;
}

// The row with the lower border of the cell, or of the whole table; -1 without one.
int findRow(WriteDocumentSession& session, const qro_write::TableNode& table) {
    if (session.GetSelection().GetType() == WriteSelection::TABLE)
        return table.GetChildCount() - 1;
    const CellNode* cell = findSelectedCell(session);
    // The count takes in the cell itself, hence the 1 taken off: a cell in row 2 with a count of 3
    // has its lower border in row 4.
    return cell ? qro_text::NodeUtils::GetIndexInParent(*cell->GetParent()) +
                      CountVmergeBelow(*cell, *session.GetDocument()) - 1
                : -1;
}

const RowLayout* findRowLayout(WriteDocumentSession& session, const qro_write::TableNode& table,
                               const qro_text::Node* row) {
    const TableLayout* layout = session.GetDocumentView()->GetTableLayouts().Find(&table);
    // Rows are matched by their node, not by index; the first match counts. GetRow gives null
    // after the last row, which ends the loop.
    for (int index = 0; layout && layout->GetRow(index); ++index) {
        if (layout->GetRow(index)->GetNode() == row)
            return layout->GetRow(index);
    }
    return nullptr;
}

// A caret becomes the selection of its cell.
void selectResizedCell(EditScope& scope, CellNode& cell) {
    if (scope.GetSession().GetSelection().GetType() == WriteSelection::TEXT)
        selectCells(scope, {&cell});
}

}  // namespace

bool ResizeTableColumnWidth::Edit(EditScope& scope) {
    WriteDocumentSession& session = scope.GetSession();
    const std::optional<float> distance = getDistance(session, TableHandler::COLUMN_BORDER);
    CellNode* cell = distance ? findSelectedCell(session) : nullptr;
    TableStructureModifier table(scope);
    if (!cell || !table.IsValid())
        return false;

    const TableLayout* layout = session.GetDocumentView()->GetTableLayouts().Find(table.GetTable());
    const auto [start, end] = GetGridIndexRangeOfCell(*cell, *session.GetDocument());
    // The grip is on the right border of the cell. In a table from right to left that border
    // belongs to the first grid column of the cell, not the last. For a cell with start 1 and end
    // 3, column 2 grows against 3, or, mirrored, column 1 against 0.
    const bool isMirrored = layout && layout->GetRightToLeft();
    const int column = isMirrored ? start : end - 1;
    const int neighbour = isMirrored ? start - 1 : end;
    std::vector<float> widths = table.GetMatrix().columns;
    const int count = static_cast<int>(widths.size());
    if (column < 0 || column >= count)
        return false;
    const float width =
        limitLength(widths[column] + *distance, widths[column], MINIMUM_COLUMN_WIDTH);
    // The neighbour gives what the column takes, so the table keeps its width: 2000 and 1000
    // dragged by 300 become 2300 and 700. If the neighbour is held at its limit, the column gets
    // only the rest of the sum. At the outer border there is no neighbour, and the table itself
    // grows or shrinks.
    if (neighbour >= 0 && neighbour < count) {
        const float both = widths[column] + widths[neighbour];
        widths[neighbour] = limitLength(both - width, widths[neighbour], MINIMUM_COLUMN_WIDTH);
        widths[column] = both - widths[neighbour];
    } else {
        widths[column] = width;
    }
    if (!table.SetColumnWidths(widths))
        return false;
    selectResizedCell(scope, *cell);
    return true;
}

bool ResizeTableRowHeight::Edit(EditScope& scope) {
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Document& document = *session.GetDocument();
    const std::optional<float> distance = getDistance(session, TableHandler::ROW_BORDER);
    const qro_write::TableNode* table = GetTableNode(session.GetSelection(), document);
    const int index = distance && table ? findRow(session, *table) : -1;
    qro_text::Node* row = index >= 0 ? table->GetChildNode(index) : nullptr;
    const RowLayout* layout = row ? findRowLayout(session, *table, row) : nullptr;
    // The new height starts from the one that is laid out, so a row without a layout cannot be
    // changed.
    if (!layout)
        return false;
    // A drag upwards may give less than the minimum or even a negative height, so the lower limit
    // comes before the conversion to int.
    const int height =
        qro_base::SaturateToInt(std::max(layout->GetHeight() + *distance, MINIMUM_ROW_HEIGHT));
    changeFormat(scope, *row, document.GetFormatManager().GetRowFormats(),
                 [height](qro_write::RowFormat& format) {
                     // As a least height it still lets the row grow with its text.
                     format.SetHeight({qro_write::RowHeight::AT_LEAST, height});
                 });
    // Finds no cell when the whole table is selected, and that selection then stays.
    if (CellNode* cell = findSelectedCell(session))
        selectResizedCell(scope, *cell);
    return true;
}

}  // namespace qro_write_ctrl
