/*
 * Joins the selected cells through TableStructureModifier, then selects the cells that it touched.
 * A failed merge leaves the selection alone.
 */
#include "write/ctrl/editing/tables/MergeCells.h"

#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/editing/tables/TableStructureModifier.h"

namespace qro_write_ctrl {

bool MergeCells::CanEdit(const WriteDocumentSession& session) {
    const int type = session.GetSelection().GetType();
    // A caret in a table is not enough: whole cells or the table must be selected.
    return (type == WriteSelection::TABLE || type == WriteSelection::CELLS) &&
           isTableSelected(session);
}

bool MergeCells::Edit(EditScope& scope) {
    TableStructureModifier table(scope);
    if (!table.IsValid() || !table.MergeBox())
        return false;
    selectCells(scope, table.GetTouchedCells());
    scope.GetOptions().toDotOrMark = true;
    return true;
}

}  // namespace qro_write_ctrl
