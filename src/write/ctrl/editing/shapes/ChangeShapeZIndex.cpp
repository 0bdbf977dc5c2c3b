/*
 * Moves the selected shapes up or down among the shapes they overlap. Edit sorts the targets by
 * story, or by parent for members of a group, and each such set becomes a Stack of numbered
 * places. planMoves turns the command into single moves, which moveShapes carries out and records
 * in the same order. Floating shapes first pass through separateHeights, since their order rests
 * on z-order numbers that may be equal.
 */
#include "write/ctrl/editing/shapes/ChangeShapeZIndex.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <map>

#include "ctrl/actions/EventCodes.h"
#include "drawing/model/GroupShape.h"
#include "write/ctrl/editing/edits/ShapeEdit.h"
#include "write/ctrl/editing/edits/ShapeOrderEdit.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/editing/shapes/ShapeTargets.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_drawing::GroupShape;
using qro_drawing::Shape;
using qro_write::ShapeNode;

namespace {

// CanEdit tests the range by the first and the last value, so the numbers must stay without gaps.
enum Command : int { FORWARD = 0, TO_FRONT = 1, BACKWARD = 2, TO_BACK = 3 };

struct Move {
    Range shape;
    int from;
    // Both places count at the moment of this move, after the ones before it; the undo record is
    // given the old one.
    int to;
};

// Shapes that lie over each other, with the places of those that shall move.
struct Stack {
    // Both ends belong to the stack. Floating shapes may begin above 0, because the in-line ones
    // lie below them.
    int lowest = 0;
    int highest = 0;
    // The key is the place, so walking the map goes from the lowest shape to the highest, as
    // planMoves needs.
    std::map<int, Range> selected = {};
};

// Selected shapes don't change places among themselves. The next one to move is always one that the
// moves before it have left at its place.
std::vector<Move> planMoves(const Stack& stack, int command) {
    std::vector<Move> moves;
    if (command == FORWARD || command == TO_FRONT) {
        // The highest shape moves first, and the limit keeps those below it from passing. To the
        // front with places 1 and 2 selected out of 0 to 4 gives 2 to 4, then 1 to 3. Forward with
        // 3 and 4 selected moves nothing: 4 is at the top already and blocks 3.
        int limit = stack.highest;
        for (auto item = stack.selected.rbegin(); item != stack.selected.rend(); ++item) {
            const int to = command == TO_FRONT ? limit : std::min(item->first + 1, limit);
            moves.push_back({item->second, item->first, to});
            limit = to - 1;
        }
    } else {
        // The mirror image, beginning with the lowest: to the back with 2 and 3 selected gives 2
        // to 0, then 3 to 1.
        int limit = stack.lowest;
        for (const auto& [place, shape] : stack.selected) {
            const int to = command == TO_BACK ? limit : std::max(place - 1, limit);
            moves.push_back({shape, place, to});
            limit = to + 1;
        }
    }
    std::erase_if(moves, [](const Move& move) { return move.from == move.to; });
    return moves;
}

// Shapes at the same height would stay as they are when their heights are exchanged.
void separateHeights(EditScope& scope, const std::vector<ShapeNode*>& anchors, int first) {
    // Wider than the stored int, so that adding 1 can't overflow before the second pass has
    // lowered the values.
    std::vector<int64_t> heights;
    for (const ShapeNode* anchor : anchors)
        heights.push_back(anchor->GetShapePosition().GetZOrder());
    const int count = static_cast<int>(heights.size());
    // Raises a height only where it doesn't exceed the one below: 5, 5, 9 becomes 5, 6, 9.
    for (int index = first + 1; index < count; ++index)
        heights[index] = std::max(heights[index], heights[index - 1] + 1);
    int64_t limit = std::numeric_limits<int>::max();
    // Pushes heights beyond the int range down again from the top, still one apart: two shapes
    // that both had the maximum end at the maximum less 1 and the maximum.
    for (int index = count - 1; index >= first; --index, --limit)
        limit = heights[index] = std::min(heights[index], limit);
    WriteDocumentSession& session = scope.GetSession();
    for (int index = first; index < count; ++index) {
        ChangeShape(session, getShapeRange(*session.GetDocument(), *anchors[index]),
                    &scope.GetEdit(), [&](Shape&, ShapeNode* anchor) {
                        anchor->GetShapePosition().SetZOrder(static_cast<int>(heights[index]));
                    });
    }
}

void moveShapes(EditScope& scope, const std::vector<Move>& moves) {
    for (const Move& move : moves) {
        // A negative result means that the shape was not moved, so there is nothing to record.
        if (MoveShapeInZOrder(scope.GetSession(), move.shape, move.to) >= 0)
            scope.GetEdit().AddEdit(new ShapeOrderEdit(scope.GetSession(), move.shape, move.from));
    }
}

void restackFloating(EditScope& scope, const qro_write::Story& story,
                     const std::vector<Range>& selected, int command) {
    const std::vector<ShapeNode*> anchors = GetStackedShapes(story);
    // Counts on in-line shapes being listed before all floating ones. Without a floating shape
    // this is the end of the list, and nothing gets selected below.
    const auto firstFloating = std::ranges::find_if(anchors, [](const ShapeNode* anchor) {
        return anchor->GetShapePosition().GetWrapType() != qro_write::ShapePositionValue::INLINE;
    });
    Stack stack{static_cast<int>(firstFloating - anchors.begin()),
                static_cast<int>(anchors.size()) - 1};
    for (const Range& shape : selected) {
        const auto anchor = std::ranges::find(anchors, shape.shapeId, &ShapeNode::GetShapeId);
        if (anchor >= firstFloating && anchor != anchors.end())
            stack.selected.emplace(anchor - anchors.begin(), shape);
    }
    const std::vector<Move> moves = planMoves(stack, command);
    if (moves.empty())
        return;
    // Done only when something moves, so that a command without effect doesn't touch the heights.
    separateHeights(scope, anchors, stack.lowest);
    moveShapes(scope, moves);
}

void restackInGroup(EditScope& scope, const GroupShape& group, const std::vector<Range>& selected,
                    int command) {
    Stack stack{0, group.GetChildCount() - 1};
    for (int index = 0; index < group.GetChildCount(); ++index) {
        const auto shape =
            std::ranges::find(selected, group.GetChild(index)->GetShapeId(), &Range::shapeId);
        if (shape != selected.end())
            stack.selected.emplace(index, *shape);
    }
    // Within a group the index of a child is its place, so there are no heights to separate.
    moveShapes(scope, planMoves(stack, command));
}

}  // namespace

bool ChangeShapeZIndex::CanEdit(const WriteDocumentSession& /*session*/, int command) {
    return command >= FORWARD && command <= TO_BACK;
}

bool ChangeShapeZIndex::Edit(EditScope& scope, int command) {
    const qro_write::Document& document = *scope.GetSession().GetDocument();
    std::map<int, std::vector<Range>> floating;  // by story
    std::map<const GroupShape*, std::vector<Range>> grouped;
    for (const Range& target : getTargetShapes(scope.GetSession())) {
        const Shape& shape =
            *GetDrawingContainer(document, target.storyId)->FindShape(target.shapeId);
        // A shape with a parent is stacked among its siblings, not among the shapes of the story.
        if (shape.GetParent())
            grouped[shape.GetParent()].push_back(target);
        else
            floating[target.storyId].push_back(target);
    }
    for (const auto& [storyId, shapes] : floating)
        restackFloating(scope, *document.GetStory(storyId), shapes, command);
    for (const auto& [group, shapes] : grouped)
        restackInGroup(scope, *group, shapes, command);
    scope.NotifyLater(qro_ctrl::EventCode::SHAPE_CHANGED);
    return scope.GetEdit().GetEditCount() > 0;
}

}  // namespace qro_write_ctrl
