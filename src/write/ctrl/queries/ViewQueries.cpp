/*
 * Answers questions about pages, zoom, the caret and the selection, mostly as rectangles. Layout
 * bounds are in document units and pass through ToScreen to become view coordinates. Places in the
 * text are found by filling an M2VParam and running ModelToView on the page flow, which needs a
 * page index to start from. The caret's rectangle is cached in the selection, so isCaretVisible
 * can change both selection and view although it reads like a plain test. Without a layout the
 * answers are empty, zero or false, or the minimum zoom.
 */
#include "write/ctrl/queries/ViewQueries.h"

#include <algorithm>
#include <cmath>

#include "base/Saturate.h"
#include "base/environment/Environment.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/pages/SectionChanges.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/navigation/CaretQueries.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/queries/SelectionQueries.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_graphics::Rect;

namespace {

const PageLayout* getPage(WriteDocumentSession& session, int index) {
    const PageFlowLayout* pages = session.GetDocumentView()->GetPageFlowLayout();
    return pages ? pages->GetPage(index) : nullptr;
}

// What the view shows of a page; empty when it shows nothing, not even an edge.
Rect clipToView(const WriteDocumentView& view, const Rect& page, bool extend) {
    const float viewWidth = std::trunc(view.GetWidth());
    const float viewHeight = std::trunc(view.GetHeight());
    // The comparisons are strict, so a page that only touches the view's border still counts as
    // shown.
    if (page.x > viewWidth || page.x + page.width < 0 || page.y > viewHeight ||
        page.y + page.height < 0)
        return {};
    const float left = std::max(page.x, 0.0f);
    const float top = std::max(page.y, 0.0f);
    const float right = page.x + page.width;
    const float bottom = page.y + page.height;
    // Left and top are cut in either case, and extend spares only the right and bottom. In a view
    // of 400 by 600, a page of 300 by 400 at (-20, 500) gives (0, 500, 280, 100), or a height of
    // 400 with extend.
    return {left, top, (extend ? right : std::min(right, viewWidth)) - left,
            (extend ? bottom : std::min(bottom, viewHeight)) - top};
}

// Whether a caret may stand on what lies at a position, and it is shown.
bool isShown(const qro_write::Story& story, int position, const qro_text::Node& leaf,
             qro_write::Document& document) {
    // Field instructions are looked up by position, because they may consist of ordinary runs that
    // the other two tests let through.
    return IsValidRun(&leaf) && !isHidden(leaf, document) &&
           !story.GetFieldManager().FindFieldsOfInstruction(position, 1);
}

// The nearest edge of shown text from a position on; the position itself when there is none.
int findShownEdge(const qro_write::Story& story, int position, bool forward,
                  qro_write::Document& document) {
    const qro_text::CompositeNode& root = *story.GetRootNode();
    const int size = static_cast<int>(root.GetSize());
    // Walks leaf by leaf instead of position by position. From a hidden leaf at 10 with size 5,
    // the next position is 15 going forward and 9 going back, which is the last position of the
    // leaf before. Leaving the story at either side ends the walk.
    for (int at = position; at >= 0 && at < size;) {
        const qro_text::Node* leaf = root.GetChildNode(at, qro_text::NODE_NONE);
        if (!leaf)
            break;
        if (isShown(story, at, *leaf, document))
            return at;
        const int start = qro_text::NodeUtils::GetAbsStart(*leaf);
        at = forward ? start + static_cast<int>(leaf->GetSize()) : start - 1;
    }
    return position;
}

}  // namespace

int getTotalPageCount(WriteDocumentSession& session) {
    return session.GetDocumentView()->GetPageCount();
}

int getCurrentPage(WriteDocumentSession& session) {
    // A negative index means that no page was found this way, and the first visible page is used
    // instead.
    const int page = LayoutUtils::GetVisibleDotPageIndex(session);
    const int last = getTotalPageCount(session) - 1;
    // The upper bound is raised to 0 because std::clamp requires bounds in order, and last is -1
    // when there are no pages.
    return page >= 0 ? page
                     : std::clamp(session.GetDocumentView()->GetFirstVisiblePageIndex(), 0,
                                  std::max(last, 0));
}

Rect getPageBounds(WriteDocumentSession& session, int index) {
    const PageLayout* page = getPage(session, index);
    return page ? page->GetBounds() : Rect();
}

Rect getLayoutBounds(WriteDocumentSession& session) {
    const PageFlowLayout* pages = session.GetDocumentView()->GetPageFlowLayout();
    return pages && pages->GetChildCount() > 0 ? pages->GetBounds() : Rect();
}

