#include "write/ctrl/navigation/CaretPlacement.h"

#include <algorithm>
#include <cmath>
#include <mutex>
#include <optional>

#include "base/Saturate.h"
#include "base/environment/Environment.h"
#include "common/graphics/Rect.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/session/MissingPages.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

using qro_ctrl::EventCode;
using qro_graphics::Point;
using qro_graphics::Rect;

namespace {

float getPixelsPerTwip(const WriteDocumentView& view) {
    const float resolution = qro_base::Environment::GetInstance()->GetScreenResolution();
    return view.GetZoom() * resolution / 1440;
}

// What the view shows, in twips of the page flow, without the very edge on the right and below.
Rect getVisibleArea(const WriteDocumentView& view) {
    constexpr float SAFE = 0.99f;
    const float scale = getPixelsPerTwip(view);
    return {static_cast<float>(view.GetTwipX()), static_cast<float>(view.GetTwipY()),
            std::trunc(view.GetWidth() / scale) * SAFE,
            std::trunc(view.GetHeight() / scale) * SAFE};
}

bool contains(const Rect& outer, const Rect& inner) {
    return outer.x <= inner.x && inner.x + inner.width <= outer.x + outer.width &&
           outer.y <= inner.y && inner.y + inner.height <= outer.y + outer.height;
}

bool overlaps(const Rect& a, const Rect& b) {
    return a.x <= b.x + b.width && b.x <= a.x + a.width && a.y <= b.y + b.height &&
           b.y <= a.y + a.height;
}

Rect unite(const Rect& a, const Rect& b) {
    const float x = std::min(a.x, b.x);
    const float y = std::min(a.y, b.y);
    return {x, y, std::max(a.x + a.width, b.x + b.width) - x,
            std::max(a.y + a.height, b.y + b.height) - y};
}

void notify(WriteDocumentSession& session, qro_ctrl::ActionListeners& listeners,
            EventCode::Enum code, std::optional<int> value = std::nullopt) {
    qro_ctrl::ActionEvent event(code, session.GetDocumentType(), session.GetDocumentId());
    if (value)
        event.AddInt32(&*value);
    qro_ctrl::notifyActionEnded(event, listeners);
}

struct Place {
    Rect rectangle;
    int pageIndex;
};

// Where a position of the focus range's story, or its selected shape, appears.
std::optional<Place> findPlace(WriteDocumentSession& session, const Range& range, int position,
                               bool forward, int startPage) {
    PageFlowLayout& pages = *session.GetDocumentView()->GetPageFlowLayout();
    M2VParam query(session, range.storyId, position, forward);
    query.shapeId = range.shapeId;
    pages.ModelToView(query, startPage, true);
    const auto* shape = query.context.GetShapeInfo();
    if (session.GetSelection().GetType() == WriteSelection::SHAPES && shape)
        return Place{shape->bounds, query.context.pageIndex};
    if (!query.IsSuccess())
        return std::nullopt;
    return Place{query.caretRect, query.context.pageIndex};
}

// The page at which a search begins; -1 when there is none.
int getStartPage(const WriteDocumentSession& session, int storyId, int pageIndex, bool stepBack) {
    const auto& view = *const_cast<WriteDocumentSession&>(session).GetDocumentView();
    const PageFlowLayout* pages = view.GetPageFlowLayout();
    const qro_write::Story* story =
        const_cast<WriteDocumentSession&>(session).GetDocument()->GetStory(storyId);
    if (!pages || !story)
        return -1;
    const int current = std::max(session.GetSelection().GetAdjacentPageIndex(), 0);
    int page = pageIndex < 0 ? current : pageIndex;
    if (story->GetType() == qro_text::NODE_HEADER || story->GetType() == qro_text::NODE_FOOTER)
        page = current;
    else if (stepBack && page > 0)
        --page;
    const PageLayout* layout = pages->GetPage(page);
    return layout && layout->HasFlag(PageLayout::BLANK) ? page - 1 : layout ? page : -1;
}

// The view's new corner, so that the caret stands where it should.
Point align(const Rect& caret, const Rect& area, float zoom, CaretAlignment alignment) {
    constexpr float CENTIMETRE = 1440 / 2.54f;
    constexpr float MARGIN_SHARE = 0.15f;
    const float free = area.height - caret.height;
    const float margin = free < 0 ? 0 : std::min(free * MARGIN_SHARE, CENTIMETRE / zoom);
    const float x = caret.x - std::max(area.width - caret.width, 0.0f) / 2;
    if (alignment == CaretAlignment::NEAREST)
        alignment = caret.y < area.y ? CaretAlignment::TOP : CaretAlignment::BOTTOM;
    switch (alignment) {
        case CaretAlignment::TOP:
            return {x, caret.y - margin};
        case CaretAlignment::MIDDLE:
            return {x, caret.y - area.height / 2 + caret.height + margin};
        default:
            return {x, caret.y - area.height + caret.height + margin};
    }
}

// The smallest move that shows a changed stretch: its end, when it comes from above.
Point align(const Rect& whole, const Rect& start, const Rect& end, const Rect& area) {
    const bool fitsVertically = area.y <= whole.y && whole.y + whole.height <= area.y + area.height;
    const float free = std::max(area.width - whole.width, 0.0f) / 2;
    if (whole.y <= area.y)
        return {end.x - free, fitsVertically ? area.y : end.y};
    return {start.x - free,
            fitsVertically ? area.y : start.y + start.height - (area.height - start.height)};
}

// Just after an edit, the place may have no page yet.
void layOutFocus(WriteDocumentSession& session, qro_ctrl::ActionListeners& listeners, bool toDot) {
    std::optional<Range> focus;
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        if (session.GetSelection().GetFocusRange())
            focus = *session.GetSelection().GetFocusRange();
    }
    if (focus)
        layOutPageOf(session, listeners, focus->storyId, toDot ? focus->end : focus->start);
}

}  // namespace

