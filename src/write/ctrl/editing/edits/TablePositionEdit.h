#pragma once

#include <memory>
#include <utility>

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/ctrl/session/Range.h"
#include "write/model/formats/TablePosition.h"

namespace qro_write_ctrl {

// The place of a floating table. Null stands for a table in the text.
class TablePositionEdit : public StoryEdit {
public:
    TablePositionEdit(WriteDocumentSession& session, const Range& table,
                      std::unique_ptr<qro_write::TablePosition> before)
        : StoryEdit(session, table.storyId), table_(table), other_(std::move(before)) {}

    void Undo() override { Swap(); }
    void Redo() override { Swap(); }
    int GetId() override { return EditId::TABLE_POSITION; }

private:
    void Swap();

    const Range table_;
    std::unique_ptr<qro_write::TablePosition> other_;
};

}  // namespace qro_write_ctrl
