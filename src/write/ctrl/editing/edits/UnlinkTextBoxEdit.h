#pragma once

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_write_ctrl {

// Takes a shape out of its chain of linked text boxes. Made instead of the change.
class UnlinkTextBoxEdit : public StoryEdit {
public:
    UnlinkTextBoxEdit(WriteDocumentSession& session, int container, int shapeId);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::UNLINK_TEXT_BOX; }
};

}  // namespace qro_write_ctrl
