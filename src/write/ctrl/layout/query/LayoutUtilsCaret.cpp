/*
 * Finds where the caret stands on the page and which text box a query is aimed at. One
 * GetDotLayoutInfo runs a model-to-view query from the focus and passes it to the other, which
 * stores rectangle and page in the selection; GetVisibleDotPageIndex reads them from there. The
 * two FindTextBoxLayout walk the same tree of floating shapes, groups and auto shapes, one by the
 * story wanted, the other by the point. Both leave the origin and shape id of the box they find in
 * the query.
 */
#include "write/ctrl/layout/LayoutUtils.h"

#include "base/environment/Environment.h"
#include "drawing/ctrl/layout/ShapeLayout.h"
#include "drawing/ctrl/layout/ShapeTextBoxLayout.h"
#include "drawing/model/Shape.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/floating/FloatingShapeLayout.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/layout/query/V2MParam.h"

namespace qro_write_ctrl {

using qro_ctrl::AbstractLayout;
using qro_ctrl::LayoutType;

// The selection keeps its former rectangle and page when neither side of the new one is positive.
// A caret 0 wide and 240 high is still stored.
void LayoutUtils::GetDotLayoutInfo(PagedSession& session, const M2VParam& query) {
    if (query.dotRect.width <= 0 && query.dotRect.height <= 0)
        return;
    session.GetSelection().SetDotRectangle(query.dotRect);
    session.GetSelection().SetDotPageIndex(query.context.pageIndex);
}

void LayoutUtils::GetDotLayoutInfo(PagedSession& session) {
    PageFlowLayout* pages = session.GetDocumentView()->GetPageFlowLayout();
    const WriteSelection& selection = session.GetSelection();
    const int pageIndex = selection.GetAdjacentPageIndex();
    const Range* focus = selection.GetFocusRange();
    if (!focus || !pages || !pages->GetPage(pageIndex))
        return;
    M2VParam query(session, focus->storyId, focus->end, focus->endBias == Range::FORWARD);
    // The last argument is true for a range that runs forwards or is empty, as from 5 to 5, and
    // false for one from 9 to 5.
    pages->ModelToView(query, pageIndex, focus->end >= focus->start);
    GetDotLayoutInfo(session, query);
}

// Gives -1 when there is no caret rectangle, when the selection's adjacent page isn't laid out, or
// when the rectangle is out of view.
int LayoutUtils::GetVisibleDotPageIndex(PagedSession& session) {
    const WriteDocumentView& view = *session.GetDocumentView();
    const PageFlowLayout* pages = view.GetPageFlowLayout();
    const WriteSelection& selection = session.GetSelection();
    const qro_graphics::Rect* dot = selection.GetDotRectangle();
    if (!dot || !pages || !pages->GetPage(selection.GetAdjacentPageIndex()))
        return -1;
    return view.IsVisible(*dot) ? selection.GetDotPageIndex() : -1;
}

AbstractLayout* LayoutUtils::FindTextBoxLayout(AbstractLayout* layout, M2VParam& query) {
    if (!layout)
        return nullptr;
    const auto origin = query.context.PushOrigin(*layout);
    switch (layout->GetType()) {
        case LayoutType::FLOATING_SHAPE:
            return FindTextBoxLayout(static_cast<FloatingShapeLayout*>(layout)->GetShapeLayout(),
                                     query);
        case LayoutType::GROUP_SHAPE: {
            const auto& group = static_cast<const qro_ctrl::CompositeLayout&>(*layout);
            // A child without the wanted story doesn't end the search; the next one down is tried.
            for (int index = group.GetChildCount() - 1; index >= 0; --index) {
                if (AbstractLayout* text = FindTextBoxLayout(group.GetChild(index), query))
                    return text;
            }
            return nullptr;
        }
        case LayoutType::AUTO_SHAPE:
            break;
        default:
            return nullptr;
    }

    const auto& shapeLayout = static_cast<const qro_drawing_ctrl::ShapeLayout&>(*layout);
    const qro_drawing::Shape& shape = shapeLayout.GetShape();
    AbstractLayout* text = shapeLayout.GetChild(0);
    if (!text || text->GetType() != LayoutType::SHAPE_TEXT_BOX ||
        !query.IsShownBy(query.GetNextTextBoxId(),
                         static_cast<qro_drawing_ctrl::ShapeTextBoxLayout*>(text)->GetStoryId()))
        return nullptr;
    // Of linked boxes, each shows a part of the text.
    const bool isLinked =
        shape.GetPreviousLinkedTextBox() >= 0 || shape.GetNextLinkedTextBox() >= 0;
    // When the next box is the query's last, a linked shape must also have the wanted shape id,
    // since the story alone fits more than one box.
    if (isLinked && query.IsNextTextBoxLast() && shape.GetShapeId() != query.shapeId)
        return nullptr;
    // The origin includes this shape by now, but goes back to its former value when the function
    // returns, so it is copied here.
    query.textBoxOrigin = query.context.origin;
    query.context.textBoxShapeId = shape.GetShapeId();
    return text;
}

AbstractLayout* LayoutUtils::FindTextBoxLayout(AbstractLayout* layout, V2MParam& query) {
    if (!layout)
        return nullptr;
    // This comes before the layout's own place is pushed, because its bounds are relative to its
    // parent. The text further down is asked after the push for the same reason.
    const bool isHit = layout->Contains(query);
    const auto place = query.PushPlace(*layout);
    if (layout->GetType() == LayoutType::AUTO_SHAPE) {
        const auto& shape = static_cast<const qro_drawing_ctrl::ShapeLayout&>(*layout);
        AbstractLayout* text = shape.GetChild(0);
        // The text of a turned shape may stand out of its frame.
        if (!text || text->GetType() != LayoutType::SHAPE_TEXT_BOX ||
            !(isHit || text->Contains(query)))
            return nullptr;
        query.textBoxOrigin = query.context.origin;
        query.context.textBoxShapeId = shape.GetShape().GetShapeId();
        return text;
    }
    if (!isHit)
        return nullptr;
    if (layout->GetType() == LayoutType::FLOATING_SHAPE)
        return FindTextBoxLayout(static_cast<FloatingShapeLayout*>(layout)->GetShapeLayout(),
                                 query);
    if (layout->GetType() != LayoutType::GROUP_SHAPE)
        return nullptr;
    // The uppermost shape that holds the point.
    const auto& group = static_cast<const qro_ctrl::CompositeLayout&>(*layout);
    // The first child hit settles the answer: if it has no text box, the result is null and the
    // shapes beneath aren't tried.
    for (int index = group.GetChildCount() - 1; index >= 0; --index) {
        if (group.GetChild(index)->Contains(query))
            return FindTextBoxLayout(group.GetChild(index), query);
    }
    return nullptr;
}

}  // namespace qro_write_ctrl
