#include "write/ctrl/editing/edits/ModifyCommentEdit.h"

#include <utility>

#include "write/ctrl/layout/ForgetNodes.h"
#include "write/ctrl/layout/ParagraphNumberingHandler.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

ModifyCommentEdit::ModifyCommentEdit(WriteDocumentSession& session,
                                     std::unique_ptr<qro_write::Story> other)
    : StoryEdit(session, other->GetId()), other_(std::move(other)) {}

void ModifyCommentEdit::Swap() {
    qro_write::Document& document = *GetSession().GetDocument();
    ForgetStory(GetSession(), GetStoryId());
    std::unique_ptr<qro_write::Story> current = document.TakeStory(GetStoryId());
    const int size = static_cast<int>(other_->GetRootNode()->GetSize());
    document.AddStory(other_.release());
    ParagraphNumberingHandler(GetSession()).Register(GetStoryId(), 0, size);
    other_ = std::move(current);
}

}  // namespace qro_write_ctrl
