/*
 * Declares an edit that swaps column grids: the table has one version and other_ the other, so
 * Undo and Redo are the same step and have to alternate.
 */
#pragma once

#include <memory>
#include <utility>

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/ctrl/session/Range.h"
#include "write/model/formats/TableGrid.h"

namespace qro_write_ctrl {

// The columns of a table. Null stands for a table without a grid.
class TableGridEdit : public StoryEdit {
public:
    TableGridEdit(WriteDocumentSession& session, const Range& table,
                  std::unique_ptr<qro_write::TableGrid> before)
        : StoryEdit(session, table.storyId), table_(table), other_(std::move(before)) {}

    void Undo() override { Swap(); }
    void Redo() override { Swap(); }
    int GetId() override { return EditId::TABLE_GRID; }

private:
    void Swap();

    // The table is looked up by this range at each swap, not kept as a pointer.
    const Range table_;
    std::unique_ptr<qro_write::TableGrid> other_;
};

}  // namespace qro_write_ctrl
