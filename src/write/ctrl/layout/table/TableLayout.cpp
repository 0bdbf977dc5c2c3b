/*
 * Holds a table's rows and columns and decides when they can be kept. Layout first fits the grid
 * to the place, then a second Builder lays out the rows; both builders work on the members of this
 * object, which is how the columns get from one to the other. After a text change, AddStaleRow
 * collects a span of rows, which LayoutStaleRows lays out again without fitting the grid.
 */
#include "write/ctrl/layout/table/TableLayout.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/TableBuilder.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

TableLayout::TableLayout(qro_write::TableNode& node) : CompositeLayout(1), node_(node) {}

int TableLayout::GetPos() const {
    return qro_text::NodeUtils::GetAbsStart(node_);
}

int TableLayout::GetSize() const {
    return static_cast<int>(node_.GetSize());
}

qro_text::Node* TableLayout::GetNode() const {
    return &node_;
}

LayoutResult TableLayout::Layout(LayoutContext& context, IWriteParagraphReader& reader,
                                 bool sectionRightToLeft) {
    FitGrid(context, reader, sectionRightToLeft);
    Builder(*this, context, reader).Run();
    return RESULT_NEXT;
}

void TableLayout::FitGrid(LayoutContext& context, IWriteParagraphReader& reader,
                          bool sectionRightToLeft) {
    // Starts from the document's widths again, as grid_ may hold widths fitted to another place.
    if (node_.GetTableGrid())
        grid_ = *node_.GetTableGrid();
    rightToLeft_ = context.GetFormatResolver().GetTableResolver().IsBidi(sectionRightToLeft);
    Builder(*this, context, reader).FitGrid();
    // Copied before the rows are laid out, since words may widen columns in grid_ later. FitsPlace
    // compares these copies.
    fittedWidths_ = grid_.GetWidths();
}

bool TableLayout::FitsPlace(LayoutContext& context, IWriteParagraphReader& reader,
                            bool sectionRightToLeft) const {
    // The trial is made on a second layout, so this one keeps its columns. It gets the column
    // count, because -1 would stand for rows not yet counted.
    TableLayout other(node_);
    other.neededColumns_ = neededColumns_;
    other.FitGrid(context, reader, sectionRightToLeft);
    return other.rightToLeft_ == rightToLeft_ && other.fittedWidths_ == fittedWidths_;
}

void TableLayout::LayoutStaleRows(LayoutContext& context, IWriteParagraphReader& reader) {
    Builder(*this, context, reader).RunStaleRows();
}

void TableLayout::AddStaleRow(int row) {
    // A cell that reaches into the row belongs to it.
    int first = row;
    // If row 5 continues a cell that starts in row 4, a change in row 5 makes the span begin at 4.
    // Hidden rows are passed on the way up, too.
    while (first > 0 && (GetRow(first)->hasContinueCell || GetRow(first)->hidden))
        --first;
    // There is one span only: after rows 2 and 6, the rows between them count as stale as well.
    staleRows_.first = staleRows_.IsEmpty() ? first : std::min(staleRows_.first, first);
    staleRows_.last = std::max(staleRows_.last, row);
}

void TableLayout::ClearStaleRows() {
    // An empty span has first at -1, so nothing is deleted.
    for (int row = staleRows_.first; row >= 0 && row <= staleRows_.last; ++row)
        GetRow(row)->RemoveAll();
}

RowLayout* TableLayout::GetRow(int index) const {
    return static_cast<RowLayout*>(GetChild(index));
}

RowLayout* TableLayout::GetFirstVisibleRow() const {
    for (int index = 0; RowLayout* row = GetRow(index); ++index) {
        if (!row->hidden)
            return row;
    }
    return nullptr;
}

float TableLayout::GetTextInset() const {
    const RowLayout* row = GetFirstVisibleRow();
    const CellLayout* cell = row ? row->GetCell(0) : nullptr;
    return cell ? cell->leftMargin + row->cellSpacing : 0;
}

std::vector<float> TableLayout::GetColumnEdges() const {
    const int count = grid_.GetWidthCount();
    std::vector<float> edges(1, 0.0f);
    edges.reserve(count + 1);
    // Widths of 100, 200 and 300 give the edges 0, 100, 300, 600, or 0, 300, 500, 600 from right
    // to left.
    for (int index = 0; index < count; ++index)
        edges.push_back(edges.back() + grid_.GetWidth(rightToLeft_ ? count - 1 - index : index));
    return edges;
}

}  // namespace qro_write_ctrl
