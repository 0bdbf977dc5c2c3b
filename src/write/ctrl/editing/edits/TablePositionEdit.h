#pragma once

#include <memory>

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/ctrl/session/Range.h"
#include "write/model/formats/TablePosition.h"

namespace qro_write_ctrl {

// The place of a floating table. Null stands for a table in the text.
class TablePositionEdit : public StoryEdit {
public:
    TablePositionEdit(WriteDocumentSession& session, const Range& table,
                      std::unique_ptr<qro_write::TablePosition> before);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::TABLE_POSITION; }
};

}  // namespace qro_write_ctrl
