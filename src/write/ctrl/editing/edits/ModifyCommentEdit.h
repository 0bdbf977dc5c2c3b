#pragma once

#include <memory>

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

// The text of a comment. The new text keeps the id of the story that it replaced.
class ModifyCommentEdit : public StoryEdit {
public:
    ModifyCommentEdit(WriteDocumentSession& session, std::unique_ptr<qro_write::Story> before);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::MODIFY_COMMENT; }
};

}  // namespace qro_write_ctrl
