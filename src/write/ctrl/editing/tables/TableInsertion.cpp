/*
 * Runs the insertion that the command is bound to, then renews the table's look for the shifted
 * places and selects the touched cells.
 */
#include "write/ctrl/editing/tables/TableInsertion.h"

#include "write/ctrl/editing/tables/TableLookUpdate.h"

namespace qro_write_ctrl {

bool TableInsertion::Edit(EditScope& scope) {
    TableStructureModifier table(scope);
    if (!table.IsValid() || !(table.*insert_)())
        return false;
    ApplyNewTblLook(scope.GetSession(), *table.GetTable(), false, &scope.GetEdit());
    selectCells(scope, table.GetTouchedCells());
    return true;
}

}  // namespace qro_write_ctrl
