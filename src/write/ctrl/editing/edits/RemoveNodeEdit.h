#pragma once

#include <memory>

#include "write/ctrl/editing/edits/DetachedSpan.h"
#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_write_ctrl {

// Content that was taken out of a story.
class RemoveNodeEdit : public StoryEdit {
public:
    RemoveNodeEdit(WriteDocumentSession& session, std::unique_ptr<DetachedSpan> span);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::REMOVE_NODE; }

private:
    const int start_;
    const int length_;
    std::unique_ptr<DetachedSpan> span_;  // while done
};

}  // namespace qro_write_ctrl
