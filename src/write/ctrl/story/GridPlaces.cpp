/*
 * Lays the cells of a row out on grid columns by adding up their spans, beginning behind the
 * columns that the row leaves free. CountGridColumns takes the end of the last place and adds the
 * free columns on the other side.
 */
#include "write/ctrl/story/GridPlaces.h"

#include <algorithm>

#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"

namespace qro_write_ctrl {

namespace {

struct FreeColumns {
    int before = 0;
    int after = 0;
};

FreeColumns getFreeColumns(const qro_write::FormatManager& formats, const qro_write::RowNode& row) {
    // A row with a negative format index has no format, and so no free columns.
    if (row.GetFormatIndex() < 0)
        return {};
    const qro_write::RowFormat& format = *formats.GetRowFormats().Get(row.GetFormatIndex());
    return {format.GetGridBefore(), format.GetGridAfter()};
}

}  // namespace

std::vector<GridPlace> FindGridPlaces(const qro_write::FormatManager& formats,
                                      const qro_write::RowNode& row, bool rightToLeft) {
    const FreeColumns free = getFreeColumns(formats, row);
    std::vector<GridPlace> places;
    places.reserve(row.GetChildCount());
    // From right to left the last child comes first, behind the columns free after the row. With 1
    // such column and spans of 2 and 3, the last child covers 1 to 4 and the first one 4 to 6; the
    // end is exclusive.
    int column = rightToLeft ? free.after : free.before;
    const int count = row.GetChildCount();
    for (int index = 0; index < count; ++index) {
        qro_text::Node* child = row.GetChildNode(rightToLeft ? count - 1 - index : index);
        if (child->GetNodeType() != qro_text::NODE_CELL)
            continue;
        // A cell without a format covers one column and isn't merged.
        int span = 1;
        int vMerge = qro_write::CellFormat::MERGE_NONE;
        if (child->GetFormatIndex() >= 0) {
            const auto& format = *formats.GetCellFormats().Get(child->GetFormatIndex());
            span = format.GetGridSpan();
            vMerge = format.GetVMerge();
        }
        places.push_back({static_cast<qro_write::CellNode*>(child), column, column + span, vMerge});
        column += span;
    }
    return places;
}

int CountGridColumns(const qro_write::FormatManager& formats, const qro_write::RowNode& row) {
    const FreeColumns free = getFreeColumns(formats, row);
    const std::vector<GridPlace> places = FindGridPlaces(formats, row, false);
    // With 1 free column before, spans of 2 and 3 and 1 free column after, the last place ends at
    // 6 and the row covers 7.
    return (places.empty() ? free.before : places.back().end) + free.after;
}

}  // namespace qro_write_ctrl
