/*
 * Draws what floats on a page: text frames, shapes in front of or behind the text, and the marks
 * over shapes whose anchors are selected. Each method gets the page's rectangle and derives from
 * it the regions of the objects, step by step from container to content. Frames and shapes outside
 * the visible region are skipped. Canvas changes are held by guards, so each object starts from
 * the state that the caller set up.
 */
#include "write/ctrl/render/PageFlowRenderer.h"

#include <algorithm>
#include <vector>

#include "common/renderer/Canvas.h"
#include "common/renderer/CanvasClipGuard.h"
#include "common/renderer/CanvasStateGuard.h"
#include "drawing/ctrl/layout/ShapeLayout.h"
#include "drawing/ctrl/render/DrawingRenderer.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/floating/FloatingFrameLayout.h"
#include "write/ctrl/layout/floating/FrameLayout.h"
#include "write/ctrl/layout/floating/ShapeLayoutScanInfo.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/CaretPlace.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/model/Document.h"

namespace qro_write_ctrl {

using qro_graphics::Rect;

void PageFlowRenderer::DrawFloatingFrames(const PageLayout& page, const Rect& rect) {
    for (const auto& [position, floating] : page.GetFloatingFrameLayoutMap()) {
        const Rect region = GetRegion(*floating, rect);
        if (CheckOutOfScreenRegion(region) != VISIBLE)
            continue;
        const FrameLayout& frame = *floating->GetFrameLayout();
        DrawFrame(frame, GetRegion(frame, region));
        // Comes after DrawFrame has returned and its clip has ended, so the frame's edges don't
        // cut these shapes.
        DrawInlineShapes(GetInlineImageLayouts());
    }
}

// Widens the clip to the children before drawing. For a frame at x 100 with width 200 and a child
// region at 95 with width 210, left becomes 94 and right 305, so the clip is 212 wide. Vertically,
// the clip keeps to the frame, with one unit added below.
void PageFlowRenderer::DrawFrame(const FrameLayout& frame, const Rect& rect) {
    // The boxes around paragraphs stand a little outside of the frame's width.
    float left = rect.x;
    float right = rect.x + rect.width;
    for (int index = 0; const qro_ctrl::AbstractLayout* child = frame.GetChild(index); ++index) {
        const Rect region = GetRegion(*child, rect);
        left = std::min(left, region.x - 1);
        right = std::max(right, region.x + region.width);
    }
    const qro_renderer::CanvasClipGuard clip(*canvas_,
                                             {left, rect.y, right - left + 1, rect.height + 1});
    DrawBlocks(frame, rect, rect);
}

void PageFlowRenderer::DrawFloatingShapes(PageLayout& page, const Rect& rect, bool headerFooter,
                                          bool behind) {
    if (!renderContext_.session)
        return;
    std::vector<const FloatingShapeLayoutRef*> shapes;
    for (const auto& shape : page.GetShapeLayoutScanInfo(*renderContext_.session)
                                 .GetFloatingShapes(headerFooter, behind))
        shapes.push_back(shape.get());
    // A higher z-index is drawn later and covers the lower ones. Shapes with equal values keep the
    // order of the scan.
    std::stable_sort(shapes.begin(), shapes.end(), [](const auto* a, const auto* b) {
        return a->GetFloatingShapeLayout().GetZIndex() < b->GetFloatingShapeLayout().GetZIndex();
    });
    for (const FloatingShapeLayoutRef* reference : shapes) {
        const FloatingShapeLayout& shape = reference->GetFloatingShapeLayout();
        // A shape's place is relative to its reference, and the reference's to the page, so the
        // two regions have to be worked out in this order.
        const Rect container = GetRegion(*reference, rect);
        const Rect region = GetRegion(shape, container);
        if (CheckOutOfScreenRegion(region) == VISIBLE)
            DrawFloatingShape(shape, region);
    }
}

// Moves the origin to the corner of the region for the drawing renderer. The guard undoes this, or
// the next shape would be shifted too. A shape without a layout is left out.
void PageFlowRenderer::DrawFloatingShape(const FloatingShapeLayout& shape, const Rect& rect) {
    if (!shape.GetShapeLayout())
        return;
    const qro_renderer::CanvasStateGuard state(*canvas_);
    canvas_->Translate(rect.x, rect.y);
    drawingRenderer_->DrawShape(canvas_, *shape.GetShapeLayout(), rect, nullptr);
}

// Marks the floating shapes that a text selection takes in through their anchors. Nothing is
// marked for an empty selection, one of another type or page output.
void PageFlowRenderer::DrawShapeSelectionAreas(PageLayout& page, const Rect& rect) {
    constexpr uint32_t OUTLINE = 0x960E77D9;
    constexpr float OUTLINE_WIDTH = 3;
    constexpr uint32_t AREA = 0x5C0E77D9;
    PagedSession* session = renderContext_.session;
    const Range* focus = session ? session->GetSelection().GetFocusRange() : nullptr;
    if (!focus || focus->IsEmpty() || !renderContext_.displaySelection ||
        renderContext_.renderMode == WriteRenderContext::PAGE_OUTPUT ||
        session->GetSelection().GetType() != WriteSelection::TEXT)
        return;
    // The scan keeps the shapes of headers and footers apart, so the place of the selection
    // decides which of the two sets is searched.
    const bool inHeaderFooter = IsInHeaderFooter(*session, focus);
    for (const bool behind : {false, true}) {
        for (const auto& reference :
             page.GetShapeLayoutScanInfo(*session).GetFloatingShapes(inHeaderFooter, behind)) {
            const int position = reference->GetPos();
            const qro_write::Story* story =
                document_.GetStory(*qro_text::NodeUtils::GetRootNode(*reference->GetNode()));
            // The end of the selection is exclusive: with a focus from 10 to 20, a shape anchored
            // at 10 is marked and one at 20 isn't.
            if (position < focus->GetLow() || position >= focus->GetHigh() ||
                (!behind && story != document_.GetStory(focus->storyId)))
                continue;
            const Rect area =
                GetRegion(reference->GetFloatingShapeLayout(), GetRegion(*reference, rect));
            UseLine(OUTLINE, OUTLINE_WIDTH);
            canvas_->DrawRect(area);
            Fill(AREA, area);
        }
    }
}

}  // namespace qro_write_ctrl
