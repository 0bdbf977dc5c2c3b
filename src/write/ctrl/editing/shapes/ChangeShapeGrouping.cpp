#include "write/ctrl/editing/shapes/ChangeShapeGrouping.h"

#include <algorithm>

#include "ctrl/actions/EventCodes.h"
#include "drawing/model/GroupShape.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/edits/ShapeAnchoring.h"
#include "write/ctrl/editing/edits/ShapeGroupEdit.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/editing/shapes/ShapeTargets.h"
#include "write/ctrl/navigation/ShapeRanges.h"
#include "write/ctrl/story/ShapeUtils.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/WriteShapeBounds.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_drawing::GroupShape;
using qro_drawing::Shape;
using qro_drawing::ShapeBounds;
using qro_graphics::Rect;
using qro_write::ShapeNode;
using qro_write::ShapePosition;
using qro_write::ShapePositionValue;

namespace {

struct Member {
    ShapeNode* anchor;
    const Shape* shape;
    ShownShape shown;
};

int getDepth(const Shape& shape) {
    const GroupShape* group = shape.AsGroupShape();
    int depth = 0;
    for (int index = 0; group && index < group->GetChildCount(); ++index)
        depth = std::max(depth, getDepth(*group->GetChild(index)) + 1);
    return depth;
}

// Those of the focus range's text, in its order. Empty when they can't all be in one group: it
// stands on one page, and would hide what has been on others.
std::vector<Member> findMembers(WriteDocumentSession& session) {
    const qro_write::Document& document = *session.GetDocument();
    const int storyId = session.GetSelection().GetFocusRange()->storyId;
    std::vector<Member> members;
    for (const Range& target : getTargetShapes(session)) {
        if (target.storyId != storyId)
            continue;
        ShapeNode* anchor = GetShapeNode(document, target, true);
        const std::optional<ShownShape> shown = findShownShape(session, target);
        const Shape* shape = anchor ? getAnchoredShape(document, *anchor) : nullptr;
        if (!shape || !shown || getDepth(*shape) >= GroupShape::MAX_GROUP_NESTING ||
            showsEmbeddedObject(*document.GetStory(storyId), *shape) ||
            (!members.empty() && members.front().shown.pageIndex != shown->pageIndex))
            return {};
        members.push_back({anchor, shape, *shown});
    }
    std::ranges::sort(members, {}, [](const Member& member) {
        return qro_text::NodeUtils::GetAbsStart(*member.anchor);
    });
    return members;
}

// Their own frames: the layout may have made room for a text.
Rect getFrame(const Member& member) {
    const ShapeBounds& size = member.shape->GetBounds();
    return {member.shown.info.bounds.x, member.shown.info.bounds.y, size.width, size.height};
}

Rect getFrame(const std::vector<Member>& members) {
    Rect all = getFrame(members.front());
    for (const Member& member : members) {
        const Rect frame = getFrame(member);
        const float right = std::max(all.x + all.width, frame.x + frame.width);
        const float bottom = std::max(all.y + all.height, frame.y + frame.height);
        all.x = std::min(all.x, frame.x);
        all.y = std::min(all.y, frame.y);
        all.width = right - all.x;
        all.height = bottom - all.y;
    }
    return all;
}

// A place where text flows as around a floating shape. Other shapes leave it alone.
ShapePosition makeWrapping(const ShapePosition& shape) {
    ShapePosition position;
    position.SetWrapType(ShapePositionValue::IN_FRONT_OF_TEXT);
    if (shape.GetWrapType() == ShapePositionValue::INLINE)
        return position;
    position.SetWrapType(shape.GetWrapType());
    position.SetWrapText(shape.GetWrapText());
    position.SetDistanceLeft(shape.GetDistanceLeft());
    position.SetDistanceTop(shape.GetDistanceTop());
    position.SetDistanceRight(shape.GetDistanceRight());
    position.SetDistanceBottom(shape.GetDistanceBottom());
    return position;
}

// Anchored in front of the first one.
ShapeNode* insertGroup(EditScope& scope, const Member& first, const Rect& frame) {
    WriteDocumentSession& session = scope.GetSession();
    const Range range = getShapeRange(*session.GetDocument(), *first.anchor);
    auto* drawing = GetDrawingContainer(*session.GetDocument(), range.storyId);
    ShapePosition position = makeWrapping(first.anchor->GetShapePosition());
    position.SetXOffset(frame.x - first.shown.column.x);
    position.SetYOffset(frame.y - first.shown.paragraph.y);
    position.SetZOrder(drawing->IncreaseLastZIndex());

    const Rect box(0, 0, frame.width, frame.height);
    auto group = std::make_unique<GroupShape>();
    group->SetShapeId(drawing->IncreaseLastShapeId());
    group->SetBounds(box);
    group->SetChildBounds(box);
    group->SetClientBounds(new qro_write::WriteShapeBounds(box));
    return insertShape(session, range.storyId, range.GetLow(), std::move(group), position,
                       &scope.GetEdit());
}

// Those that lay higher are drawn later.
std::vector<ShapeGroupEdit::Member> stack(std::vector<Member> members, const Rect& frame) {
    std::ranges::stable_sort(members, ZIndexComparator, &Member::anchor);
    std::vector<ShapeGroupEdit::Member> stacked;
    for (const Member& member : members) {
        Rect bounds = getFrame(member);
        bounds.x -= frame.x;
        bounds.y -= frame.y;
        stacked.push_back({member.shape->GetShapeId(), bounds});
    }
    return stacked;
}

}  // namespace

bool ChangeShapeGrouping::Edit(EditScope& scope) {
    WriteDocumentSession& session = scope.GetSession();
    const std::vector<Member> members = findMembers(session);
    if (session.GetSelection().GetType() != WriteSelection::SHAPES || members.size() < 2)
        return false;
    const int storyId = session.GetSelection().GetFocusRange()->storyId;
    const Rect frame = getFrame(members);
    ShapeNode* group = insertGroup(scope, members.front(), frame);
    if (!group)
        return false;
    scope.GetEdit().AddEdit(new ShapeGroupEdit(session, storyId, group->GetShapeId(),
                                               stack(members, frame), ShapeGroupEdit::GROUP));
    for (const Member& member : members) {
        const int position = qro_text::NodeUtils::GetAbsStart(*member.anchor);
        if (!RemoveNodes(session, storyId, position, 1, &scope.GetEdit()))
            return false;
    }
    selectShapes(session, {group});
    scope.NotifyLater(qro_ctrl::EventCode::SHAPES_GROUPED);
    return true;
}

}  // namespace qro_write_ctrl
