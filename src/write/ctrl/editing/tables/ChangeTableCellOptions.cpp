/*
 * Applies what a dialog gives back about cell options, either to the whole table or to the
 * selected cells. For the table, the given status and the one shown now are both passed on to
 * change the cell space. For cells, values equal to those shown are first marked as unchanged, and
 * the rest is written into the format of each selected cell.
 */
#include "write/ctrl/editing/tables/ChangeTableCellOptions.h"

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/tables/FormatChange.h"
#include "write/ctrl/editing/tables/MarginsChange.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/queries/TableStatus.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

namespace {

// Leaves out what the dialog gives back as it showed it.
void keepChanges(CellFormatStatus& given, const CellFormatStatus& shown) {
    // Margins are compared only if both sides have them; when they were just switched on, all the
    // given ones count.
    if (given.cellMarginEnabled && shown.cellMarginEnabled)
        keepNewMargins(given, shown);
    // Marked rather than written back, so that a cell keeps its own value when the user didn't
    // touch the option.
    if (given.noWrap == shown.noWrap)
        given.noWrap = UNCHANGED_VALUE;
    if (given.tcFitText == shown.tcFitText)
        given.tcFitText = UNCHANGED_VALUE;
}

void changeCell(qro_write::CellFormat& format, const CellFormatStatus& status) {
    if (status.cellMarginEnabled)
        changeMargins(format, status);
    else if (format.GetMargins().GetMask() != 0)
        format.ClearMargins();
    if (status.noWrap != UNCHANGED_VALUE)
        format.SetNoWrap(status.noWrap == 1);
    if (status.tcFitText != UNCHANGED_VALUE)
        format.SetFitText(status.tcFitText == 1);
}

}  // namespace

bool ChangeTableCellOptions::CanEdit(const WriteDocumentSession& session, bool whole,
                                     const TableFormatStatus* table, const CellFormatStatus* cell) {
    // Edit reads the status that belongs to `whole` without testing it, so that one must be given;
    // the other may be null.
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
        // Read before the format changes, as it is what the given values are compared with.
        const TableFormatStatus shown = getTableFormatStatus(session).value_or(TableFormatStatus());
        changeFormat(
            scope, *GetTableNode(session.GetSelection(), document), formats.GetTableFormats(),
            [&](qro_write::TableFormat& format) { changeCellSpace(format, *table, shown); });
        return true;
    }
    if (!isInOneCell(session))
        return false;
    // A copy, since the caller's status is const and unchanged values are marked in it.
    CellFormatStatus changes = *cell;
    if (const std::optional<CellFormatStatus> shown = getCellFormatStatus(session))
        keepChanges(changes, *shown);
    for (qro_write::CellNode* node : readSelectedTable(session).GetSelectedCells())
        changeFormat(scope, *node, formats.GetCellFormats(),
                     [&](qro_write::CellFormat& format) { changeCell(format, changes); });
    return true;
}

}  // namespace qro_write_ctrl
