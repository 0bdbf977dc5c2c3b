/*
 * Takes a text box out of its chain by joining its two neighbours to each other, and puts it back
 * on undo. The neighbours are remembered once, at construction, and both directions work from
 * these ids. When the box was the first of its chain, the text moves to the next box and returns
 * on undo.
 */
#include "write/ctrl/editing/edits/UnlinkTextBoxEdit.h"

#include "drawing/model/GroupShape.h"
#include "write/ctrl/editing/edits/ShapeAnchoring.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_ctrl {

using qro_drawing::Shape;

// Makes the change at once. The neighbours have to be read before Redo, which clears them in the
// shape.
UnlinkTextBoxEdit::UnlinkTextBoxEdit(WriteDocumentSession& session, int container, int shapeId)
    : StoryEdit(session, -1), container_(container), shapeId_(shapeId) {
    if (const Shape* shape = FindShape(shapeId)) {
        previous_ = shape->GetPreviousLinkedTextBox();
        next_ = shape->GetNextLinkedTextBox();
    }
    Redo();
}

Shape* UnlinkTextBoxEdit::FindShape(int shapeId) const {
    return GetSession()
        .GetDocument()
        ->GetDrawingGroupContainer()
        .GetDrawingContainer(container_)
        ->FindShape(shapeId);
}

void UnlinkTextBoxEdit::MoveText(Shape& from, Shape& to) const {
    qro_drawing::ClientTextbox* text = from.GetClientTextbox();
    if (!text)
        return;
    // The target gets a clone, whose nodes then need the anchor of their new shape as parent.
    to.SetClientTextbox(text->Clone());
    from.SetClientTextbox(nullptr);
    // A box inside a group has no anchor of its own; the story knows only the outermost shape.
    const Shape* outermost = &to;
    while (outermost->GetParent())
        outermost = outermost->GetParent();
    const qro_write::Document& document = *GetSession().GetDocument();
    for (const auto& [storyId, story] : document.GetStories()) {
        qro_write::ShapeNode* anchor = story->FindShapeNode(outermost->GetShapeId());
        // The id alone isn't enough: the story must also belong to the drawing container of this
        // edit.
        if (anchor && GetDrawingContainerIndex(story.get()) == container_)
            SetTextboxParentNode(to, *anchor, document);
    }
    sortNotesAndComments(document);
}

void UnlinkTextBoxEdit::Redo() {
    Shape* shape = FindShape(shapeId_);
    if (!shape || (previous_ < 0 && next_ < 0))
        return;
    // While the chain still tells which boxes show its text.
    GetSession().GetLayoutChanges().AddShape(*shape);
    Shape* previous = FindShape(previous_);
    Shape* next = FindShape(next_);
    // No box before it means that this one held the text of the chain.
    if (!previous && next)
        MoveText(*shape, *next);
    // In a chain 4, 5, 6 without 5, box 4 now points to 6, and 6 back to 4. A missing neighbour
    // becomes -1.
    if (previous)
        previous->SetNextLinkedTextBox(next ? next_ : -1);
    if (next)
        next->SetPreviousLinkedTextBox(previous ? previous_ : -1);
    shape->SetPreviousLinkedTextBox(-1);
    shape->SetNextLinkedTextBox(-1);
}

void UnlinkTextBoxEdit::Undo() {
    Shape* shape = FindShape(shapeId_);
    if (!shape || (previous_ < 0 && next_ < 0))
        return;
    Shape* previous = FindShape(previous_);
    Shape* next = FindShape(next_);
    // The same condition as in Redo, so the text comes back just when it was moved.
    if (!previous && next)
        MoveText(*next, *shape);
    if (previous)
        previous->SetNextLinkedTextBox(shapeId_);
    if (next)
        next->SetPreviousLinkedTextBox(shapeId_);
    shape->SetPreviousLinkedTextBox(previous_);
    shape->SetNextLinkedTextBox(next_);
    // Here at the end, when the chain is whole again, whereas Redo does it before the chain is
    // cut.
    GetSession().GetLayoutChanges().AddShape(*shape);
}

}  // namespace qro_write_ctrl
