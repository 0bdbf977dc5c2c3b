/*
 * Turns anchors into the selection of the session and reads them back from it. An action can
 * gather the anchors before it edits and select them again afterwards, as their ranges are worked
 * out anew from where the nodes stand then. A selected shape is kept twice, among the ranges of
 * its story and in the list of selected shapes. Both setters also settle which text box has the
 * focus.
 */
#include "write/ctrl/editing/shapes/ShapeSelection.h"

#include <algorithm>

#include "drawing/model/Shape.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/ShapeUtils.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_write::ShapeNode;

namespace {

const qro_write::Story* findStory(const qro_write::Document& document, const ShapeNode& anchor) {
    return document.GetStory(*qro_text::NodeUtils::GetRootNode(anchor));
}

}  // namespace

// The anchor has to be in a story of this document. One at 12 gives the range from 12 to 13.
Range getShapeRange(const qro_write::Document& document, const ShapeNode& anchor) {
    const qro_write::Story* story = findStory(document, anchor);
    const int position = qro_text::NodeUtils::GetAbsStart(anchor);
    return {story->GetId(),
            position,
            position + 1,
            Range::FORWARD,
            Range::FORWARD,
            anchor.GetShapeId(),
            GetDrawingContainerIndex(story)};
}

qro_drawing::Shape* getAnchoredShape(const qro_write::Document& document, const ShapeNode& anchor) {
    const qro_write::Story* story = findStory(document, anchor);
    return story ? GetDrawingContainer(document, story->GetId())->FindShape(anchor.GetShapeId())
                 : nullptr;
}

std::vector<ShapeNode*> getSelectedAnchors(const WriteDocumentSession& session) {
    const qro_write::Document& document = *const_cast<WriteDocumentSession&>(session).GetDocument();
    const WriteSelection& selection = session.GetSelection();
    if (selection.GetType() != WriteSelection::SHAPES)
        return {};
    std::vector<ShapeNode*> anchors;
    // Shapes selected by selectShapes turn up in both lists, so the search keeps the first find
    // and drops the second.
    const auto add = [&](const std::unique_ptr<Range>& range) {
        ShapeNode* anchor = GetShapeNode(document, *range, range->shapeId >= 0);
        if (anchor && std::ranges::find(anchors, anchor) == anchors.end())
            anchors.push_back(anchor);
    };
    // This list goes first because it keeps the order of selection; the ranges then add what they
    // alone name.
    std::ranges::for_each(selection.GetSelectedShapes(), add);
    for (const auto& [storyId, ranges] : selection.GetAllRanges())
        std::ranges::for_each(ranges, add);
    return anchors;
}

void selectShapes(WriteDocumentSession& session, const std::vector<ShapeNode*>& anchors) {
    if (anchors.empty())
        return;
    WriteSelection& selection = session.GetSelection();
    // Has to come before the loop, which only adds.
    clearSelection(selection);
    selection.SetType(WriteSelection::SHAPES);
    selection.SetFocusedTextBox(-1);
    for (const ShapeNode* anchor : anchors) {
        const Range range = getShapeRange(*session.GetDocument(), *anchor);
        selection.AddRange(new Range(range), true);
        // A second copy, as each list owns its ranges.
        selection.GetSelectedShapes().push_back(std::make_unique<Range>(range));
    }
}

void putCaret(WriteDocumentSession& session, int storyId, int offset) {
    WriteSelection& selection = session.GetSelection();
    selectRange(selection, {storyId, offset, offset, Range::FORWARD, Range::FORWARD, -1, -1});
    const qro_write::Document& document = *session.GetDocument();
    const qro_drawing::Shape* box = findShapeOfText(document, *document.GetStory(storyId));
    // Text outside shapes gives -1, so no text box keeps the focus from before.
    selection.SetFocusedTextBox(box ? box->GetShapeId() : -1);
}

}  // namespace qro_write_ctrl
