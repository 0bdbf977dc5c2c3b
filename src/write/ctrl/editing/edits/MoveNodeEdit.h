#pragma once

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/ctrl/session/Range.h"

namespace qro_write_ctrl {

// Content that went from one place to another. The target counts without the moved span.
class MoveNodeEdit : public StoryEdit {
public:
    MoveNodeEdit(WriteDocumentSession& session, const Range& from, int toStoryId, int to);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::MOVE_NODE; }
};

}  // namespace qro_write_ctrl
