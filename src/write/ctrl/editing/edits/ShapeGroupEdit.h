#pragma once

#include <vector>

#include "drawing/model/ShapeBounds.h"
#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_drawing {
class Shape;
}

namespace qro_write_ctrl {

// Moves shapes into a group, or all of its shapes out of it. Made instead of the change. The group
// is in the drawing already, and stays there; the text of the shapes follows the anchor of the
// group or their own ones, whichever are there by then.
//
// To group: insertShape for an empty group, this unit, then RemoveNodes over the old anchors. To
// ungroup: insertAnchor for each child, this unit, then RemoveNodes over the group's anchor.
class ShapeGroupEdit : public StoryEdit {
public:
    struct Member {
        int shapeId;
        qro_drawing::ShapeBounds bounds;  // those that it gets
    };
    enum Direction { GROUP, UNGROUP };

    // The members come in the order in which the group draws them.
    ShapeGroupEdit(WriteDocumentSession& session, int storyId, int groupId,
                   std::vector<Member> members, Direction direction);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::SHAPE_GROUP; }

private:
    void Move(Direction direction);
    void FollowAnchor(const qro_drawing::Shape& shape, int anchoredId) const;

    const int groupId_;
    std::vector<Member> members_;  // with the bounds that the shapes don't have now
    const Direction direction_;
};

}  // namespace qro_write_ctrl
