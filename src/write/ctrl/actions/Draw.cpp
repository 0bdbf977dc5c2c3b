/*
 * Draws the view with its selection, caret and editor marks. Draw::Run fits the view to the
 * surface the first time, then describes the visible part as a ViewFrame and leaves the work to
 * drawView, which other actions can use with a frame of their own. All this happens under the
 * layout-tree mutex; the listeners hear of it after the release.
 */
#include "write/ctrl/actions/Draw.h"

#include <algorithm>
#include <cmath>

#include "base/environment/Environment.h"
#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/actions/DocumentDrawing.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/render/TableHandlerRenderer.h"
#include "write/ctrl/render/WriteRenderContext.h"

namespace qro_write_ctrl {

namespace {

constexpr float MINIMUM_FITTED_ZOOM = 0.1f;

// The zoom at which the pages are as wide as the view.
float getFittedZoom(const qro_ctrl::AbstractLayout& content, float viewWidth) {
    // Width of the pages in pixels at a zoom of 1: 12240 twips at 96 pixels per inch are 816
    // pixels. A view of 408 pixels then gets a zoom of 0.5, and content without width gets the
    // minimum instead of a division by zero.
    const float contentWidth =
        content.GetWidth() * qro_base::Environment::GetInstance()->GetScreenResolution() / 1440;
    return contentWidth > 0 ? std::max(viewWidth / contentWidth, MINIMUM_FITTED_ZOOM)
                            : MINIMUM_FITTED_ZOOM;
}

// Fits the view to the surface that it is drawn on for the first time. False without pages.
bool fitView(WriteDocumentSession& session, float viewWidth, float viewHeight) {
    WriteDocumentView& view = *session.GetDocumentView();
    view.SetSize(std::trunc(viewWidth), std::trunc(viewHeight));
    // The view isn't marked as drawn yet, so the next call tries the fitting again.
    if (view.GetPageCount() == 0)
        return false;
    view.UpdateDocumentSize();
    float zoom = view.GetZoom();
    // A zoom below the minimum is replaced by the fitted one, which the document keeps too. The
    // view then moves to the left edge but stays at its height.
    if (zoom < WriteDocumentView::MINIMUM_ZOOM) {
        zoom = getFittedZoom(*view.GetContentLayout(), viewWidth);
        session.GetDocument()->SetZoom(zoom);
        view.MoveTo(0, view.GetY());
    }
    view.SetZoom(zoom);
    view.SetDrawn(true);
    session.GetDrawingCacheRequester().RequestCache(-1, -1);
    return true;
}

}  // namespace

void drawView(const ActionRequest& request, qro_renderer::Canvas& canvas, const ViewFrame& frame) {
    WriteDocumentSession& session = request.session;
    WriteDocumentView& view = *session.GetDocumentView();
    WriteRenderContext renderContext;
    fillRenderContext(session, request.listeners, renderContext);
    renderContext.zoom = frame.zoom;
    // The page is looked up from the place in the frame, which may differ from where the view
    // stands; the first visible page is passed along.
    renderContext.pageIndex = WriteDocumentView::CalculatePageIndex(
        *view.GetPageFlowLayout(), view.GetFirstVisiblePageIndex(),
        static_cast<float>(frame.twipY));
    renderContext.twipX = static_cast<float>(frame.twipX);
    renderContext.twipY = static_cast<float>(frame.twipY);
    renderContext.viewWidth = frame.width;
    renderContext.viewHeight = frame.height;
    renderContext.renderMode = static_cast<unsigned char>(session.GetMode());
    renderContext.inputSelection = session.GetSelection().GetComposing();
    renderContext.displaySelection = session.GetDisplaySelection();
    renderContext.displayCaret = session.GetDisplayCaret();
    renderContext.displayComments = session.GetDisplayComment();
    renderContext.liveView = !view.GetFindRunning();
    renderContext.findContext = session.GetFindContext();
    renderContext.isStopped = [&session] { return session.IsClosing(); };
    // Output of pages gets neither the editor context nor table handles.
    if (renderContext.renderMode != WriteRenderContext::PAGE_OUTPUT) {
        setEditorRenderingContext(&session, view, renderContext);
        if (frame.touchable)
            renderContext.tableHandler = session.GetTableHandlerManager();
    }
    drawDocument(request.context, session, renderContext, canvas, frame.clip);
    // The handles come after the document so that they lie on top of it. They need a touchable
    // frame, and a factory that has been set.
    if (renderContext.tableHandler && TableHandlerRendererFactory::instance)
        TableHandlerRendererFactory::instance->Create(view, *renderContext.tableHandler)
            ->DrawHandlers(canvas);
}

bool Draw::Run(const ActionRequest& request, qro_renderer::Canvas& canvas, float x, float y,
               float width, float height, float viewWidth, float viewHeight) {
    WriteDocumentSession& session = request.session;
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        WriteDocumentView& view = *session.GetDocumentView();
        // Only a view that hasn't been drawn is fitted; later calls just check that there are
        // pages. The zoom and place below are read afterwards, because the fitting may change
        // them.
        if (view.GetDrawn() ? view.GetPageCount() == 0 : !fitView(session, viewWidth, viewHeight))
            return false;

        drawView(request, canvas,
                 {view.GetZoom(),
                  view.GetTwipX(),
                  view.GetTwipY(),
                  viewWidth,
                  viewHeight,
                  {x, y, width, height},
                  true});
    }
    // The block above has ended, so the mutex is free when the listeners are called.
    request.Notify(qro_ctrl::EventCode::DRAWING_ENDED);
    return true;
}

}  // namespace qro_write_ctrl
