#pragma once

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_write_ctrl {

// A field that joined the fields of its story; its marks are text of their own.
class InsertFieldEdit : public StoryEdit {
public:
    InsertFieldEdit(WriteDocumentSession& session, int storyId, int begin);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::INSERT_FIELD; }
};

}  // namespace qro_write_ctrl
