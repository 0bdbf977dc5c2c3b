#include "write/ctrl/editing/edits/MoveNodeEdit.h"

#include <utility>

namespace qro_write_ctrl {

MoveNodeEdit::MoveNodeEdit(WriteDocumentSession& session, std::unique_ptr<DetachedSpan> span,
                           int toStoryId, int to)
    : StoryEdit(session, span->GetStoryId()),
      span_(std::move(span)),
      start_(span_->GetStart()),
      length_(span_->GetLength()),
      toStoryId_(toStoryId),
      to_(to) {}

void MoveNodeEdit::Undo() {
    span_->TakeAgain();
    span_->PutBack();
}

void MoveNodeEdit::Redo() {
    auto span = DetachedSpan::Take(GetSession(), GetStoryId(), start_, length_,
                                   &DetachedSpan::NOTHING_KEPT);
    if (!span)
        return;
    if (!span->PutInto(toStoryId_, to_))
        span->PutBack();
    span_ = std::move(span);
}

}  // namespace qro_write_ctrl
