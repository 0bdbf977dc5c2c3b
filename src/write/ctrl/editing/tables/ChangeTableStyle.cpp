/*
 * Gives the selected table another style through a changed copy of its format. The style is looked
 * up by name first; then its index is set and the table's own borders and shading go. The look is
 * renewed only if that made a difference.
 */
#include "write/ctrl/editing/tables/ChangeTableStyle.h"

#include "write/ctrl/editing/tables/FormatChange.h"
#include "write/ctrl/editing/tables/TableLookUpdate.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

bool ChangeTableStyle::CanEdit(const WriteDocumentSession& session, const std::u16string&) {
    return isTableSelected(session);
}

bool ChangeTableStyle::Edit(EditScope& scope, const std::u16string& name) {
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Document& document = *session.GetDocument();
    qro_write::TableNode& table = *GetTableNode(session.GetSelection(), document);
    const int style = document.GetStyleManager().FindStyleByName(name, true);
    changeFormat(scope, table, document.GetFormatManager().GetTableFormats(),
                 [style](qro_write::TableFormat& format) {
                     // Borders and shading of the table itself would hide those of the new style,
                     // so all three change together in one format.
                     format.SetStyleIndex(style);
                     format.ClearBorderIndex();
                     format.ClearShadeIndex();
                 });
    if (scope.GetEdit().GetEditCount() == 0)
        return false;
    ApplyNewTblLook(session, table, true, &scope.GetEdit());
    return true;
}

}  // namespace qro_write_ctrl
