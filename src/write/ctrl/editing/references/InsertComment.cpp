/*
 * Attaches a comment to the selected body text, or to what is found around the caret. The
 * comment's mark goes into the text first; only when that has worked are the commented range, the
 * comment's own story and the entry in the comment manager made. The comment's id ties these
 * together, since it is also the id of its story.
 */
#include "write/ctrl/editing/references/InsertComment.h"

#include "common/DateUtil.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/references/Comments.h"
#include "write/ctrl/layout/ParagraphNumberingHandler.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/nodes/CommentRefNode.h"
#include "write/model/nodes/NodeUtils.h"

namespace qro_write_ctrl {

namespace {

// Where the mark of a comment on a range goes: behind its text, and before the mark that ends its
// paragraph.
int findMarkPosition(const qro_write::Story& body, const Range& commented) {
    // The high end lies behind the last selected node. A selection from 5 to 12 whose node at 11
    // is a paragraph break gives 11, so that the mark stays in the same paragraph.
    int position = commented.GetHigh();
    if (CheckEOR(*body.GetRootNode(), position))
        --position;
    // The node before a bare caret may be the break of the previous paragraph. Stepping back over
    // it would put the mark into that paragraph.
    if (commented.IsEmpty())
        return position;
    const qro_text::Node* last = GetNode(body, qro_text::NODE_NONE, position - 1, true);
    const int type = last ? last->GetNodeType() : qro_text::NODE_NONE;
    return position -
           (type == qro_text::NODE_PARAGRAPH_BREAK || type == qro_text::NODE_SECTION_BREAK);
}

}  // namespace

bool InsertComment::CanEdit(const WriteDocumentSession& session, const std::u16string& /*author*/,
                            const std::u16string& /*initials*/, const std::u16string& /*text*/) {
    const WriteSelection::Type type = session.GetSelection().GetType();
    return type == WriteSelection::TEXT || type == WriteSelection::SHAPES;
}

bool InsertComment::Edit(EditScope& scope, const std::u16string& author,
                         const std::u16string& initials, const std::u16string& text) {
    WriteDocumentSession& session = scope.GetSession();
    qro_write::Document& document = *session.GetDocument();
    const qro_write::Story& body = *document.GetMainStory();
    Range commented = *session.GetSelection().GetFocusRange();
    // The selection may be in another story, such as a header, where no comment is made.
    if (document.GetStory(commented.storyId) != &body)
        return false;
    // When nothing is found at the caret the range stays empty, and the comment then has a mark
    // but no commented text.
    if (commented.IsEmpty())
        commented = findCommentedText(document, commented).value_or(commented);

    const int position = findMarkPosition(body, commented);
    // The node at the mark's place lends its run and paragraph formats to the mark.
    const qro_text::Node* leaf = GetNode(body, qro_text::NODE_NONE, position, true);
    if (!leaf)
        return false;
    // The id comes from the document's counter of stories, because the comment's text becomes a
    // story under the same number.
    auto comment = std::make_unique<qro_write::Comment>(document.IncreaseLastStoryId());
    comment->SetAuthor(author);
    comment->SetInitials(initials);
    comment->SetDate(qro_common::getCurrentTime());
    std::unique_ptr<qro_text::ParagraphNode> mark(qro_text::NodeUtils::CreateParagraphNode(
        false, leaf->GetFormatIndex(), leaf->GetParent()->GetFormatIndex()));
    // The comment keeps a pointer to its node and the node one to the comment, which is still
    // owned here until the manager takes it.
    comment->SetReferenceNode(qro_write::NodeUtils::AppendCommentRefNode(
        *mark, nullptr, leaf->GetFormatIndex(), comment.get()));
    if (!insertContentsTo(session, -1, position, std::move(mark), &scope.GetEdit()))
        return false;

    // The mark went in at `position`, so the text before it hasn't moved and the old low end still
    // holds. With nothing before the mark no range is set.
    if (commented.GetLow() < position)
        qro_text::NodeUtils::MakeNodeRange(*body.GetRootNode(), commented.GetLow(), position,
                                           comment->GetRange());
    // The document gets the story from here on. It has to be there before its paragraphs are
    // registered for numbering, over its whole length from 0.
    qro_write::Story& story = *makeCommentStory(document, comment->GetId(), text).release();
    document.AddStory(&story);
    ParagraphNumberingHandler(session).Register(comment->GetId(), 0,
                                                static_cast<int>(story.GetRootNode()->GetSize()));
    document.GetCommentManager().AddComment(comment.release());
    document.GetCommentManager().UpdateComments();
    // Without the mark, so that the comment stays when the text is typed over.
    if (!commented.IsEmpty())
        session.GetSelection().SetFocusEdges(commented.GetLow(), position);
    return true;
}

}  // namespace qro_write_ctrl
