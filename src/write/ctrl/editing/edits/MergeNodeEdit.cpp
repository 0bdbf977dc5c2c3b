#include "write/ctrl/editing/edits/MergeNodeEdit.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/numbering/ParagraphNumberingHandler.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/NoteManager.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::NodeUtils;

namespace {

int getStoryId(WriteDocumentSession& session, const CompositeNode& node) {
    const qro_write::Story* story = session.GetDocument()->GetStory(*NodeUtils::GetRootNode(node));
    return story ? story->GetId() : -1;
}

// Moves the last children, which keep their order.
void moveChildren(CompositeNode& from, int count, CompositeNode& to) {
    const int first = from.GetChildCount() - count;
    for (int moved = 0; moved < count; ++moved) {
        qro_text::Node* child = from.GetChildNode(first);
        from.UpdateSizeAndStartOfRightSideChildren(-static_cast<int>(child->GetSize()), first + 1);
        from.GetChildren().Remove(first);
        to.AppendChildNode(child);
    }
}

void forget(ParagraphNumberingHandler& numbering, int storyId, const CompositeNode& node) {
    const int start = NodeUtils::GetAbsStart(node);
    numbering.Deregister(storyId, start, start + static_cast<int>(node.GetSize()) - 1);
}

}  // namespace

MergeNodeEdit::MergeNodeEdit(WriteDocumentSession& session, CompositeNode& source,
                             CompositeNode& target)
    : StoryEdit(session, getStoryId(session, source)),
      sourceParent_(*source.GetParent()),
      sourceIndex_(source.GetParent()->GetIndexOfChild(&source)),
      target_(target) {
    Merge(source, target);
}

void MergeNodeEdit::Merge(CompositeNode& source, CompositeNode& target) {
    ParagraphNumberingHandler numbering(GetSession());
    forget(numbering, GetStoryId(), source);
    movedCount_ = source.GetChildCount();
    moveChildren(source, movedCount_, target);
    CompositeNode& parent = *source.GetParent();
    parent.GetChildren().Remove(sourceIndex_);
    source.SetParent(nullptr);
    emptied_.reset(&source);
    mergedTarget_ = NodePath(target);
    OnMoved(parent, target);
}

void MergeNodeEdit::Redo() {
    const qro_write::Story* story = GetStory();
    if (!story || emptied_)
        return;
    CompositeNode& root = *story->GetRootNode();
    Merge(static_cast<CompositeNode&>(*sourceParent_.Follow(root).GetChildNode(sourceIndex_)),
          target_.Follow(root));
}

void MergeNodeEdit::Undo() {
    const qro_write::Story* story = GetStory();
    if (!story || !emptied_)
        return;
    CompositeNode& root = *story->GetRootNode();
    CompositeNode& target = mergedTarget_.Follow(root);
    CompositeNode& parent = sourceParent_.Follow(root);
    ParagraphNumberingHandler numbering(GetSession());
    forget(numbering, GetStoryId(), target);
    moveChildren(target, movedCount_, *emptied_);
    parent.InsertChildNode(emptied_.release(), sourceIndex_);
    OnMoved(parent, target);
}

// What is kept in the order of the text has moved with it.
void MergeNodeEdit::OnMoved(const CompositeNode& first, const CompositeNode& second) {
    const int start = std::min(NodeUtils::GetAbsStart(first), NodeUtils::GetAbsStart(second));
    const int end = std::max(NodeUtils::GetAbsStart(first) + static_cast<int>(first.GetSize()),
                             NodeUtils::GetAbsStart(second) + static_cast<int>(second.GetSize()));
    qro_write::Story& story = *GetStory();
    qro_write::Document& document = *GetSession().GetDocument();
    story.UpdateShapeNodeList();
    story.GetFieldManager().UpdateFields();
    document.GetNoteManager().UpdateNotes();
    if (story.GetBookmarkManager())
        story.GetBookmarkManager()->UpdateBookmarks();
    document.GetCommentManager().UpdateComments();
    ParagraphNumberingHandler(GetSession()).Register(GetStoryId(), start, end);
    GetSession().GetLayoutChanges().Add(GetStoryId(), start, end);
}

}  // namespace qro_write_ctrl
