#include "write/ctrl/editing/tables/ChangeTableCellOptions.h"

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/tables/FormatChange.h"
#include "write/ctrl/editing/tables/MarginsChange.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/queries/CellFormatStatus.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

namespace {

void changeCell(qro_write::CellFormat& format, const CellFormatStatus& status) {
    constexpr int UNCHANGED = -1;
    if (status.cellMarginEnabled)
        format.SetMargins(changeMargins(format.GetMargins(), status));
    else
        format.ClearMargins();
    if (status.noWrap != UNCHANGED)
        format.SetNoWrap(status.noWrap == 1);
    if (status.tcFitText != UNCHANGED)
        format.SetFitText(status.tcFitText == 1);
}

}  // namespace

bool ChangeTableCellOptions::CanEdit(const WriteDocumentSession& session, bool whole,
                                     const TableFormatStatus* table, const CellFormatStatus* cell) {
    return (whole ? table != nullptr : cell != nullptr) && isTableSelected(session);
}

bool ChangeTableCellOptions::Edit(EditScope& scope, bool whole, const TableFormatStatus* table,
                                  const CellFormatStatus* cell) {
    scope.GetOptions().moveCaret = false;
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Document& document = *session.GetDocument();
    const auto& formats = document.GetFormatManager();
    if (whole) {
        changeFormat(scope, *GetTableNode(session.GetSelection(), document),
                     formats.GetTableFormats(),
                     [table](qro_write::TableFormat& format) { changeCellSpace(format, *table); });
        return true;
    }
    if (!isInOneCell(session))
        return false;
    for (qro_write::CellNode* node : readSelectedTable(session).GetSelectedCells())
        changeFormat(scope, *node, formats.GetCellFormats(),
                     [cell](qro_write::CellFormat& format) { changeCell(format, *cell); });
    return true;
}

}  // namespace qro_write_ctrl
