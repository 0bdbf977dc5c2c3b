/*
 * Runs the chosen modifier method, then updates the look of the table if one remains and puts the
 * caret where the modifier says.
 */
#include "write/ctrl/editing/tables/TableDeletion.h"

#include "write/ctrl/editing/tables/TableLookUpdate.h"

namespace qro_write_ctrl {

bool TableDeletion::Edit(EditScope& scope) {
    TableStructureModifier table(scope);
    if (!table.IsValid() || !(table.*remove_)())
        return false;
    if (table.GetTable())
        ApplyNewTblLook(scope.GetSession(), *table.GetTable(), false, &scope.GetEdit());
    selectCaret(scope, table.GetCaret());
    return true;
}

}  // namespace qro_write_ctrl
