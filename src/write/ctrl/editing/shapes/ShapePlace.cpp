/*
 * Works out the story, offset and position for a new shape, without inserting anything. Starting
 * from the selection, a shape in line with the text needs just an offset, while a floating one
 * goes beside a selected floating shape or else to the paragraph of the caret, with the layout
 * giving its height. Starting from a point, the layout gives both the anchor and the origin that
 * the offsets count from. When the layout has no answer, the place comes back with what is known
 * so far.
 */
#include "write/ctrl/editing/shapes/ShapePlace.h"

#include <algorithm>

#include "drawing/model/Shape.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/navigation/ShapeRanges.h"
#include "write/ctrl/session/Relayout.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_write::ShapePosition;
using qro_write::ShapePositionValue;

namespace {

bool isFloating(const ShapePosition& position) {
    return position.GetWrapType() != ShapePositionValue::INLINE;
}

// The only one selected; null for any other selection.
const qro_write::ShapeNode* findSelectedFloatingShape(const WriteDocumentSession& session,
                                                      const qro_write::Story& story) {
    const WriteSelection& selection = session.GetSelection();
    const WriteSelection::Ranges* ranges = selection.GetRanges(story.GetId());
    if (selection.GetType() != WriteSelection::SHAPES || !ranges || ranges->size() != 1)
        return nullptr;
    const qro_write::ShapeNode* anchor = GetShapeNode(story, (*ranges->begin())->GetLow());
    // An inline shape has no offsets worth copying, so it counts as no floating shape and the
    // paragraph of the caret is used instead.
    return anchor && isFloating(anchor->GetShapePosition()) ? anchor : nullptr;
}

// The high end of the focus puts the shape behind selected text. Selected cells use the start of
// their first range instead. Apart from cells, the result stays in front of the story's last
// character: in a story of size 10 it is at most 9.
int findInlineOffset(const WriteSelection& selection, const qro_write::Story& story) {
    const Range& focus = *selection.GetFocusRange();
    const WriteSelection::Ranges* ranges = selection.GetRanges(focus.storyId);
    if (selection.GetType() == WriteSelection::CELLS && ranges)
        return (*ranges->begin())->GetLow();
    const int end = static_cast<int>(story.GetRootNode()->GetSize());
    return std::min(focus.GetHigh(), end - 1);
}

}  // namespace

// Origins and offsets go together, since an offset means nothing without what it counts from.
// Wrapping and the rest of the copy stay its own.
void moveBeside(const ShapePosition& original, ShapePosition& copy) {
    copy.SetHorizontalRelativeFrom(original.GetHorizontalRelativeFrom());
    copy.SetVerticalRelativeFrom(original.GetVerticalRelativeFrom());
    copy.SetXOffset(original.GetXOffset());
    copy.SetYOffset(original.GetYOffset());
    copy.SetXOffsetIsPercentage(original.GetXOffsetIsPercentage());
    copy.SetYOffsetIsPercentage(original.GetYOffsetIsPercentage());
    moveAside(copy);
}

// Offsets of 1000 and 500 become 1250 and 750. A percentage is left alone, as a length can't be
// added to it.
void moveAside(ShapePosition& position) {
    constexpr float DISTANCE = 250;
    if (!position.GetXOffsetIsPercentage())
        position.SetXOffset(position.GetXOffset() + DISTANCE);
    if (!position.GetYOffsetIsPercentage())
        position.SetYOffset(position.GetYOffset() + DISTANCE);
}

