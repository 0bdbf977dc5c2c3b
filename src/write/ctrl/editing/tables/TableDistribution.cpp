/*
 * Makes columns equally wide or rows equally high, over the selected part or else the whole table.
 * Run checks the selection under the layout tree lock and then starts a Distribution, which calls
 * the function chosen by the constructor. Columns are evened out in the grid of the table, whereas
 * rows need the finished layout, because their height depends on the content. A selection that
 * isn't allowed changes nothing and is reported to the host.
 */
#include "write/ctrl/editing/tables/TableDistribution.h"

#include <algorithm>
#include <mutex>

#include "base/Saturate.h"
#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/EditAction.h"
#include "write/ctrl/editing/tables/FormatChange.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/editing/tables/TableStructureModifier.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/nodes/RowNode.h"

namespace qro_write_ctrl {

namespace {

// A fully selected table, or just a caret in it, isn't a part, and stands for all rows and
// columns.
bool coversPart(const WriteSelection& selection) {
    return selection.GetType() == WriteSelection::CELLS ||
           selection.GetType() == WriteSelection::ROWS;
}

bool isAllowed(WriteDocumentSession& session) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    const WriteSelection& selection = session.GetSelection();
    if (!coversPart(selection))
        return true;
    const size_t selectedCount = selection.GetRanges(selection.GetFocusRange()->storyId)->size();
    const TableMatrix matrix = readSelectedTable(session);
    const std::vector<TableMatrix::Cell>& top = matrix.rows[matrix.GetSelectedRows().front()].cells;
    // A cell in the top selected row that continues a merge has its beginning outside the
    // selection.
    const bool isCutAbove = std::any_of(top.begin(), top.end(), [](const auto& cell) {
        return cell.selected && cell.vMerge == qro_write::CellFormat::MERGE_CONTINUE;
    });
    // Cells that continue a merge below have joined the selected ones.
    const bool isCutBelow = selection.GetType() == WriteSelection::CELLS &&
                            matrix.GetSelectedCells().size() > selectedCount;
    // One range alone has nothing to share its size with.
    return selectedCount > 1 && !isCutAbove && !isCutBelow;
}

bool distributeColumns(EditScope& scope) {
    TableStructureModifier table(scope);
    std::vector<float> widths = table.GetMatrix().columns;
    int start = 0;
    int end = static_cast<int>(widths.size());
    if (coversPart(scope.GetSession().GetSelection())) {
        // Starts with an empty, reversed span that each selected cell widens. If none is selected,
        // start stays behind end and the edit fails below.
        std::swap(start, end);
        for (const TableMatrix::Row& row : table.GetMatrix().rows) {
            for (const TableMatrix::Cell& cell : row.cells) {
                start = cell.selected ? std::min(start, cell.start) : start;
                end = cell.selected ? std::max(end, cell.end) : end;
            }
        }
    }
    if (start >= end)
        return false;
    // The span keeps its total width: 1000, 2000 and 3000 become 2000 each. Grid columns are made
    // equal, not cells, so a cell over two of them gets 4000.
    std::fill(widths.begin() + start, widths.begin() + end,
              table.GetMatrix().GetWidth(start, end) / static_cast<float>(end - start));
    return table.SetColumnWidths(widths);
}

// What the rows are now, and the height that all of them can have.
class RowHeights {
public:
    // Adds up the heights without the bottom margin and notes the tallest content. Cells over
    // several rows don't count for the latter, as no single row has to hold them.
    void Add(const RowLayout& row) {
        if (row.hidden)
            return;
        ++count_;
        total_ += row.GetHeight() - row.bottomMargin;
        for (int index = 0; const CellLayout* cell = row.GetCell(index); ++index) {
            if (cell->firstRowIndex == cell->lastRowIndex)
                tallest_ = std::max(tallest_, cell->topInset + cell->GetContentHeight());
        }
    }
    // 0 without rows.
    int GetHeight() const {
        return count_ == 0 ? 0
                           : qro_base::SaturateToInt(
                                 std::max(total_ / static_cast<float>(count_), tallest_));
    }

private:
    int count_ = 0;
    float total_ = 0;
    float tallest_ = 0;
};

bool distributeRows(EditScope& scope) {
    WriteDocumentSession& session = scope.GetSession();
    const TableLayout* layout = session.GetDocumentView()->GetTableLayouts().Find(
        GetTableNode(session.GetSelection(), *session.GetDocument()));
    if (!layout)
        return false;
    // Layout rows are looked up by the same index as the matrix rows.
    const TableMatrix matrix = readSelectedTable(session);
    std::vector<int> rows = matrix.GetSelectedRows();
    if (!coversPart(session.GetSelection())) {
        rows.clear();
        for (size_t index = 0; index < matrix.rows.size(); ++index)
            rows.push_back(static_cast<int>(index));
    }
    RowHeights heights;
    for (int index : rows) {
        if (const RowLayout* row = layout->GetRow(index))
            heights.Add(*row);
    }
    const int height = heights.GetHeight();
    if (height == 0)
        return false;
    auto& formats = session.GetDocument()->GetFormatManager().GetRowFormats();
    // Hidden rows have no say in the height but get it as well. AT_LEAST lets a row still grow
    // with its content.
    for (int index : rows)
        changeFormat(scope, *matrix.rows[index].node, formats,
                     [height](qro_write::RowFormat& format) {
                         format.SetHeight({qro_write::RowHeight::AT_LEAST, height});
                     });
    return true;
}

class Distribution : public EditAction<> {
public:
    Distribution(unsigned int id, TableDistribution::Change distribute)
        : EditAction(id), distribute_(distribute) {}

    bool Edit(EditScope& scope) override {
        scope.GetOptions().toDotOrMark = true;
        scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
        return distribute_(scope);
    }

private:
    const TableDistribution::Change distribute_;
};

}  // namespace

// The check has released its lock before the edit runs. The edit takes over the id of this action.
bool TableDistribution::Run(const ActionRequest& request) {
    if (!isTableSelected(request.session))
        return false;
    if (isAllowed(request.session))
        return Distribution(GetId(), distribute_).Run(request);
    request.Notify(qro_ctrl::EventCode::TABLE_CHANGED, static_cast<int>(GetId()), 0);
    return false;
}

// The two actions differ only in the function they pass on.
DistributeTableColumns::DistributeTableColumns(unsigned int id)
    : TableDistribution(id, &distributeColumns) {}

DistributeTableRows::DistributeTableRows(unsigned int id)
    : TableDistribution(id, &distributeRows) {}

}  // namespace qro_write_ctrl
