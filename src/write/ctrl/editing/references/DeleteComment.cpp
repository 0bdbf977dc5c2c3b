/*
 * Deletes a comment by removing its mark from the text, and then corrects the selection for the
 * position that is gone. The comment comes from an index or, with -1, from the selection in the
 * body. The mark leads to the story in which it stands, and that story's id and the mark's
 * position are what RemoveNodes works on.
 */
#include "write/ctrl/editing/references/DeleteComment.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/model/Story.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/nodes/CommentRefNode.h"

namespace qro_write_ctrl {

namespace {

// A mark may also stand in a text box or a note.
const qro_write::Story* findStoryOfMark(const qro_write::Document& document,
                                        const qro_write::Comment& comment) {
    // A comment without a mark has no story, and Edit then answers false.
    const qro_text::Node* mark = comment.GetReferenceNode();
    return mark ? document.GetStory(*qro_text::NodeUtils::GetRootNode(*mark)) : nullptr;
}

// The first comment on what is selected.
const qro_write::Comment* findSelectedComment(const WriteDocumentSession& session,
                                              qro_write::Document& document) {
    const qro_write::Story& body = *document.GetMainStory();
    const Range& focus = *session.GetSelection().GetFocusRange();
    // The search by selection works only in the body; comments marked elsewhere need an index.
    if (document.GetStory(focus.storyId) != &body)
        return nullptr;
    qro_text::NodeRange range;
    qro_text::NodeUtils::MakeNodeRange(*body.GetRootNode(), focus.GetLow(), focus.GetHigh(), range);
    const qro_write::CommentManager& manager = document.GetCommentManager();
    if (const auto comments = manager.Intersects(range))
        return comments->front();
    const auto isBefore = [&focus](const qro_write::Comment* comment) {
        // The mark takes one position, so a caret at 8 stands right behind a mark at 7.
        return comment->GetPos() == focus.GetLow() - 1;
    };
    const auto& all = manager.GetComments();
    const auto before = std::ranges::find_if(all, isBefore);
    // Applies to a caret only, not to selected text that happens to begin behind a mark.
    return focus.IsEmpty() && before != all.end() ? *before : nullptr;
}

}  // namespace

bool DeleteComment::Edit(EditScope& scope, int index) {
    // The selection is set below, so the scope shouldn't move the caret itself.
    scope.GetOptions().moveCaret = false;
    WriteDocumentSession& session = scope.GetSession();
    qro_write::Document& document = *session.GetDocument();
    const qro_write::Comment* comment =
        index == -1 ? findSelectedComment(session, document)
                    : document.GetCommentManager().GetCommentFromIndex(index);
    const qro_write::Story* story = comment ? findStoryOfMark(document, *comment) : nullptr;
    if (!story)
        return false;
    // Both are read before the mark is removed, and the comment isn't touched after that.
    const int position = comment->GetPos();
    const int textId = comment->GetId();
    if (!RemoveNodes(session, story->GetId(), position, 1, &scope.GetEdit()))
        return false;
    WriteSelection& selection = session.GetSelection();
    // A focus within the text of the comment goes to where the mark was. In the story of the mark,
    // edges behind it move back by one: with a mark at 10, a selection from 8 to 15 becomes 8 to
    // 14, while an edge at 10 stays.
    const Range focus = *selection.GetFocusRange();
    // What is selected behind the mark has moved with its text.
    if (focus.storyId == textId)
        selection.SetCaret(story->GetId(), position);
    else if (document.GetStory(focus.storyId) == story)
        selection.SetFocusEdges(focus.start - (focus.start > position),
                                focus.end - (focus.end > position));
    return true;
}

}  // namespace qro_write_ctrl
