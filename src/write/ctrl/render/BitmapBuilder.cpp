/*
 * Lays out single shapes and draws them to bitmaps, or answers how much room they take. The public
 * functions lock the session's layout tree, get a layout from FindLayout and work on it under that
 * lock. The bitmap functions turn the shape's drawn area into whole screen pixels, choose a factor
 * for screen or print, and leave the drawing to Draw, which sets up the contexts for shapes and
 * their text boxes.
 */
#include "write/ctrl/render/BitmapBuilder.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <mutex>

#include "base/Saturate.h"
#include "base/environment/Environment.h"
#include "common/graphics/Bitmap.h"
#include "common/graphics/BitmapFactory.h"
#include "common/renderer/Canvas.h"
#include "common/renderer/CanvasFactory.h"
#include "common/renderer/RenderingUtils.h"
#include "drawing/ctrl/layout/ShapeLayout.h"
#include "drawing/ctrl/render/DrawingRenderer.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/ctrl/render/WriteShapeTextBoxRenderer.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/ShapePosition.h"

namespace qro_write_ctrl {

using qro_drawing_ctrl::ShapeLayout;
using qro_graphics::Rect;

namespace {

// In pixels.
constexpr float MAX_LIMITED_SIZE = 65536;
constexpr float MAX_SIZE = qro_drawing_ctrl::PictureLoader::MAX_BITMAP_SIZE;
// A page of A4 with 300 pixels an inch. Effects need several bitmaps of that size at once.
constexpr float MAX_PRINTED_SIZE = 8700000;

// All that the shape draws, from the corner of its frame.
Rect GetDrawnRect(const ShapeLayout& layout) {
    // The frame's corner is the origin, so what sticks out to the left and above has negative
    // coordinates. With extents of 10 on the left and 5 on the right, a shape 100 wide gives x =
    // -10 and a width of 115.
    const qro_graphics::Insets& extent = layout.GetRenderingExtent();
    return {-extent.left, -extent.top, extent.left + layout.GetWidth() + extent.right,
            extent.top + layout.GetHeight() + extent.bottom};
}

// Whole pixels that hold all of a length. A hundredth of a pixel can't be seen.
float RoundUp(float length) {
    // 100.005 stays 100, while 100.02 becomes 101. A length of 0 still gets one pixel, which also
    // keeps later divisions by the size valid.
    constexpr float ROUNDING = 0.01f;
    return std::max(std::ceil(length - ROUNDING), 1.0f);
}

// The same in whole pixels, from its own corner.
Rect GetScreenRect(const ShapeLayout& layout) {
    Rect bounds;
    // Just the size of the region is used; its corner is dropped, as the bitmap starts at the
    // shape's own drawn corner.
    qro_renderer::RenderingUtils::CalcPixelScreenRegion(GetDrawnRect(layout), 0, 0, 1, bounds);
    return {0, 0, RoundUp(bounds.width), RoundUp(bounds.height)};
}

}  // namespace

const ShapeLayout* BitmapBuilder::FindLayout(PagedSession& session, qro_drawing::Shape* shape,
                                             int storyId) {
    if (!shape || !session.GetDocument())
        return nullptr;
    // A layout that the view already holds is taken as it is. The story id matters just for a
    // shape that has to be laid out here.
    if (const auto* layout = session.GetDocumentView()->GetShapeLayouts().Find(shape))
        return static_cast<const ShapeLayout*>(layout);
    const qro_write::Story* story = session.GetDocument()->GetStory(storyId);
    if (!story)
        return nullptr;
    LayoutContext context(session, LayoutContext::REFRESH);
    // The story's root has to be on the context's stack while the shape is laid out, so the result
    // of Push is kept in a local until the function returns.
    const auto root = context.rootNodes.Push(story->GetRootNode());
    bool cached = false;
    return LayoutUtils::GetShapeLayout(context, *shape, cached, false);
}

qro_graphics::Bitmap* BitmapBuilder::CreateBitmap(qro_filter::DocumentSession& session,
                                                  qro_drawing::Shape* shape, bool limit) {
    // A negative id stands for the document's body.
    constexpr int MAIN_STORY = -1;
    return CreateBitmap(session, shape, MAIN_STORY, limit);
}

qro_graphics::Bitmap* BitmapBuilder::CreateBitmap(qro_filter::DocumentSession& documentSession,
                                                  qro_drawing::Shape* shape, int storyId,
                                                  bool limit) {
    auto& session = static_cast<PagedSession&>(documentSession);
    // Held until the drawing is done, because the layout belongs to the view and is used by
    // pointer.
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    const ShapeLayout* layout = FindLayout(session, shape, storyId);
    if (!layout)
        return nullptr;
    const Rect screen = GetScreenRect(*layout);
    const float size = screen.width * screen.height;
    // The factor applies to both sides, hence the root. A shape of 512 by 512 pixels has 262144,
    // four times the limit, so the factor is 0.5 and the bitmap gets 256 by 256.
    const float factor = limit && size > MAX_LIMITED_SIZE ? std::sqrt(MAX_LIMITED_SIZE / size) : 1;
    // Written as a negation so that a size that isn't a number is turned down too: an infinite
    // size with a limit gives the factor 0, and their product is NaN.
    if (!(size * factor * factor <= MAX_SIZE))
        return nullptr;
    // Effects get the default limit of a fresh drawing context.
    return Draw(session, *layout, factor, qro_drawing_ctrl::DrawingRenderContext().maxEffectPixels);
}

qro_graphics::Bitmap* BitmapBuilder::CreatePrintBitmap(qro_filter::DocumentSession& documentSession,
                                                       qro_drawing::Shape* shape,
                                                       float resolution) {
    constexpr int MAIN_STORY = -1;
    auto& session = static_cast<PagedSession&>(documentSession);
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    const ShapeLayout* layout = FindLayout(session, shape, MAIN_STORY);
    if (!layout)
        return nullptr;
    const Rect screen = GetScreenRect(*layout);
    const float wanted = resolution / qro_base::Environment::GetInstance()->GetScreenResolution();
    // A shape too large for the wanted resolution is printed with fewer pixels instead of being
    // refused. At 300 pixels an inch on a screen of 96 the wanted factor is 3.125; for 1000 by
    // 1000 screen pixels the largest is the root of 8.7, about 2.95, and that one is used.
    const float largest = std::sqrt(MAX_PRINTED_SIZE / (screen.width * screen.height));
    return Draw(session, *layout, std::min(wanted, largest), MAX_PRINTED_SIZE);
}

qro_graphics::Bitmap* BitmapBuilder::Draw(PagedSession& session, const ShapeLayout& layout,
                                          float factor, float maxEffectPixels) {
    const Rect screen = GetScreenRect(layout);
    const auto toSide = [factor](float length) {
        // The conversion saturates, so a huge side can't overflow, and a strongly reduced one
        // keeps at least a pixel. Because sides become whole here, the canvas is scaled by the
        // real bitmap size and not by the factor: if 101 pixels at 0.5 become 50, the scale is 50
        // / 101.
        return std::max(qro_base::SaturateCast<unsigned int>(length * factor), 1u);
    };
    std::unique_ptr<qro_graphics::Bitmap> bitmap(qro_graphics::BitmapFactory::instance->Create(
        toSide(screen.width), toSide(screen.height), qro_graphics::BitmapType::ARGB_8888));
    if (!bitmap)
        return nullptr;

    qro_drawing_ctrl::DrawingRenderContext drawingContext;
    drawingContext.mode = qro_drawing_ctrl::DrawingRenderContext::PAGE_MODE;
    drawingContext.maxEffectPixels = maxEffectPixels;
    drawingContext.themeManager = &session.GetDocument()->GetThemeManager();
    drawingContext.cacheManager = &session.GetDocumentView()->GetDrawingCacheManager();
    qro_drawing_ctrl::DrawingRenderer renderer(drawingContext,
                                               session.GetDocument()->GetDrawingGroupContainer());
    WriteRenderContext renderContext;
    fillRenderContext(session, session.GetActionListeners(), renderContext);
    // Zoom and mode are set after fillRenderContext, so that they replace what it took from the
    // session. The size of the output comes from the canvas's scale alone.
    renderContext.zoom = 1;
    renderContext.renderMode = WriteRenderContext::PAGE_OUTPUT;
    WriteShapeTextBoxRenderer textBoxRenderer(*session.GetDocument(), renderContext);
    renderer.SetTextBoxRenderer(&textBoxRenderer);
    // The shape renderer uses the stack in the context that the text box renderer was given, so
    // both work with the same background colors.
    renderer.SetBackgroundColorStack(&renderContext.backgroundColorStack);

    const std::unique_ptr<qro_renderer::Canvas> canvas(
        qro_renderer::CanvasFactory::instance->CreateCanvas(bitmap.get()));
    // A smaller bitmap has whole pixels, too.
    canvas->Scale(static_cast<float>(bitmap->GetWidth()) / screen.width,
                  static_cast<float>(bitmap->GetHeight()) / screen.height);
    renderer.DrawShape(canvas.get(), layout, screen, nullptr);
    // Ownership passes to the caller; until here the bitmap is freed on an early end.
    return bitmap.release();
}

Rect BitmapBuilder::GetExtentBounds(qro_filter::DocumentSession& documentSession,
                                    qro_drawing::Shape* shape, qro_write::ShapePosition* position,
                                    int storyId) {
    auto& session = static_cast<PagedSession&>(documentSession);
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    const ShapeLayout* layout = FindLayout(session, shape, storyId);
    if (!layout)
        return {};
    Rect bounds = GetDrawnRect(*layout);
    // Without a position the bounds stay relative to the corner of the shape's frame. With one
    // they move along: x = -10 and an offset of 200 give 190.
    if (position) {
        bounds.x += position->GetXOffset();
        bounds.y += position->GetYOffset();
    }
    return bounds;
}

qro_graphics::Insets BitmapBuilder::GetLayoutExtent(qro_filter::DocumentSession& documentSession,
                                                    qro_drawing::Shape* shape, int storyId) {
    auto& session = static_cast<PagedSession&>(documentSession);
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    const ShapeLayout* layout = FindLayout(session, shape, storyId);
    // Without a layout the answer is default insets, which callers can't tell from a shape that
    // has such an extent.
    return layout ? layout->GetLayoutExtent() : qro_graphics::Insets();
}

}  // namespace qro_write_ctrl
