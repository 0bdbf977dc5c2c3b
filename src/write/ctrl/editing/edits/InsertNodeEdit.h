#pragma once

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_write_ctrl {

// Content that was inserted into a story.
class InsertNodeEdit : public StoryEdit {
public:
    InsertNodeEdit(WriteDocumentSession& session, int storyId, int start, int length);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::INSERT_NODE; }
};

}  // namespace qro_write_ctrl
