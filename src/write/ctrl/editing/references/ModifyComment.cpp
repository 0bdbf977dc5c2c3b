/*
 * Replaces the text of a comment through an edit that is carried out at once and then kept for
 * undoing.
 */
#include "write/ctrl/editing/references/ModifyComment.h"

#include "write/ctrl/editing/edits/ModifyCommentEdit.h"
#include "write/ctrl/editing/references/Comments.h"
#include "write/model/annotations/CommentManager.h"

namespace qro_write_ctrl {

bool ModifyComment::Edit(EditScope& scope, int index, const std::u16string& text) {
    scope.GetOptions().moveCaret = false;
    WriteDocumentSession& session = scope.GetSession();
    qro_write::Document& document = *session.GetDocument();
    const qro_write::Comment* comment = document.GetCommentManager().GetCommentFromIndex(index);
    if (!comment)
        return false;
    // The new story is made for the id of the existing comment, as the index serves just to find
    // it.
    auto edit = std::make_unique<ModifyCommentEdit>(
        session, makeCommentStory(document, comment->GetId(), text));
    // Redo makes the change for the first time, too; after that the edit of the scope takes over
    // ownership.
    edit->Redo();
    scope.GetEdit().AddEdit(edit.release());
    return true;
}

}  // namespace qro_write_ctrl
