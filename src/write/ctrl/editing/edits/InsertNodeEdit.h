#pragma once

#include <memory>

#include "write/ctrl/editing/edits/DetachedSpan.h"
#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/InsertionPoint.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_write_ctrl {

// Content that was inserted into a story.
class InsertNodeEdit : public StoryEdit {
public:
    // `before` is what undoing comes back to; without it, what the text leaves.
    InsertNodeEdit(WriteDocumentSession& session, int storyId, int start, int length,
                   InsertionPoint before = {});

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::INSERT_NODE; }

    int GetStart() const { return start_; }
    int GetLength() const { return length_; }
    // Text that was typed into it, or deleted from it, belongs to it from now on.
    void SetLength(int length) { length_ = length; }

private:
    const int start_;
    int length_;
    const InsertionPoint before_;
    std::unique_ptr<DetachedSpan> content_;  // while undone
};

}  // namespace qro_write_ctrl
