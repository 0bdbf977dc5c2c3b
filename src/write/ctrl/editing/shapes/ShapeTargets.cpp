/*
 * Works out which shapes a command acts on and gives each as a range that fits the document at
 * this moment. Selected ranges are not passed on as they are: findTarget looks up the shape and
 * its anchor again and drops what it can't find. With no shapes selected, the shape around the
 * focused text is taken instead. findDraggedShape chooses from the same list and relies on its
 * order, as its fallback is the last entry.
 */
#include "write/ctrl/editing/shapes/ShapeTargets.h"

#include <algorithm>

#include "drawing/model/GroupShape.h"
#include "text/nodes/TextBoxNode.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_drawing::Shape;
using qro_write::ShapeNode;

namespace {

const qro_write::Document& getDocument(const WriteDocumentSession& session) {
    return *const_cast<WriteDocumentSession&>(session).GetDocument();
}

// The range as it stands now.
std::optional<Range> findTarget(const qro_write::Document& document, const Range& selected) {
    const qro_write::Story* story = document.GetStory(selected.storyId);
    if (!story)
        return std::nullopt;
    int shapeId = selected.shapeId;
    // A range may carry no shape id though an anchor stands at its low end; the id then comes from
    // that anchor.
    if (shapeId < 0) {
        const ShapeNode* anchor = GetShapeNode(*story, selected.GetLow());
        shapeId = anchor ? anchor->GetShapeId() : -1;
    }
    const Shape* outermost = GetDrawingContainer(document, story->GetId())->FindShape(shapeId);
    // The story is searched for the anchor of the outermost shape only. For shape 7 in group 3 the
    // anchor of 3 gives the positions, while the range keeps 7 as its id.
    while (outermost && outermost->GetParent())
        outermost = outermost->GetParent();
    const ShapeNode* anchor = outermost ? story->FindShapeNode(outermost->GetShapeId()) : nullptr;
    if (!anchor)
        return std::nullopt;
    Range range = getShapeRange(document, *anchor);
    range.shapeId = shapeId;
    return range;
}

}  // namespace

std::vector<Range> getTargetShapes(const WriteDocumentSession& session) {
    const qro_write::Document& document = getDocument(session);
    const WriteSelection& selection = session.GetSelection();
    std::vector<Range> targets;
    const auto add = [&](const std::unique_ptr<Range>& selected) {
        const std::optional<Range> target = findTarget(document, *selected);
        // Compared by shape id and not by position, since two shapes of one group share an anchor
        // and both have to stay.
        if (target && std::ranges::find(targets, target->shapeId, &Range::shapeId) == targets.end())
            targets.push_back(*target);
    };
    if (selection.GetType() == WriteSelection::SHAPES) {
        std::ranges::for_each(selection.GetSelectedShapes(), add);
        for (const auto& [storyId, ranges] : selection.GetAllRanges())
            std::ranges::for_each(ranges, add);
        return targets;
    }
    const Range* focus = selection.GetFocusRange();
    const qro_write::Story* text = focus ? document.GetStory(focus->storyId) : nullptr;
    if (!text || text->GetType() != qro_text::NODE_TEXTBOX)
        return targets;
    // The cast rests on the story type checked above.
    const ShapeNode* anchor =
        static_cast<const qro_text::TextBoxNode*>(text->GetRootNode())->GetShapeNode();
    if (anchor && getAnchoredShape(document, *anchor))
        targets.push_back(getShapeRange(document, *anchor));
    return targets;
}

std::optional<Range> findDraggedShape(const WriteDocumentSession& session, int shapeId) {
    const std::vector<Range> targets = getTargetShapes(session);
    if (targets.empty())
        return std::nullopt;
    const auto dragged = std::ranges::find(targets, shapeId, &Range::shapeId);
    if (dragged != targets.end())
        return *dragged;
    // The list isn't empty here, so its last entry exists. In other containers an unknown id gives
    // nothing.
    const bool isCopy =
        GetDrawingContainer(getDocument(session), targets.back().storyId)->GetIndex() ==
        qro_write::DrawingGroupContainer::HEADER_FOOTER;
    return isCopy ? std::optional(targets.back()) : std::nullopt;
}

}  // namespace qro_write_ctrl
