#pragma once

#include <memory>

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

// The text of a comment. The new text keeps the id of the story that it replaced.
class ModifyCommentEdit : public StoryEdit {
public:
    // Takes the other text. Redo puts it into the document.
    ModifyCommentEdit(WriteDocumentSession& session, std::unique_ptr<qro_write::Story> other);

    void Undo() override { Swap(); }
    void Redo() override { Swap(); }
    int GetId() override { return EditId::MODIFY_COMMENT; }

private:
    void Swap();

    std::unique_ptr<qro_write::Story> other_;
};

}  // namespace qro_write_ctrl