void moveTo(WriteDocumentSession& session, qro_ctrl::ActionListeners& listeners,
            const Point& corner) {
    WriteDocumentView& view = *session.GetDocumentView();
    const int first = view.GetFirstVisiblePageIndex();
    const int last = view.GetLastVisiblePageIndex();
    const float scale = getPixelsPerTwip(view);
    view.MoveTo(qro_base::SaturateToInt(corner.x * scale),
                qro_base::SaturateToInt(corner.y * scale));
    notify(session, listeners, EventCode::MOVED_TO);
    session.GetDrawingCacheRequester().RequestCache(first, last);
    if (view.GetFirstVisiblePageIndex() != first)
        notify(session, listeners, EventCode::VISIBLE_PAGE_CHANGED,
               view.GetFirstVisiblePageIndex());
}

bool MoveToDotOrMark(WriteDocumentSession& session, qro_ctrl::ActionListeners& listeners,
                     bool toDot, int pageIndex, bool stepBack, CaretAlignment alignment) {
    layOutFocus(session, listeners, toDot);
    std::unique_lock lock(session.GetLayoutTreeMutex());
    WriteSelection& selection = session.GetSelection();
    const Range* focus = selection.GetFocusRange();
    const int startPage = focus ? getStartPage(session, focus->storyId, pageIndex, stepBack) : -1;
    if (startPage < 0)
        return false;
    int position = toDot ? focus->end : focus->start;
    bool forward = (toDot ? focus->endBias : focus->startBias) == Range::FORWARD;
    if (selection.GetType() == WriteSelection::TABLE ||
        selection.GetType() == WriteSelection::SHAPES) {
        // The end of a table is that of its last cell, in front of the row's.
        const bool toTableEnd = toDot && selection.GetType() == WriteSelection::TABLE;
        position = toTableEnd ? std::max(focus->GetHigh() - 2, focus->GetLow()) : focus->GetLow();
        forward = true;
    }
    // A heading that a table repeats is typed on the page where the caret stands.
    const int current = selection.GetAdjacentPageIndex();
    const int nearest = stepBack ? std::max(current, startPage) : startPage;
    auto place = findPlace(session, *focus, position, forward, nearest);
    if (nearest != startPage && (!place || place->pageIndex != nearest))
        place = findPlace(session, *focus, position, forward, startPage);
    if (!place)
        return false;
    selection.SetAdjacentPageIndex(place->pageIndex);
    LayoutUtils::GetDotLayoutInfo(session);

    const WriteDocumentView& view = *session.GetDocumentView();
    const Rect area = getVisibleArea(view);
    if (area.width <= 0 || area.height <= 0 || contains(area, place->rectangle))
        return true;
    if (selection.GetType() == WriteSelection::SHAPES && alignment == CaretAlignment::NEAREST)
        alignment = CaretAlignment::TOP;
    const Point corner = align(place->rectangle, area, view.GetZoom(), alignment);
    lock.unlock();
    moveTo(session, listeners, corner);
    return true;
}

bool MoveToChangedLocation(WriteDocumentSession& session, qro_ctrl::ActionListeners& listeners,
                           const Range& range, int pageIndex, bool stepBack) {
    std::unique_lock lock(session.GetLayoutTreeMutex());
    const int startPage = getStartPage(session, range.storyId, pageIndex, stepBack);
    if (startPage < 0)
        return false;
    const auto start = findPlace(session, range, range.GetLow(), true, startPage);
    if (!start)
        return false;
    const bool isTable = session.GetSelection().GetType() == WriteSelection::TABLE;
    const Range::Bias endBias = range.end >= range.start ? range.endBias : range.startBias;
    const auto end = findPlace(session, range, range.GetHigh() - (isTable ? 1 : 0),
                               endBias == Range::FORWARD, startPage);
    // A long change may end behind the pages that there are.
    const PageFlowLayout& pages = *session.GetDocumentView()->GetPageFlowLayout();
    const Rect missing =
        pages.IsComplete() ? start->rectangle : Rect(start->rectangle.x, pages.GetHeight(), 0, 0);
    const Rect endRectangle = end ? end->rectangle : missing;
    const Rect whole = unite(start->rectangle, endRectangle);
    session.GetSelection().SetAdjacentPageIndex(start->pageIndex);
    // Typing tells nobody of a new selection, but the caret may stand on another page now.
    LayoutUtils::GetDotLayoutInfo(session);

    const Rect area = getVisibleArea(*session.GetDocumentView());
    if (area.width <= 0 || area.height <= 0 || overlaps(area, whole))
        return false;
    const Point corner = align(whole, start->rectangle, endRectangle, area);
    lock.unlock();
    moveTo(session, listeners, corner);
    return true;
}

}  // namespace qro_write_ctrl
