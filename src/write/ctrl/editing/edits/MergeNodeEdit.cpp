#include "write/ctrl/editing/edits/MergeNodeEdit.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/edits/ShapeAnchoring.h"
#include "write/ctrl/numbering/ParagraphNumberingHandler.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"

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

int getEnd(const CompositeNode& node) {
    return NodeUtils::GetAbsStart(node) + static_cast<int>(node.GetSize());
}

int getLastChildrenStart(const CompositeNode& node, int count) {
    return NodeUtils::GetAbsStart(*node.GetChildNode(node.GetChildCount() - count));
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
    const int start = NodeUtils::GetAbsStart(source);
    const int end = getEnd(source);
    numbering.Deregister(GetStoryId(), start, end - 1);
    const int joint = getEnd(target);
    const bool isBehind = start >= joint;
    const qro_write::Document& document = *GetSession().GetDocument();
    places_ = AnnotationPlaces(document, *GetStory(), std::min(start, joint), std::max(end, joint));
    movedCount_ = source.GetChildCount();
    moveChildren(source, movedCount_, target);
    CompositeNode& parent = *source.GetParent();
    parent.GetChildren().Remove(sourceIndex_);
    source.SetParent(nullptr);
    emptied_.reset(&source);
    mergedTarget_ = NodePath(target);
    places_.Exchange(document, *GetStory(), std::min(start, joint), isBehind ? start : end,
                     std::max(end, joint));
    OnMoved(parent, target);
    numbering.Register(GetStoryId(), getLastChildrenStart(target, movedCount_), getEnd(target) - 1);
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
    numbering.Deregister(GetStoryId(), getLastChildrenStart(target, movedCount_),
                         getEnd(target) - 1);
    moveChildren(target, movedCount_, *emptied_);
    parent.InsertChildNode(emptied_.release(), sourceIndex_);
    places_.Restore(*GetSession().GetDocument(), *story);
    OnMoved(parent, target);
}

// What is kept in the order of the text has moved with it.
void MergeNodeEdit::OnMoved(const CompositeNode& sourceParent, const CompositeNode& target) {
    const int start =
        std::min(NodeUtils::GetAbsStart(sourceParent), NodeUtils::GetAbsStart(target));
    const int end = std::max(getEnd(sourceParent), getEnd(target));
    qro_write::Story& story = *GetStory();
    qro_write::Document& document = *GetSession().GetDocument();
    story.UpdateShapeNodeList();
    story.GetFieldManager().UpdateFields();
    if (story.GetBookmarkManager())
        story.GetBookmarkManager()->UpdateBookmarks();
    sortNotesAndComments(document);
    // The text in between keeps its numbers' order, and may be long.
    ParagraphNumberingHandler(GetSession())
        .Register(GetStoryId(), NodeUtils::GetAbsStart(sourceParent), getEnd(sourceParent) - 1);
    GetSession().GetLayoutChanges().Add(GetStoryId(), start, end);
}

}  // namespace qro_write_ctrl
