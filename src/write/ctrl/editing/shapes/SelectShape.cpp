/*
 * Selects shapes by a point or by a rectangle of the view. Both actions turn view coordinates into
 * the page flow and ask the layout what lies there, with the layout tree locked. They then change
 * the selection of the session and finish once the lock is released. A point is resolved from the
 * view to the model; for a rectangle, the anchors on its pages are collected first and each is
 * resolved from the model to the view.
 */
#include "write/ctrl/editing/shapes/SelectShape.h"

#include <algorithm>
#include <mutex>
#include <optional>

#include "text/nodes/TextBoxNode.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/layout/query/V2MParam.h"
#include "write/ctrl/navigation/CaretQueries.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_write::ShapeNode;

namespace {

// Replaces the whole selection by what was hit. Ranges are copied, because the hit is a local of
// the caller and ends with it. The focused text box comes along, so a hit in text leaves the caret
// in that box.
void selectHit(WriteSelection& selection, const V2MParam& hit) {
    clearSelection(selection);
    selection.SetType(hit.result.GetType());
    selection.AddRange(new Range(*hit.result.GetFocusRange()), true);
    for (const auto& shape : hit.result.GetSelectedShapes())
        selection.GetSelectedShapes().push_back(std::make_unique<Range>(*shape));
    selection.SetFocusedTextBox(hit.result.GetFocusedTextBox());
}

// The anchor of the shape, or of the one whose text was hit: that is where the caret stands.
ShapeNode* findHitAnchor(const qro_write::Document& document, const Range& hit) {
    const qro_write::Story* story = document.GetStory(hit.storyId);
    // A hit inside text has no shape id, and its story is the text box. The way back to the shape
    // then leads through the root node of that story.
    if (hit.shapeId < 0 && story && story->GetType() == qro_text::NODE_TEXTBOX)
        return static_cast<const qro_text::TextBoxNode*>(story->GetRootNode())->GetShapeNode();
    return GetShapeNode(document, hit, true);
}

// Adds the shape to those that are selected, or takes it away. The last one leaves a caret.
void toggle(WriteDocumentSession& session, ShapeNode& hit) {
    const Range range = getShapeRange(*session.GetDocument(), hit);
    std::vector<ShapeNode*> anchors = getSelectedAnchors(session);
    // Anchors are compared by address, so this is the same node and not just one with an equal id.
    const auto known = std::ranges::find(anchors, &hit);
    if (known == anchors.end()) {
        anchors.push_back(&hit);
        selectShapes(session, anchors);
        return;
    }
    anchors.erase(known);
    if (anchors.empty()) {
        // With A and B selected, a hit on B leaves A and a second hit on A leaves nothing. An
        // empty list can't be selected, so a caret goes to a valid offset by the anchor.
        putCaret(session, range.storyId, GetValidOffset(range, true, *session.GetDocument()));
    } else {
        selectShapes(session, anchors);
        // The focus may have been on the shape that just left, so it moves to the first range that
        // remains.
        session.GetSelection().MoveFocusFirstRange(range.storyId);
    }
}

// The anchors in a story that pages show.
std::vector<ShapeNode*> findAnchors(const PageFlowLayout& pages, const qro_write::Story& story,
                                    int firstPage, int lastPage) {
    // Outside the body, positions don't follow the pages, so all anchors of the story are
    // candidates.
    if (story.GetType() != qro_text::NODE_BODY)
        return story.GetShapeNodeList();
    // If pages start at 0, 1200 and 2500, the first two give start 0 and length 2500. After the
    // last page there is no next one, and the end of the story closes the range.
    const int start = pages.GetPage(firstPage)->GetStartPosition();
    const PageLayout* next = pages.GetPage(lastPage + 1);
    const int end =
        next ? next->GetStartPosition() : static_cast<int>(story.GetRootNode()->GetSize());
    const auto found = story.FindShapeNodes(start, end - start);
    return found ? *found : std::vector<ShapeNode*>();
}

// Where the shape is drawn, in the page flow.
std::optional<qro_graphics::Rect> findPlace(WriteDocumentSession& session, const ShapeNode& anchor,
                                            int firstPage) {
    // The query runs from the model to the view and leaves the shape in its context. Without shape
    // info the shape has no place, and the caller leaves it out.
    M2VParam query(session, getShapeRange(*session.GetDocument(), anchor), false);
    session.GetDocumentView()->GetPageFlowLayout()->ModelToView(query, firstPage, true);
    const ShapeInfo* info = query.context.GetShapeInfo();
    return info ? std::optional(info->bounds) : std::nullopt;
}

// Edges count: an area from 0 to 10 touches a shape that begins at 10. An area without width or
// height can still meet a shape.
bool touch(const qro_graphics::Rect& a, const qro_graphics::Rect& b) {
    return a.x <= b.x + b.width && b.x <= a.x + a.width && a.y <= b.y + b.height &&
           b.y <= a.y + a.height;
}

}  // namespace

