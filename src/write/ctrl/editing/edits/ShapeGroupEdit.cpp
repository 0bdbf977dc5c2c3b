/*
 * Carries shapes into a group or out of it, and back. The constructor, Undo and Redo all end in
 * Move, which differs by direction only in the new parent and in the anchor that the text follows.
 * Each run trades the bounds in members_ with those of the shapes, so the next run has to go the
 * other way.
 */
#include "write/ctrl/editing/edits/ShapeGroupEdit.h"

#include <utility>

#include "drawing/model/GroupShape.h"
#include "write/ctrl/editing/edits/ShapeAnchoring.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingContainer.h"

namespace qro_write_ctrl {

using qro_drawing::Shape;

ShapeGroupEdit::ShapeGroupEdit(WriteDocumentSession& session, int storyId, int groupId,
                               std::vector<Member> members, Direction direction)
    : StoryEdit(session, storyId),
      groupId_(groupId),
      members_(std::move(members)),
      direction_(direction) {
    Move(direction_);
}

void ShapeGroupEdit::Undo() {
    Move(direction_ == GROUP ? UNGROUP : GROUP);
}

void ShapeGroupEdit::Redo() {
    Move(direction_);
}

void ShapeGroupEdit::Move(Direction direction) {
    auto* drawing = GetDrawingContainer(*GetSession().GetDocument(), GetStoryId());
    Shape* group = drawing->FindShape(groupId_);
    if (!group || !group->AsGroupShape())
        return;
    GetSession().GetLayoutChanges().AddShape(*group);
    for (Member& member : members_) {
        Shape* shape = drawing->FindShape(member.shapeId);
        if (!shape || shape == group)
            continue;
        // Noted while the shape still has its old bounds and parent.
        GetSession().GetLayoutChanges().AddShape(*shape);
        drawing->RemoveShape(member.shapeId);
        const qro_drawing::ShapeBounds bounds = shape->GetBounds();
        // A shape at x 50 whose member holds x 0 goes to 0, and the member keeps 50 for the way
        // back.
        shape->SetBounds(std::exchange(member.bounds, bounds));
        shape->SetParent(nullptr);
        shape->SetGrouped(false);
        // The shapes are added one by one, so the order of members_ is the order in which they
        // reach the group.
        drawing->AddShape(shape, direction == GROUP ? group : nullptr);
        FollowAnchor(*shape, direction == GROUP ? groupId_ : member.shapeId);
    }
    sortNotesAndComments(*GetSession().GetDocument());
}

// Without the story or the anchor, the text keeps the parent that it has.
void ShapeGroupEdit::FollowAnchor(const Shape& shape, int anchoredId) const {
    const qro_write::Story* story = GetStory();
    if (qro_write::ShapeNode* anchor = story ? story->FindShapeNode(anchoredId) : nullptr)
        SetTextboxParentNode(shape, *anchor, *GetSession().GetDocument());
}

}  // namespace qro_write_ctrl
