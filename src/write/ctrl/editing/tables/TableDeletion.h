/*
 * Turns methods of TableStructureModifier into deletion actions: the template fixes the method at
 * compile time, and the shared Edit calls it.
 */
#pragma once

#include "write/ctrl/editing/EditAction.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/editing/tables/TableStructureModifier.h"

namespace qro_write_ctrl {

// Deletes the rows or columns of the selected cells, or their table. The caret stays there.
class TableDeletion : public EditAction<> {
public:
    using Change = bool (TableStructureModifier::*)();

    TableDeletion(unsigned int id, Change remove) : EditAction(id), remove_(remove) {}

    // Without a selected table there is nothing for the modifier to work on.
    bool CanEdit(const WriteDocumentSession& session) override { return isTableSelected(session); }
    bool Edit(EditScope& scope) override;

private:
    // A method pointer without an object; Edit supplies a fresh modifier for each run.
    const Change remove_;
};

// Gives each deletion a type of its own that is constructed from an id alone.
template <TableDeletion::Change REMOVE>
class TableDeletionOf : public TableDeletion {
public:
    explicit TableDeletionOf(unsigned int id) : TableDeletion(id, REMOVE) {}
};

using DeleteRow = TableDeletionOf<&TableStructureModifier::DeleteRow>;
using DeleteColumn = TableDeletionOf<&TableStructureModifier::DeleteColumns>;
using DeleteTable = TableDeletionOf<&TableStructureModifier::DeleteTable>;

}  // namespace qro_write_ctrl