bool SelectShape::Run(const ActionRequest& request, float x, float y, bool multiple) {
    WriteDocumentSession& session = request.session;
    int shapeId = -1;
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        const WriteDocumentView& view = *session.GetDocumentView();
        if (!view.GetPageFlowLayout())
            return false;
        const qro_graphics::Point point = toPageFlow(view, x, y);
        V2MParam hit(session, point.x, point.y, view.GetZoom());
        // Several shapes are selected as a whole, whatever is in them.
        hit.enterTextBoxes = !multiple;
        view.GetPageFlowLayout()->ViewToModel(hit, view.GetFirstVisiblePageIndex());
        // A hit in the text of a shape counts as well, as it reports a focused text box instead of
        // a selection of shapes.
        const bool isShape =
            hit.result.GetType() == WriteSelection::SHAPES || hit.result.GetFocusedTextBox() >= 0;
        if (!isShape || !hit.context.GetShapeInfo())
            return false;
        // The id is kept outside the block, because the hit ends with the lock and finishing needs
        // the id afterwards.
        shapeId = hit.context.GetShapeInfo()->id;
        if (!multiple)
            selectHit(session.GetSelection(), hit);
        else if (ShapeNode* anchor =
                     findHitAnchor(*session.GetDocument(), *hit.result.GetFocusRange()))
            toggle(session, *anchor);
        else
            return false;
        // This comes after the selection has been replaced or toggled, and records the page on
        // which the hit was found.
        session.GetSelection().SetAdjacentPageIndex(hit.context.pageIndex);
    }
    finishSelectingShapes(request, shapeId);
    return true;
}

bool SelectIntersectedShapes::Run(const ActionRequest& request, float x, float y, float width,
                                  float height) {
    WriteDocumentSession& session = request.session;
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        const WriteDocumentView& view = *session.GetDocumentView();
        const WriteSelection& selection = session.GetSelection();
        const PageFlowLayout* pages = view.GetPageFlowLayout();
        const Range* focus = selection.GetFocusRange();
        // Only the story with the focus is searched, so without a focus range there is nothing to
        // select from.
        const qro_write::Story* story =
            focus ? session.GetDocument()->GetStory(focus->storyId) : nullptr;
        if (!pages || pages->GetChildCount() == 0 || !story)
            return false;
        // Both corners are converted, and the size is taken from their difference, so it is in
        // page flow units like the bounds of the shapes.
        const qro_graphics::Point corner = toPageFlow(view, x, y);
        const qro_graphics::Point opposite = toPageFlow(view, x + width, y + height);
        const qro_graphics::Rect area(corner.x, corner.y, opposite.x - corner.x,
                                      opposite.y - corner.y);
        // The pages at the upper and lower edge limit the candidates before any of them is looked
        // up in the layout.
        const int firstPage = WriteDocumentView::CalculatePageIndex(*pages, 0, area.y);
        const auto candidates = findAnchors(
            *pages, *story, firstPage,
            WriteDocumentView::CalculatePageIndex(*pages, firstPage, area.y + area.height));
        if (candidates.empty())
            return false;
        std::vector<ShapeNode*> anchors;
        std::ranges::copy_if(candidates, std::back_inserter(anchors), [&](const ShapeNode* anchor) {
            // Inline shapes are dropped first, which also spares them the layout query.
            if (anchor->GetShapePosition().GetWrapType() == qro_write::ShapePositionValue::INLINE)
                return false;
            const auto place = findPlace(session, *anchor, firstPage);
            return place && touch(area, *place);
        });
        // The shapes that were met replace the selection. If there are none, selected shapes give
        // way to a caret at their first range, while a selection of another kind stays. The answer
        // is true in all these cases.
        if (!anchors.empty())
            selectShapes(session, anchors);
        else if (selection.GetType() == WriteSelection::SHAPES)
            putCaret(session, story->GetId(),
                     GetValidOffset(**selection.GetRanges(story->GetId())->begin(), true,
                                    *session.GetDocument()));
    }
    // There is no single shape that was hit, so -1 stands in for the id.
    finishSelectingShapes(request, -1);
    return true;
}

}  // namespace qro_write_ctrl
