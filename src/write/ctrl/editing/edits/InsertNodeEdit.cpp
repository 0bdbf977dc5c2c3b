#include "write/ctrl/editing/edits/InsertNodeEdit.h"

#include <utility>

#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

InsertNodeEdit::InsertNodeEdit(WriteDocumentSession& session, int storyId, int start, int length,
                               InsertionPoint before)
    : StoryEdit(session, storyId), start_(start), length_(length), before_(std::move(before)) {}

void InsertNodeEdit::Undo() {
    content_ =
        DetachedSpan::Take(GetSession(), GetStoryId(), start_, length_, &before_.GetAnnotations());
    if (content_)
        before_.Restore(GetSession(), *GetStory());
}

void InsertNodeEdit::Redo() {
    if (content_)
        content_->PutBack();
    content_.reset();
}

}  // namespace qro_write_ctrl
