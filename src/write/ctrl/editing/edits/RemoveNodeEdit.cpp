/*
 * Takes a span out of a story and puts it back: span_ holds the content while the removal is done,
 * and start_ and length_ outlive it so that Redo can take it again.
 */
#include "write/ctrl/editing/edits/RemoveNodeEdit.h"

#include <utility>

namespace qro_write_ctrl {

RemoveNodeEdit::RemoveNodeEdit(WriteDocumentSession& session, std::unique_ptr<DetachedSpan> span)
    : StoryEdit(session, span->GetStoryId()),
      start_(span->GetStart()),
      length_(span->GetLength()),
      span_(std::move(span)) {}

bool RemoveNodeEdit::TakeOver(RemoveNodeEdit& next) {
    if (!span_ || !next.span_ || !span_->TakeOver(*next.span_))
        return false;
    // Text deleted right before this span moves its start, so both numbers are read anew.
    start_ = span_->GetStart();
    length_ = span_->GetLength();
    return true;
}

void RemoveNodeEdit::Undo() {
    if (span_)
        span_->PutBack();
    span_.reset();
}

void RemoveNodeEdit::Redo() {
    span_ = DetachedSpan::Take(GetSession(), GetStoryId(), start_, length_);
}

}  // namespace qro_write_ctrl