float getLayoutHeightOnScreen(WriteDocumentSession& session) {
    // Taken through ToScreen so that the height follows the current zoom. Without pages an empty
    // rectangle is converted.
    return session.GetDocumentView()->ToScreen(getLayoutBounds(session)).height;
}

std::vector<Rect> getPagesOnScreen(WriteDocumentSession& session, bool extend) {
    const WriteDocumentView& view = *session.GetDocumentView();
    const PageFlowLayout* pages = view.GetPageFlowLayout();
    std::vector<Rect> visible;
    // Answers whether to go on. Blank pages have no place.
    const auto add = [&](int index) {
        Rect bounds = pages->GetChild(index)->GetBounds();
        if (bounds.width <= 0)
            return true;
        // Page bounds are relative to the page flow, so its own offset is added before they are
        // converted.
        bounds.x += pages->GetX();
        bounds.y += pages->GetY();
        const Rect shown = clipToView(view, view.ToScreen(bounds), extend);
        if (shown == Rect())
            return false;
        visible.push_back(shown);
        return true;
    };
    const int count = pages ? pages->GetChildCount() : 0;
    // May equal count, in which case the second loop does nothing. Without a layout count is 0 and
    // neither loop runs, so add never touches the null pointer.
    const int first = std::clamp(view.GetFirstVisiblePageIndex(), 0, count);
    // Goes back from the first visible page and then forward from it, each time until a page lies
    // outside the view, which avoids visiting the whole document. The result isn't in page order:
    // with first at 3 it may hold pages 2, 1, 3, 4.
    for (int index = first - 1; index >= 0 && add(index);)
        --index;
    for (int index = first; index < count && add(index);)
        ++index;
    return visible;
}

float getFittedZoom(WriteDocumentSession& session) {
    const WriteDocumentView& view = *session.GetDocumentView();
    const qro_ctrl::AbstractLayout* content = view.GetContentLayout();
    // Also keeps the division below from having a width of 0.
    if (!content || content->GetWidth() <= 0)
        return WriteDocumentView::MINIMUM_ZOOM;
    const float resolution = qro_base::Environment::GetInstance()->GetScreenResolution();
    // Converts the view's width from pixels to twips, 1440 to the inch, and divides by the
    // content's width. At a resolution of 96, 816 pixels are 816 * 1440 / 96 = 12240 twips, so
    // content of that width gives a zoom of 1.
    return std::trunc(view.GetWidth()) * 1440 / resolution / content->GetWidth();
}

const qro_write::SectionProperties* getActiveSectionProperties(WriteDocumentSession& session) {
    // A section found from the selection takes precedence. The page next to the selection is the
    // fallback.
    if (const qro_write::SectionProperties* selected = FindSelectedSection(session))
        return selected;
    const PageLayout* page = getPage(session, session.GetSelection().GetAdjacentPageIndex());
    return page ? page->GetSectionProperties() : nullptr;
}

bool getHeaderFooterOption(WriteDocumentSession& session, int option) {
    if (!session.GetDocumentView()->GetPageFlowLayout())
        return false;
    // Any option but 0 asks for different even and odd pages, a setting of the whole document.
    // Option 0 asks for a different first page, which belongs to the section of the current page.
    if (option != 0)
        return session.GetDocument()->GetDocProperties().GetEvenAndOddHeaders();
    const int last = std::max(getTotalPageCount(session) - 1, 0);
    const PageLayout* page =
        getPage(session, std::clamp(session.GetSelection().GetAdjacentPageIndex(), 0, last));
    return page && page->GetSectionProperties() && page->GetSectionProperties()->GetTitlePage();
}

bool isCaretVisible(WriteDocumentSession& session) {
    WriteSelection& selection = session.GetSelection();
    const Range* focus = selection.GetFocusRange();
    WriteDocumentView& view = *session.GetDocumentView();
    const int pageIndex = selection.GetAdjacentPageIndex();
    // A page that is found also proves that the page flow exists, which is why it is used without
    // a test further down.
    if (!focus || !(selection.GetComposing() || isCaret(selection)) || !getPage(session, pageIndex))
        return false;

    // The old value is kept because the flag is set right below, and the next step must still know
    // that the zoom has just been applied.
    const bool zoomApplied = view.GetZoomApplied();
    if (!zoomApplied) {
        view.SetZoom(view.GetZoom());
        view.SetZoomApplied(true);
    }
    // A rectangle cached before the zoom was applied is out of date and is computed again even if
    // present. Otherwise the cached one is reused, and anything that moves the caret must clear
    // it.
    if (!zoomApplied || !selection.GetCaretRectangle()) {
        M2VParam query(session, focus->storyId, focus->end, focus->endBias == Range::FORWARD);
        view.GetPageFlowLayout()->ModelToView(query, pageIndex, true);
        if (!query.IsSuccess())
            return false;
        selection.SetCaretRectangle(query.caretRect);
    }
    return view.IsVisible(*selection.GetCaretRectangle());
}

