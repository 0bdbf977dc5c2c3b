/*
 * Sets or clears the shading of the selected cells. The colour is registered once as a shade, and
 * its index is then written into the format of each cell.
 */
#include "write/ctrl/editing/tables/ChangeCellShadeColor.h"

#include "write/ctrl/editing/tables/FormatChange.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Shade.h"
#include "write/model/nodes/CellNode.h"

namespace qro_write_ctrl {

bool ChangeCellShadeColor::CanEdit(const WriteDocumentSession& session, int) {
    return isTableSelected(session);
}

bool ChangeCellShadeColor::Edit(EditScope& scope, int color) {
    const auto& formats = scope.GetSession().GetDocument()->GetFormatManager();
    qro_write::Shade shade;
    shade.SetPatternColor(qro_common::ColorValue::ARgb::FromArgb32(static_cast<uint32_t>(color)));
    // Pattern and fill get the same colour.
    shade.SetFill(shade.GetPatternColor());
    // Only 0 gives -1, which stands for no shade; a colour such as 0x00FF0000, with an alpha of 0,
    // is still registered.
    const int index = color == 0 ? -1 : formats.GetShades().Register(shade);
    for (qro_write::CellNode* cell : readSelectedTable(scope.GetSession()).GetSelectedCells())
        changeFormat(scope, *cell, formats.GetCellFormats(),
                     [index](qro_write::CellFormat& format) { format.SetShadeIndex(index); });
    return true;
}

}  // namespace qro_write_ctrl
