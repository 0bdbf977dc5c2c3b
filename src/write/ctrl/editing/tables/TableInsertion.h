/*
 * Serves the four insert commands with one `Edit`: they differ just in the member function of the
 * table modifier that they hand to the base class, which keeps it and calls it on a fresh
 * modifier.
 */
#pragma once

#include "write/ctrl/editing/EditAction.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/editing/tables/TableStructureModifier.h"

namespace qro_write_ctrl {

// Makes rows or columns next to the selected cells, as many as are selected, and selects them.
class TableInsertion : public EditAction<> {
public:
    using Change = bool (TableStructureModifier::*)();

    TableInsertion(unsigned int id, Change insert) : EditAction(id), insert_(insert) {}

    bool CanEdit(const WriteDocumentSession& session) override { return isTableSelected(session); }
    bool Edit(EditScope& scope) override;

private:
    const Change insert_;
};

// With the pointer as a template argument, each alias below is a type of its own that can be built
// from an id alone.
template <TableInsertion::Change INSERT>
class TableInsertionOf : public TableInsertion {
public:
    explicit TableInsertionOf(unsigned int id) : TableInsertion(id, INSERT) {}
};

using InsertRowAbove = TableInsertionOf<&TableStructureModifier::InsertRowAbove>;
using InsertRowBelow = TableInsertionOf<&TableStructureModifier::InsertRowBelow>;
using InsertColumnLeft = TableInsertionOf<&TableStructureModifier::InsertColumnLeft>;
using InsertColumnRight = TableInsertionOf<&TableStructureModifier::InsertColumnRight>;

}  // namespace qro_write_ctrl
