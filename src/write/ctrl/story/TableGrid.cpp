#include "write/ctrl/story/TableGrid.h"

#include <algorithm>

#include "write/ctrl/layout/table/GridPlaces.h"
#include "write/model/Document.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"

namespace qro_write_ctrl {

using qro_write::CellFormat;
using qro_write::CellNode;

int GetVmerge(const qro_text::Node& cell, const qro_common::Storage<CellFormat>& formats) {
    return cell.GetNodeType() == qro_text::NODE_CELL && cell.GetFormatIndex() >= 0
               ? formats.Get(cell.GetFormatIndex())->GetVMerge()
               : CellFormat::MERGE_NONE;
}

CellNode* GetRestartCellNode(CellNode& cell, const qro_write::Document& document) {
    const qro_write::FormatManager& formats = document.GetFormatManager();
    if (GetVmerge(cell, formats.GetCellFormats()) != CellFormat::MERGE_CONTINUE)
        return &cell;
    const auto getPlaces = [&formats](const qro_text::Node& row) {
        return FindGridPlaces(formats, static_cast<const qro_write::RowNode&>(row), false);
    };
    const qro_text::CompositeNode& row = *cell.GetParent();
    int column = 0;
    for (const GridPlace& place : getPlaces(row)) {
        if (place.cell == &cell)
            column = place.start;
    }

    const qro_text::CompositeNode& table = *row.GetParent();
    for (int index = table.GetIndexOfChild(&row) - 1; index >= 0; --index) {
        const std::vector<GridPlace> above = getPlaces(*table.GetChildNode(index));
        const auto found =
            std::find_if(above.begin(), above.end(),
                         [column](const GridPlace& place) { return place.end > column; });
        if (found == above.end())
            return nullptr;
        if (found->vMerge != CellFormat::MERGE_CONTINUE)
            return found->cell;
    }
    return nullptr;
}

}  // namespace qro_write_ctrl
