#pragma once

#include <memory>

#include "write/ctrl/editing/edits/DetachedSpan.h"
#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_write_ctrl {

// Content that went from one place to another. MoveNodes makes it.
class MoveNodeEdit : public StoryEdit {
public:
    // The span has been put into the target, which counts without it.
    MoveNodeEdit(WriteDocumentSession& session, std::unique_ptr<DetachedSpan> span, int toStoryId,
                 int to);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::MOVE_NODE; }

private:
    std::unique_ptr<DetachedSpan> span_;  // knows the way back; null when a step has failed
    const int start_;
    const int length_;
    const int toStoryId_;
    const int to_;
};

}  // namespace qro_write_ctrl
