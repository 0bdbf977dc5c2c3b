/*
 * Dissolves the selected floating groups into shapes with anchors of their own. For each group,
 * GroupFrame works out where every member stands while the group is still whole, and a new anchor
 * is inserted for it behind the group's anchor. A ShapeGroupEdit then releases the members, which
 * take over the group's rotation and flips, and the group's anchor is removed last. The released
 * shapes of all groups become the new selection.
 */
#include "write/ctrl/editing/shapes/ChangeShapeUngrouping.h"

#include "common/graphics/AffineTransform.h"
#include "ctrl/actions/EventCodes.h"
#include "drawing/model/GroupShape.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/edits/ShapeAnchoring.h"
#include "write/ctrl/editing/edits/ShapeEdit.h"
#include "write/ctrl/editing/edits/ShapeGroupEdit.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/editing/shapes/ShapeTargets.h"
#include "write/ctrl/navigation/ShapeRanges.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/WriteShapeBounds.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_drawing::GroupShape;
using qro_drawing::Shape;
using qro_drawing::ShapeBounds;
using qro_graphics::Point;
using qro_graphics::Rect;
using qro_write::AnchorValue;
using qro_write::ShapeNode;
using qro_write::ShapePosition;

namespace {

// Where the members of a group stand, from the corner of the group.
class GroupFrame {
public:
    // Members are measured in the child space of the group, which may differ in size from the
    // group itself: with a child space 200 wide and a group 100 wide, the scale is 0.5. For an
    // empty child space it stays 1, which avoids a division by zero.
    GroupFrame(const GroupShape& group, const Rect& size)
        : group_(group), size_(size), childSpace_(group.GetChildBounds()) {
        if (childSpace_.width > 0 && childSpace_.height > 0)
            scale_ = {size_.width / childSpace_.width, size_.height / childSpace_.height};
    }

