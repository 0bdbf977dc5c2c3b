/*
 * Finds a shape by its id, takes or makes a layout for it, erases the target area and draws the
 * shape from the top left corner. All of this runs under the session's layout tree lock. Layout
 * sizes are in twips; they become pixels through the screen resolution and then through a zoom
 * that either fits the requested size or follows the view.
 */
#include "write/ctrl/actions/DrawShape.h"

#include <memory>
#include <mutex>

#include "base/environment/Environment.h"
#include "common/renderer/Canvas.h"
#include "common/renderer/CanvasAttributeGuard.h"
#include "common/renderer/CanvasStateGuard.h"
#include "drawing/ctrl/layout/AutoShapeLayout.h"
#include "drawing/ctrl/layout/GroupShapeLayout.h"
#include "drawing/ctrl/layout/LayoutContext.h"
#include "drawing/ctrl/render/DrawingRenderContext.h"
#include "drawing/ctrl/render/DrawingRenderer.h"
#include "drawing/model/GroupShape.h"
#include "write/ctrl/editing/clipboard/ClipContents.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/ctrl/render/WriteShapeTextBoxRenderer.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_ctrl {

using qro_drawing_ctrl::DrawingRenderContext;
using qro_drawing_ctrl::ShapeLayout;

namespace {

// The clip contents are searched only when the document has no shape of this id. The result is
// null when neither has it, or when there are no clip contents.
const qro_drawing::Shape* findShape(WriteDocumentSession& session, int id) {
    if (const auto* shape = session.GetDocument()->GetDrawingGroupContainer().FindShape(id))
        return shape;
    return session.GetClipContents() ? session.GetClipContents()->GetShape(id) : nullptr;
}

// As the pages show it. One that they don't show comes without its text.
std::unique_ptr<ShapeLayout> makeLayout(WriteDocumentSession& session,
                                        const qro_drawing::Shape& shape) {
    // Cloned, because the view keeps its own layout while the caller's pointer deletes what it
    // receives.
    if (const auto* shown = session.GetDocumentView()->GetShapeLayouts().Find(&shape))
        return std::unique_ptr<ShapeLayout>(static_cast<const ShapeLayout*>(shown)->Clone());
    std::unique_ptr<ShapeLayout> layout;
    if (shape.AsGroupShape())
        layout = std::make_unique<qro_drawing_ctrl::GroupShapeLayout>(shape);
    else
        layout = std::make_unique<qro_drawing_ctrl::AutoShapeLayout>(shape);
    LayoutContext context(session, LayoutContext::PREVIEW);
    qro_drawing_ctrl::LayoutContext& shapeContext = context.GetShapeLayoutContext();
    // The shape's own bounds serve as the reference size and as the size to lay out, so no
    // surrounding page takes part.
    shapeContext.referenceWidth = shape.GetBounds().width;
    shapeContext.referenceHeight = shape.GetBounds().height;
    layout->Layout(shapeContext, shape.GetBounds().width, shape.GetBounds().height);
    return layout;
}

// The host shows the picture above the page.
void clear(qro_renderer::Canvas& canvas, const qro_graphics::Rect& area) {
    // In CLEAR mode the fill erases what is there, whatever the colour; an ordinary fill would
    // leave a coloured background.
    qro_renderer::CanvasAttributeGuard attribute(canvas);
    attribute.Get().SetXferMode(qro_renderer::RasterOpMode::CLEAR);
    attribute.Apply();
    canvas.FillRect(area);
}

}  // namespace

bool DrawShape::Run(const ActionRequest& request, qro_renderer::Canvas& canvas, int shapeId,
                    int mode, float width, float height, bool fill) {
    WriteDocumentSession& session = request.session;
    // Taken before the search and held until the drawing is done, because the shape, the view's
    // layouts and its drawing caches are used all the way.
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    const qro_drawing::Shape* shape = findShape(session, shapeId);
    // Both sizes must exceed 1, since a pixel is taken off each below. The negated comparisons
    // also refuse NaN.
    if (!shape || !(width > 1) || !(height > 1))
        return false;
    const std::unique_ptr<ShapeLayout> layout = makeLayout(session, *shape);
    const qro_graphics::Insets& extent = layout->GetRenderingExtent();
    // Pixels per twip: at 160 dots per inch, a shape 1440 twips wide becomes 160 pixels wide.
    const float scale =
        static_cast<float>(qro_base::Environment::GetInstance()->GetScreenResolution()) / 1440;
    const float fullWidth = (extent.left + layout->GetWidth() + extent.right) * scale;
    const float fullHeight = (extent.top + layout->GetHeight() + extent.bottom) * scale;
    if (!(fullWidth > 0) || !(fullHeight > 0))
        return false;

    // Nothing is erased before the last check has passed, so a result of false leaves the canvas
    // as it was.
    clear(canvas, {0, 0, width, height});
    WriteRenderContext textContext;
    fillRenderContext(session, request.listeners, textContext);
    textContext.renderMode = WriteRenderContext::PAGE_OUTPUT;
    // When filling, the view's zoom is used and the canvas is stretched later. Otherwise the
    // longer requested side alone decides: 201 by 101 pixels and a full size of 400 by 100 give
    // 200 / 400 = 0.5, a picture of 200 by 50.
    textContext.zoom = fill              ? session.GetDocumentView()->GetZoom()
                       : width >= height ? (width - 1) / fullWidth
                                         : (height - 1) / fullHeight;
    const qro_graphics::Rect place(0, 0, fullWidth * textContext.zoom,
                                   fullHeight * textContext.zoom);
    WriteShapeTextBoxRenderer text(*session.GetDocument(), textContext);
    DrawingRenderContext context;
    // Any number other than PAGE_MODE counts as VIEW_MODE.
    context.mode = mode == DrawingRenderContext::PAGE_MODE ? DrawingRenderContext::PAGE_MODE
                                                           : DrawingRenderContext::VIEW_MODE;
    context.zoom = textContext.zoom;
    context.themeManager = &session.GetDocument()->GetThemeManager();
    context.cacheManager = &session.GetDocumentView()->GetDrawingCacheManager();
    qro_drawing_ctrl::DrawingRenderer renderer(context,
                                               session.GetDocument()->GetDrawingGroupContainer());
    // The renderer gets only a pointer, so the text renderer is declared before it and outlives
    // it.
    renderer.SetTextBoxRenderer(&text);
    const qro_renderer::CanvasStateGuard state(canvas);
    // The factors may differ: a place of 100 by 50 in a size of 201 by 201 is stretched by 2
    // across and by 4 down.
    if (fill)
        canvas.Scale((width - 1) / place.width, (height - 1) / place.height);
    renderer.DrawShape(&canvas, *layout, place, nullptr);
    return true;
}

}  // namespace qro_write_ctrl
