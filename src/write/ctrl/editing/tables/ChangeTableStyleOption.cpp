/*
 * Flips one flag in the look of the selected table. The option is matched against the values in
 * TABLE_LOOK_OPTIONS, and the changed look goes back into the format through changeFormat. Then
 * the look is applied to the table.
 */
#include "write/ctrl/editing/tables/ChangeTableStyleOption.h"

#include "write/ctrl/editing/tables/FormatChange.h"
#include "write/ctrl/editing/tables/TableLookOptions.h"
#include "write/ctrl/editing/tables/TableLookUpdate.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_write::TableLook;

bool ChangeTableStyleOption::CanEdit(const WriteDocumentSession& session, int) {
    return isTableSelected(session);
}

bool ChangeTableStyleOption::Edit(EditScope& scope, int option) {
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Document& document = *session.GetDocument();
    qro_write::TableNode& table = *GetTableNode(session.GetSelection(), document);
    changeFormat(scope, table, document.GetFormatManager().GetTableFormats(),
                 [option](qro_write::TableFormat& format) {
                     TableLook look = format.GetLook();
                     // A flag is flipped, not set, so the same option given twice brings the old
                     // look back. An option that is not in the list leaves the flags as they were.
                     for (const auto& [value, flag] : TABLE_LOOK_OPTIONS) {
                         if (value == option)
                             look.SetFlag(flag, !look.HasFlag(flag));
                     }
                     format.SetLook(look);
                 });
    ApplyNewTblLook(session, table, false, &scope.GetEdit());
    return true;
}

}  // namespace qro_write_ctrl
