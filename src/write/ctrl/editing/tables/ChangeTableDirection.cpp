/*
 * Turns the columns of the selected table by changing the direction flag in a copy of its format.
 * A table already laid out in the wanted direction is left alone. The table look is worked out
 * again only after the format has really changed.
 */
#include "write/ctrl/editing/tables/ChangeTableDirection.h"

#include "write/ctrl/editing/tables/FormatChange.h"
#include "write/ctrl/editing/tables/TableLookUpdate.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

bool ChangeTableDirection::CanEdit(const WriteDocumentSession& session, bool) {
    return isTableSelected(session);
}

bool ChangeTableDirection::Edit(EditScope& scope, bool rightToLeft) {
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Document& document = *session.GetDocument();
    qro_write::TableNode& table = *GetTableNode(session.GetSelection(), document);
    const TableLayout* layout = session.GetDocumentView()->GetTableLayouts().Find(&table);
    // What is shown decides here, not the flags of the format. A table without a layout goes on to
    // the change.
    if (layout && layout->GetRightToLeft() == rightToLeft)
        return false;
    changeFormat(scope, table, document.GetFormatManager().GetTableFormats(),
                 [rightToLeft](qro_write::TableFormat& format) {
                     // The flag that the file gave stays the one that counts.
                     if (format.HasPhysicalBidi() && !format.HasLogicalBidi())
                         format.SetPhysicalBidi(rightToLeft);
                     else
                         format.SetLogicalBidi(rightToLeft);
                 });
    // changeFormat records nothing when the copy equals the old format, so there is no look to
    // renew.
    if (scope.GetEdit().GetEditCount() == 0)
        return false;
    ApplyNewTblLook(session, table, false, &scope.GetEdit());
    return true;
}

}  // namespace qro_write_ctrl
