#include "write/ctrl/editing/edits/ModifyCommentEdit.h"

#include <utility>

#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

ModifyCommentEdit::ModifyCommentEdit(WriteDocumentSession& session,
                                     std::unique_ptr<qro_write::Story> other)
    : StoryEdit(session, other->GetId()), other_(std::move(other)) {}

void ModifyCommentEdit::Swap() {
    qro_write::Document& document = *GetSession().GetDocument();
    std::unique_ptr<qro_write::Story> current = document.TakeStory(GetStoryId());
    document.AddStory(other_.release());
    other_ = std::move(current);
}

}  // namespace qro_write_ctrl
