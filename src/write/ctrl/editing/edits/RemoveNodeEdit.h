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

    // Also stands for text that was deleted next, right before or behind it. False when there is
    // more to either of them than text.
    bool TakeOver(RemoveNodeEdit& next);
    // While done; null otherwise.
    const DetachedSpan* GetSpan() const { return span_.get(); }

private:
    int start_;
    int length_;
    std::unique_ptr<DetachedSpan> span_;  // while done
};

}  // namespace qro_write_ctrl