// Needs a focus range whose story exists; both are used without a check.
ShapePlace findPlaceAtSelection(WriteDocumentSession& session, const qro_drawing::Shape& shape,
                                const ShapePosition& position) {
    const WriteSelection& selection = session.GetSelection();
    const Range& focus = *selection.GetFocusRange();
    const qro_write::Story& story = *session.GetDocument()->GetStory(focus.storyId);
    ShapePlace place{story.GetId(), focus.GetLow(), position};
    if (!isFloating(position)) {
        place.offset = findInlineOffset(selection, story);
        return place;
    }
    // Asked before the layout, which isn't needed here: the new anchor goes in front of the
    // selected one, and the position is copied from it.
    if (const qro_write::ShapeNode* selected = findSelectedFloatingShape(session, story)) {
        place.offset = qro_text::NodeUtils::GetAbsStart(*selected);
        moveBeside(selected->GetShapePosition(), place.position);
        return place;
    }

    const int last = static_cast<int>(story.GetRootNode()->GetSize()) - 1;
    // A caret behind the last character is pulled back, so that the lookups get an offset inside
    // the story.
    const int caret = std::min(focus.GetLow(), last);
    const qro_text::ParagraphNode* paragraph = GetParagraphNode(story, caret);
    place.offset = paragraph ? qro_text::NodeUtils::GetAbsStart(*paragraph) : caret;
    PageFlowLayout& pages = *session.GetDocumentView()->GetPageFlowLayout();
    M2VParam query(session, story.GetId(), caret, true);
    // A negative page index counts as the first page.
    pages.ModelToView(query, std::max(selection.GetAdjacentPageIndex(), 0), true);
    // The anchor at the paragraph is kept then, with the position as it was passed in.
    if (!query.IsSuccess())
        return place;
    const LayoutParamContext& found = query.context;
    // Brings the right edges together: a shape of 3000 in a paragraph of 9000 gets an offset of
    // 6000.
    if (found.paragraphRightToLeft)
        place.position.SetXOffset(found.paragraph.width - shape.GetBounds().width);
    // The height of the caret's line within its paragraph: with the line at 2400 and the paragraph
    // at 1800 it is 600. This replaces the offset passed in.
    place.position.SetYOffset(found.line.origin.y - found.paragraph.origin.y);
    // The shape belongs to the page with the caret, even if the paragraph began before.
    const PageLayout* page = pages.GetPage(found.pageIndex);
    // Example: a paragraph from 100 on, with the caret on a page that starts at 250, gets its
    // anchor at 250. Only offsets in the body are compared with the start of a page, and a page
    // for which a cross table is found keeps the start of the paragraph.
    if (page && story.GetType() == qro_text::NODE_BODY && place.offset < page->GetStartPosition() &&
        !GetCrossTableLayoutRef(*page, true, true))
        place.offset = page->GetStartPosition();
    return place;
}

ShapePlace findPlaceAtPoint(WriteDocumentSession& session, float x, float y,
                            const ShapePosition& position) {
    const WriteDocumentView& view = *session.GetDocumentView();
    // The start of the main story, with the position unchanged, is the answer when no anchor is
    // found at the point.
    ShapePlace place{session.GetDocument()->GetMainStory()->GetId(), 0, position};
    Range anchor;
    qro_graphics::Rect origin;
    if (!GetAnchorLocation(
            session,
            {x, y, position.GetHorizontalRelativeFrom(), position.GetVerticalRelativeFrom()},
            anchor, origin))
        return place;
    // A selection of its own, as the adjustment works on one; that of the session isn't touched.
    // Story and offset are read after the adjustment, since it may change the story.
    WriteSelection found;
    found.AddRange(new Range(anchor), true);
    adjustHeaderFooterInstanceToOriginalStoryId(session, found);
    place.storyId = found.GetFocusRange()->storyId;
    place.offset = found.GetFocusRange()->GetLow();
    // The corner of the view plus the offset is a point of the page flow; taking off the origin
    // makes it relative to the anchor. With the view at 5000, an offset of 300 and an origin at
    // 1440 it is 3860.
    place.position.SetXOffset(position.GetXOffset() + static_cast<float>(view.GetTwipX()) -
                              origin.x);
    place.position.SetYOffset(position.GetYOffset() + static_cast<float>(view.GetTwipY()) -
                              origin.y);
    return place;
}

}  // namespace qro_write_ctrl