Rect getCaretOnScreen(WriteDocumentSession& session) {
    // Clearing forces isCaretVisible to compute the rectangle anew. When that returns true the
    // rectangle is set, so it can be read right after.
    session.GetSelection().ClearCaretRectangle();
    return isCaretVisible(session)
               ? session.GetDocumentView()->ToScreen(*session.GetSelection().GetCaretRectangle())
               : Rect();
}

Rect getSelectionEdgeOnScreen(WriteDocumentSession& session, bool atStart) {
    const WriteSelection& selection = session.GetSelection();
    PageFlowLayout* pages = session.GetDocumentView()->GetPageFlowLayout();
    const qro_write::Story* story = getFocusStory(session);
    if (!pages || !story)
        return {};
    Range edge = *selection.GetFocusRange();
    const WriteSelection::Ranges* ranges = selection.GetRanges(edge.storyId);
    // For selections other than text, the edges come from the first and the last range of the set,
    // which must not be empty.
    if (selection.GetType() != WriteSelection::TEXT && ranges)
        edge = atStart ? **ranges->begin() : **ranges->rbegin();
    int position = atStart ? edge.GetLow() : edge.GetHigh();
    if (selection.GetType() == WriteSelection::TEXT) {
        const int last = static_cast<int>(story->GetRootNode()->GetSize()) - 1;
        // The end of the selection may lie behind the last position, as with 100 in a story of
        // size 100, so it is first brought back to 99. Hidden text is then skipped towards the
        // inside of the selection: forward from its start, back from its end.
        position = findShownEdge(*story, std::min(position, last), atStart, *session.GetDocument());
    }
    // The bias tells which side of a position is meant, for instance at a line's end. A position
    // that was moved away from the range's start takes the end's bias.
    const Range::Bias bias = position == edge.start ? edge.startBias : edge.endBias;
    M2VParam query(session, edge.storyId, position, bias == Range::FORWARD);
    pages->ModelToView(query, std::max(selection.GetAdjacentPageIndex(), 0), true);
    return query.IsSuccess() ? session.GetDocumentView()->ToScreen(query.caretRect) : Rect();
}

Rect getModifiedOnScreen(WriteDocumentSession& session) {
    constexpr float MARGIN_X = 10;
    constexpr float MARGIN_Y = 5;
    const WriteDocumentView& view = *session.GetDocumentView();
    // A width of 0 or less means there is no modified area, and margins must not make one visible.
    if (view.GetModifiedRectangle().width <= 0)
        return {};
    const Rect bounds = view.ToScreen(view.GetModifiedRectangle());
    // The margins are added after the conversion, so they stay the same at any zoom. A width of
    // 100 at x 50 becomes 120 at 40.
    return {bounds.x - MARGIN_X, bounds.y - MARGIN_Y, bounds.width + 2 * MARGIN_X,
            bounds.height + 2 * MARGIN_Y};
}

int getLineWidth(WriteDocumentSession& session, int position) {
    const Range* focus = session.GetSelection().GetFocusRange();
    PageFlowLayout* pages = session.GetDocumentView()->GetPageFlowLayout();
    if (!focus || !pages)
        return 0;
    M2VParam query(session, focus->storyId, position, true);
    // Must be set before ModelToView, which fills the path that is searched below.
    query.recordPath = true;
    pages->ModelToView(query, std::max(session.GetSelection().GetAdjacentPageIndex(), 0), true);
    const auto& path = query.context.hitPath;
    // Searched from the back, so with several lines on the path the last one recorded is taken.
    const auto line = std::find_if(path.rbegin(), path.rend(), [](const auto* layout) {
        return layout->GetType() == qro_ctrl::LayoutType::LINE;
    });
    // The width is in layout units, not converted to the screen, and is limited to the range of an
    // int. Without a line on the path it is 0.
    return line != path.rend() ? qro_base::SaturateToInt((*line)->GetWidth()) : 0;
}

}  // namespace qro_write_ctrl
