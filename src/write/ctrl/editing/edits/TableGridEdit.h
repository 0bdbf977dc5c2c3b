#pragma once

#include <memory>

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/ctrl/session/Range.h"
#include "write/model/formats/TableGrid.h"

namespace qro_write_ctrl {

// The columns of a table. Null stands for a table without a grid.
class TableGridEdit : public StoryEdit {
public:
    TableGridEdit(WriteDocumentSession& session, const Range& table,
                  std::unique_ptr<qro_write::TableGrid> before);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::TABLE_GRID; }
};

}  // namespace qro_write_ctrl
