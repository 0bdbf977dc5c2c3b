/*
 * Changes which shape covers which. MoveShapeInZOrder sends a shape with a parent to its group,
 * where the list of children is reordered, and any other to the story, where the anchors trade
 * their z-orders. Both ways count places from 0, refuse one out of range with -1 before they
 * change the order, and answer the place that the shape had, which is the argument for the way
 * back.
 */
#include "write/ctrl/editing/edits/ShapeStacking.h"

#include <algorithm>

#include "drawing/model/GroupShape.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_drawing::GroupShape;
using qro_drawing::Shape;
using qro_write::ShapeNode;

namespace {

// With A B C D, from 0 to 2 rotates the first three into B C A D, and from 3 to 1 rotates the last
// three into A D B C. Both places have to be in range.
template <typename Item>
void moveItem(std::vector<Item>& items, int from, int to) {
    const auto start = items.begin();
    if (from < to)
        std::rotate(start + from, start + from + 1, start + to + 1);
    else
        std::rotate(start + to, start + from, start + from + 1);
}

int moveInGroup(GroupShape& group, const Shape& shape, int place) {
    std::vector<Shape*> children;
    for (int index = 0; index < group.GetChildCount(); ++index)
        children.push_back(group.GetChild(index));
    // A shape that isn't among the children gives the end, thus the child count.
    const auto from = static_cast<int>(std::ranges::find(children, &shape) - children.begin());
    if (from == group.GetChildCount() || place < 0 || place >= group.GetChildCount())
        return -1;
    moveItem(children, from, place);
    group.SetChildren(children);
    return from;
}

// The heights stay where they are, and the anchors move over them.
int moveInStory(const qro_write::Story& story, int shapeId, int place) {
    std::vector<ShapeNode*> anchors = GetStackedShapes(story);
    const int count = static_cast<int>(anchors.size());
    const auto from = static_cast<int>(std::ranges::find(anchors, shapeId, &ShapeNode::GetShapeId) -
                                       anchors.begin());
    if (from == count || place < 0 || place >= count)
        return -1;
    // Read before the anchors move: with heights 10, 20, 30 for A, B, C, moving A to place 2 gives
    // B 10, C 20 and A 30.
    std::vector<int> heights;
    for (const ShapeNode* anchor : anchors)
        heights.push_back(anchor->GetShapePosition().GetZOrder());
    moveItem(anchors, from, place);
    for (int index = std::min(from, place); index <= std::max(from, place); ++index)
        anchors[index]->GetShapePosition().SetZOrder(heights[index]);
    return from;
}

}  // namespace

std::vector<ShapeNode*> GetStackedShapes(const qro_write::Story& story) {
    std::vector<ShapeNode*> anchors = story.GetShapeNodeList();
    // Stable, so anchors that compare equal keep the order of the story's list.
    std::stable_sort(anchors.begin(), anchors.end(), ZIndexComparator);
    return anchors;
}

int MoveShapeInZOrder(WriteDocumentSession& session, const Range& range, int place) {
    const qro_write::Document& document = *session.GetDocument();
    const qro_write::Story* story = document.GetStory(range.storyId);
    Shape* shape = document.GetDrawingGroupContainer().FindShape(range.shapeId);
    if (!story || !shape)
        return -1;
    session.GetLayoutChanges().AddShape(*shape);
    return shape->GetParent() ? moveInGroup(*shape->GetParent(), *shape, place)
                              : moveInStory(*story, range.shapeId, place);
}

}  // namespace qro_write_ctrl