    // Scales, then mirrors, then turns; the mirrors come first because they work along the sides
    // of the unturned group. At scale 0.5, a member 40 from the left of the child space and 60
    // wide is placed at 20 with width 30; in a flipped group 100 wide it goes to 100 - (20 + 30) =
    // 50.
    Rect Place(const ShapeBounds& member) const {
        Rect place(scale_.x * (member.x - childSpace_.x), scale_.y * (member.y - childSpace_.y),
                   scale_.x * member.width, scale_.y * member.height);
        if (group_.GetFlipHorizontal())
            place.x = size_.width - (place.x + place.width);
        if (group_.GetFlipVertical())
            place.y = size_.height - (place.y + place.height);
        if (group_.GetRotation() != 0) {
            // Only the centre of the member travels around the centre of the group, while its
            // rectangle stays upright; the angle itself is added to the shape later. In a group of
            // 100 by 100, half a turn takes a member 30 wide from x 20 to x 50, since its centre
            // goes from 35 to 65.
            qro_graphics::AffineTransform turn;
            turn.SetToRotation(group_.GetRotation(), size_.width / 2, size_.height / 2);
            const Point half(place.width / 2, place.height / 2);
            const Point corner = turn.GetTransformPoint(Point(place.x, place.y) + half) - half;
            place.x = corner.x;
            place.y = corner.y;
        }
        return place;
    }

private:
    const GroupShape& group_;
    const Rect size_;
    const ShapeBounds childSpace_;
    Point scale_{1, 1};
};

// The group's, but as a plain distance.
ShapePosition getPosition(const ShapeNode& anchor, const std::optional<ShownShape>& shown) {
    ShapePosition position = anchor.GetShapePosition();
    const bool isAligned = position.GetXAlignment() != AnchorValue::X_NONE ||
                           position.GetYAlignment() != AnchorValue::Y_NONE ||
                           position.GetXOffsetIsPercentage() || position.GetYOffsetIsPercentage();
    // An alignment or a percentage is no distance to which the place of a member could be added,
    // so the shown distance from the column and the paragraph takes its place. A group that is not
    // shown keeps its stored offsets and origins.
    if (isAligned && shown) {
        position.SetHorizontalRelativeFrom(AnchorValue::COLUMN);
        position.SetVerticalRelativeFrom(AnchorValue::PARAGRAPH);
        position.SetXOffset(shown->info.bounds.x - shown->column.x);
        position.SetYOffset(shown->info.bounds.y - shown->paragraph.y);
    }
    position.SetXAlignment(AnchorValue::X_NONE);
    position.SetYAlignment(AnchorValue::Y_NONE);
    position.SetXOffsetIsPercentage(false);
    position.SetYOffsetIsPercentage(false);
    // The outline was drawn for the whole group and would not fit a single member.
    position.SetWrapPolygon(nullptr);
    return position;
}

// Behind the group's anchor, which is then removed.
bool ungroup(EditScope& scope, ShapeNode& groupAnchor, std::vector<ShapeNode*>& released) {
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Document& document = *session.GetDocument();
    const Range range = getShapeRange(document, groupAnchor);
    auto* drawing = GetDrawingContainer(document, range.storyId);
    // Edit has checked that the anchor holds a group, so neither pointer is tested here.
    const GroupShape& group = *getAnchoredShape(document, groupAnchor)->AsGroupShape();
    const std::optional<ShownShape> shown = findShownShape(session, range);
    const GroupFrame frame(group, shown ? shown->info.bounds : group.GetBounds());
    // Copied before the group is dissolved, because the last loop still needs them.
    const float rotation = group.GetRotation();
    const bool flipsHorizontally = group.GetFlipHorizontal();
    const bool flipsVertically = group.GetFlipVertical();
    const ShapePosition groupPosition = getPosition(groupAnchor, shown);

    std::vector<ShapeGroupEdit::Member> members;
    std::vector<ShapeNode*> anchors;
    for (int index = 0; index < group.GetChildCount(); ++index) {
        const Shape& member = *group.GetChild(index);
        const Rect place = frame.Place(member.GetBounds());
        // The rectangle starts at 0, 0 because the place goes into the position of the anchor;
        // only the size belongs to the shape.
        members.push_back({member.GetShapeId(), Rect(0, 0, place.width, place.height)});
        ShapePosition position = groupPosition;
        position.SetXOffset(position.GetXOffset() + place.x);
        position.SetYOffset(position.GetYOffset() + place.y);
        // Members are visited from the lowest to the highest, so the rising numbers keep their
        // order among themselves.
        position.SetZOrder(drawing->IncreaseLastZIndex());
        // Each anchor takes one place in the text, hence the index: the next one goes behind the
        // one before. The group's anchor lies ahead of them all, so its own range stays valid
        // until it is removed.
        ShapeNode* anchor = insertAnchor(session, range.storyId, range.GetHigh() + index,
                                         member.GetShapeId(), position, &scope.GetEdit());
        if (!anchor)
            return false;
        anchors.push_back(anchor);
    }
    // This has to follow the loop above, which reads the members from the group by index.
    scope.GetEdit().AddEdit(new ShapeGroupEdit(session, range.storyId, group.GetShapeId(), members,
                                               ShapeGroupEdit::UNGROUP));
    for (const ShapeNode* anchor : anchors) {
        ChangeShape(session, getShapeRange(document, *anchor), &scope.GetEdit(),
                    [&](Shape& shape, ShapeNode* node) {
                        // A mirror turns the other way about.
                        const float own = flipsHorizontally != flipsVertically
                                              ? -shape.GetRotation()
                                              : shape.GetRotation();
                        // In a group flipped once and turned by 90, a member turned by 30 ends at
                        // -30 + 90 = 60. Flipped both ways, the group leaves the member's own
                        // angle as it is, which gives 120.
                        shape.SetRotation(own + rotation);
                        // Two flips cancel each other: a flipped member of a flipped group ends
                        // unflipped.
                        shape.SetFlipHorizontal(shape.GetFlipHorizontal() != flipsHorizontally);
                        shape.SetFlipVertical(shape.GetFlipVertical() != flipsVertically);
                        // The address is that of the position inside the node, not of the copy
                        // that served to insert it.
                        shape.SetClientBounds(new qro_write::WriteShapeBounds(
                            shape.GetBounds(), &node->GetShapePosition()));
                    });
    }
    released.insert(released.end(), anchors.begin(), anchors.end());
    return RemoveNodes(session, range.storyId, range.GetLow(), 1, &scope.GetEdit());
}

}  // namespace

bool ChangeShapeUngrouping::Edit(EditScope& scope) {
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Document& document = *session.GetDocument();
    std::vector<ShapeNode*> released;
    for (ShapeNode* anchor : getSelectedAnchors(session)) {
        const Shape* shape = getAnchoredShape(document, *anchor);
        const bool isFloating =
            anchor->GetShapePosition().GetWrapType() != qro_write::ShapePositionValue::INLINE;
        // Groups in line with the text and shapes that are no groups are passed over without
        // failing the command. A group that can't be dissolved ends it at once.
        if (shape && shape->AsGroupShape() && isFloating && !ungroup(scope, *anchor, released))
            return false;
    }
    selectShapes(session, released);
    scope.NotifyLater(qro_ctrl::EventCode::SHAPES_UNGROUPED);
    return !released.empty();
}

}  // namespace qro_write_ctrl
