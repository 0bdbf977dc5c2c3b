/*
 * Connects shapes with the text they are anchored in and the pages that show them. Two functions
 * look an id up in the selection, one finds where a shape is shown, and the last turns a point of
 * the view into an anchor and a rectangle. That one goes both ways through the layout: from the
 * point to a position, and from the position it settles on back to a place.
 */
#include "write/ctrl/navigation/ShapeRanges.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/layout/query/V2MParam.h"
#include "write/ctrl/session/Relayout.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/formats/AnchorValue.h"

namespace qro_write_ctrl {

using qro_write::AnchorValue;

namespace {

// Looks through the ranges of all stories without stopping at a match, so the last one found
// counts. The pointer leads into the selection and mustn't be used after its ranges have changed.
const Range* findShape(const WriteSelection& selection, int shapeId) {
    const Range* found = nullptr;
    for (const auto& [storyId, ranges] : selection.GetAllRanges()) {
        const auto range =
            std::ranges::find(ranges, shapeId, [](const auto& item) { return item->shapeId; });
        if (range != ranges.end())
            found = range->get();
    }
    return found;
}

// Of the paragraph at the position; on a later page that the paragraph goes on to, that page's.
int findParagraphStart(const qro_write::Story& story, const PageLayout& page, int position) {
    const qro_text::CompositeNode& root = *story.GetRootNode();
    const int last = static_cast<int>(root.GetSize()) - 1;
    // A position behind the last character is in no paragraph: with a size of 50, 50 is looked up
    // as 49.
    const qro_text::ParagraphNode* paragraph = GetParagraphNode(root, std::min(position, last));
    const int start = paragraph ? qro_text::NodeUtils::GetAbsStart(*paragraph) : position;
    // A paragraph from 100 that goes on to a page starting at 140 gives 140, so the anchor stays
    // on the page that was hit. Other stories keep the paragraph's own start.
    const bool beganBefore = story.GetType() == qro_text::NODE_BODY &&
                             start < page.GetStartPosition() &&
                             !GetCrossTableLayoutRef(page, true, true);
    return beganBefore ? page.GetStartPosition() : start;
}

}  // namespace

// Leaves the range as it was if the shape isn't selected.
bool findShapeRange(const WriteSelection& selection, int shapeId, Range& range) {
    const Range* found = findShape(selection, shapeId);
    if (found)
        range = *found;
    return found;
}

bool containsShape(const WriteSelection& selection, int shapeId) {
    return findShape(selection, shapeId);
}

std::optional<ShownShape> findShownShape(WriteDocumentSession& session, const Range& range) {
    PageFlowLayout* pages = session.GetDocumentView()->GetPageFlowLayout();
    if (!pages)
        return std::nullopt;
    M2VParam query(session, range, false);
    // Begins at the page next to the selection, as a shape in a header is shown on many pages; a
    // negative index counts as 0.
    pages->ModelToView(query, std::max(session.GetSelection().GetAdjacentPageIndex(), 0), true);
    const ShapeInfo* info = query.context.GetShapeInfo();
    if (!info)
        return std::nullopt;
    return ShownShape{*info, query.context.columnOrigin, query.context.paragraph.origin,
                      query.context.pageIndex};
}

bool GetAnchorLocation(WriteDocumentSession& session, const AnchorRequest& request, Range& anchor,
                       qro_graphics::Rect& place) {
    const WriteDocumentView& view = *session.GetDocumentView();
    PageFlowLayout* pages = view.GetPageFlowLayout();
    if (!pages)
        return false;
    V2MParam hit(session, request.x, request.y, view.GetZoom());
    hit.snapToNextPage = true;
    hit.searchNotes = false;
    hit.selectShapes = request.selectShapes;
    hit.enterTextBoxes = request.enterTextBoxes;
    pages->ViewToModel(hit, view.GetFirstVisiblePageIndex());
    const Range* found = hit.result.GetFocusRange();
    const qro_write::Story* story =
        found ? session.GetDocument()->GetStory(found->storyId) : nullptr;
    if (!story)
        return false;

    // Written as soon as a story was hit, so the caller may find it changed even if the answer is
    // false in the end.
    anchor = *found;
    const PageLayout& page = *pages->GetPage(hit.context.pageIndex);
    if (request.verticalRelativeFrom == AnchorValue::PAGE) {
        // Page positions count in the body's text, so an anchor in any other story goes to its
        // start.
        anchor.start = anchor.end =
            story->GetType() == qro_text::NODE_BODY ? page.GetStartPosition() : 0;
    } else if (request.verticalRelativeFrom == AnchorValue::PARAGRAPH) {
        anchor.start = anchor.end = findParagraphStart(*story, page, found->GetLow());
    }

    M2VParam query(session, anchor.storyId, anchor.GetLow(), true);
    // Searches from the page that was hit, so that a repeated header gives the place of the copy
    // under the point.
    pages->ModelToView(query, hit.context.pageIndex, true);
    // The caret's rectangle is the basis. Only the coordinates measured from a column, page or
    // paragraph are replaced by that origin; the size remains the caret's.
    place = query.caretRect;
    if (request.horizontalRelativeFrom == AnchorValue::COLUMN)
        place.x = query.context.columnOrigin.x;
    if (request.verticalRelativeFrom == AnchorValue::PAGE)
        place.y = query.context.pageOrigin.y;
    else if (request.verticalRelativeFrom == AnchorValue::PARAGRAPH)
        place.y = query.context.paragraph.origin.y;
    return query.IsSuccess();
}

}  // namespace qro_write_ctrl
