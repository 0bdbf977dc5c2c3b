/*
 * Selects shapes and then changes them through the same engine actions that editing uses. Removing
 * and dragging both start with selectShapes, which leaves its picks in the session's selection,
 * and then read back from there what to work on. Each answers false when no shape could be
 * selected, and otherwise what the engine answers.
 */
#include "ShapeCommands.h"

#include <mutex>
#include <vector>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/shapes/ChangeShapeBounds.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/queries/PointQueries.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/nodes/ShapeNode.h"

namespace edit_trial {

using qro_write_ctrl::ActionId;
using qro_write_ctrl::DROPPED;
using qro_write_ctrl::Range;
using qro_write_ctrl::ShapeInfo;
using qro_write_ctrl::WriteSelection;

namespace {

// In twips of the page flow, as the commands take it.
std::optional<ShapeInfo> getSelectedShape(qro_write_ctrl::WriteDocumentSession& session) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    std::optional<ShapeInfo> shape = qro_write_ctrl::getSelectedShapeInfo(session);
    if (!shape)
        return std::nullopt;
    const qro_write_ctrl::WriteDocumentView& view = *session.GetDocumentView();
    qro_graphics::Rect& bounds = shape->bounds;
    const qro_graphics::Point corner = toPageFlow(view, bounds.x, bounds.y);
    // The far corner is converted as well, rather than only the near one, so that width and height
    // come out in the units of the page flow too.
    const qro_graphics::Point end =
        toPageFlow(view, bounds.x + bounds.width, bounds.y + bounds.height);
    bounds = {corner.x, corner.y, end.x - corner.x, end.y - corner.y};
    return shape;
}

}  // namespace

bool selectShapes(Editor& editor) {
    qro_write_ctrl::WriteDocumentSession& session = editor.GetSession();
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    std::vector<const qro_write::Story*> stories;
    for (const auto& [id, story] : session.GetDocument()->GetStories()) {
        // Stories without shapes are left out, so that the pick of an anchor below has at least
        // one to choose from.
        if (!story->GetCopiedInstance() && !story->GetShapeNodeList().empty())
            stories.push_back(story.get());
    }
    if (stories.empty())
        return false;
    const qro_write::Story& story = *stories[editor.Pick(static_cast<int>(stories.size()))];
    const std::vector<qro_write::ShapeNode*>& anchors = story.GetShapeNodeList();

    WriteSelection& selection = session.GetSelection();
    // What was selected before must go, or the command would work on more than the shapes picked
    // here.
    qro_write_ctrl::clearSelection(selection);
    selection.SetType(WriteSelection::SHAPES);
    // One to three rounds. Each picks from the full list, so the same anchor can come up again and
    // fewer different shapes are then selected.
    for (int count = 1 + editor.Pick(3); count > 0; --count) {
        const qro_write::ShapeNode& anchor =
            *anchors[editor.Pick(static_cast<int>(anchors.size()))];
        // An anchor takes up one position in the text, so its range runs from there to the next:
        // 20 to 21 for one at 20.
        const int position = qro_text::NodeUtils::GetAbsStart(anchor);
        const Range range(story.GetId(), position, position + 1, Range::FORWARD, Range::FORWARD,
                          anchor.GetShapeId(), qro_write_ctrl::GetDrawingContainerIndex(&story));
        selection.AddRange(new Range(range), true);
        selection.GetSelectedShapes().push_back(std::make_unique<Range>(range));
    }
    return true;
}

bool removeShape(Editor& editor) {
    if (!selectShapes(editor))
        return false;
    // Copied, as the command may change the selection that this range belongs to. Only the shape
    // in focus is passed on, even when more are selected.
    const Range shape = *editor.GetSession().GetSelection().GetFocusRange();
    return editor.Run(ActionId::REMOVE_SHAPE, shape.storyId, shape.shapeId, 1, editor.PickBool());
}

bool dragShape(Editor& editor) {
    const auto before = selectShapes(editor) ? getSelectedShape(editor.GetSession()) : std::nullopt;
    if (!before)
        return false;
    // Starts as a copy, so that the command finds a difference only in what is changed below. Both
    // are passed by address and must live until Run returns.
    ShapeInfo after = *before;
    const unsigned int request = editor.Pick(2);
    switch (editor.Pick(3)) {
        case 0:
            // Adds 0 to 359 to the rotation that the shape already has.
            after.rotation += static_cast<float>(editor.Pick(360));
            return editor.Run(ActionId::CHANGE_SHAPE_ROTATION, DROPPED, &*before, &after, false,
                              false, true);
        case 1:
            // The shape only grows, by up to 1999 twips to the right; its corner and its height
            // stay.
            after.bounds.width += static_cast<float>(editor.Pick(2000));
            break;
        default:
            // Moves by -3000 to 2999 twips each way, which is about two inches at most, while the
            // size stays.
            after.bounds.x += static_cast<float>(editor.Pick(6000) - 3000);
            after.bounds.y += static_cast<float>(editor.Pick(6000) - 3000);
    }
    return editor.Run(ActionId::CHANGE_SHAPE_BOUNDS, DROPPED, &*before, &after, false, false, true,
                      &request);
}

}  // namespace edit_trial
