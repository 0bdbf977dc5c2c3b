/*
 * Sets up what one draw of a document needs and puts off drawing the shapes that stand in its
 * text. The constructor takes its settings from the render context and connects a drawing renderer
 * for the shapes. While text is drawn, shapes collect in the current list;
 * GatherInlineShapeLayouts moves that list to a queue, and DrawInlineShapesList later paints the
 * queue in the order it was filled. Painting uses canvas_, so SetCanvas has to come first.
 */
#include "write/ctrl/render/WriteBaseRenderer.h"

#include <optional>
#include <utility>

#include "base/environment/Environment.h"
#include "common/colors/ThemeManager.h"
#include "common/renderer/Attribute.h"
#include "common/renderer/CanvasClipGuard.h"
#include "common/renderer/CanvasStateGuard.h"
#include "common/renderer/CompatSpaceWidth.h"
#include "common/renderer/RenderingUtils.h"
#include "ctrl/layout/AbstractLayout.h"
#include "drawing/ctrl/render/DrawingRenderer.h"
#include "text/nodes/AnnotationRangeReader.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/lines/RunMeasurer.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

// Showing all marks turns on the first six kinds whatever their own switches say. The seventh, for
// placeholders, depends on the render mode alone and is off for page output.
WriteBaseRenderer::WriteBaseRenderer(qro_write::Document& document, WriteRenderContext& context)
    : document_(document),
      formats_(document.GetFormatManager()),
      renderContext_(context),
      colorScheme_(document.GetThemeManager().GetColorScheme()),
      marks_{context.showAllMarks || context.showParagraphMarks,
             context.showAllMarks || context.showLineBreakMarks,
             context.showAllMarks || context.showBreakMarks,
             context.showAllMarks || context.showTabMarks,
             context.showAllMarks || context.showSpaceMarks,
             context.showAllMarks || context.showSoftHyphenMarks,
             context.renderMode != WriteRenderContext::PAGE_OUTPUT},
      formatResolver_(std::make_unique<qro_write_filter::WriteFormatResolveHandler>(document)),
      tabsCacheManager_(context.tabsCacheManager) {
    // Neither zoom_ nor pixelsPerTwip_ has an initializer, so this call gives them their first
    // values.
    SetZoom(context.zoom);

    using qro_drawing_ctrl::DrawingRenderContext;
    if (context.renderMode == DrawingRenderContext::PAGE_MODE)
        drawingRenderContext_.mode = DrawingRenderContext::PAGE_MODE;
    drawingRenderContext_.themeManager = &document.GetThemeManager();
    drawingRenderContext_.cacheManager = context.drawingCacheManager;
    drawingRenderContext_.isStopped = context.isStopped;
    drawingRenderer_ = std::make_unique<qro_drawing_ctrl::DrawingRenderer>(
        drawingRenderContext_, document.GetDrawingGroupContainer());
    // Passed by address, so the stack stays the one in the render context and is shared with it.
    drawingRenderer_->SetBackgroundColorStack(&context.backgroundColorStack);

    if (context.session) {
        PagedSession& session = *context.session;
        if (context.renderMode != WriteRenderContext::PAGE_OUTPUT)
            drawingRenderContext_.activeTextBoxShapeId = session.GetSelection().GetFocusedTextBox();
        // Without a session, or with either setting off, runMeasurer_ stays null.
        if (context.runFontsSizeStorage && context.fontSizeStorage)
            runMeasurer_ = std::make_unique<RunMeasurer>(document, *session.GetDocumentView());
    }
    const qro_write::CompatibilityProperties* compatibility =
        document.GetDocProperties().GetCompatibilityProperties();
    if (compatibility && compatibility->GetBalanceSingleByteDoubleByteWidth())
        compatSpaceWidth_ = std::make_unique<qro_renderer::CompatSpaceWidth>();
}

// Defined here because the header only forward-declares types held by unique_ptr, and deleting
// them needs their full definitions.
WriteBaseRenderer::~WriteBaseRenderer() = default;

// An inch has 1440 twips. At zoom 1 and a resolution of 96, 720 twips become 720 * 96 / 1440 = 48
// pixels; at zoom 2, 96. The drawing context gets the same zoom so that shapes keep in scale with
// text.
void WriteBaseRenderer::SetZoom(float zoom) {
    zoom_ = zoom;
    pixelsPerTwip_ = zoom * qro_base::Environment::GetInstance()->GetScreenResolution() / 1440;
    drawingRenderContext_.zoom = zoom;
}

qro_graphics::Rect WriteBaseRenderer::GetRegion(const qro_ctrl::AbstractLayout& layout,
                                                const qro_graphics::Rect& origin) const {
    qro_graphics::Rect region;
    qro_renderer::RenderingUtils::CalcPixelScreenRegion(layout, origin.x, origin.y, zoom_, region);
    return region;
}

// With no root pushed, the story is null, and the index is looked up for that.
qro_write::DrawingContainer* WriteBaseRenderer::GetDrawingContainer() const {
    // Text boxes have the drawing of the story that shows them.
    const qro_write::Story* story = GetRoot() ? document_.GetStory(*GetRoot()) : nullptr;
    return document_.GetDrawingGroupContainer().GetDrawingContainer(
        GetDrawingContainerIndex(story));
}

void WriteBaseRenderer::GatherInlineShapeLayouts(const qro_graphics::Rect* clip) {
    InlineShapeList& list = GetInlineShapeLayouts();
    if (list.shapes.empty())
        return;
    if (clip)
        list.clip = *clip;
    // The exchange leaves a fresh list behind, so shapes met later start without this clip.
    pendingInlineShapes_.push_back(std::exchange(list, {}));
}

void WriteBaseRenderer::DrawInlineShapesList() {
    for (InlineShapeList& list : pendingInlineShapes_) {
        // A width of 0 means that the list has no clip.
        if (list.clip.width == 0) {
            DrawInlineShapes(list.shapes);
            continue;
        }
        const qro_renderer::CanvasClipGuard clip(*canvas_, list.clip);
        DrawInlineShapes(list.shapes);
    }
    pendingInlineShapes_.clear();
}

void WriteBaseRenderer::DrawInlineShapes(std::vector<InlineShapeLayout>& shapes) {
    for (const InlineShapeLayout& shape : shapes) {
        if (!shape.layout)
            continue;
        // Declared before the state guard and so destroyed after it: the translation is undone
        // first, then the clip. The clip is set before the canvas moves, so it uses the same
        // coordinates as the bounds.
        std::optional<qro_renderer::CanvasClipGuard> clip;
        if (shape.clip.width > 0)
            clip.emplace(*canvas_, shape.clip);
        const qro_renderer::CanvasStateGuard state(*canvas_);
        canvas_->Translate(shape.bounds.x, shape.bounds.y);
        drawingRenderer_->DrawShape(canvas_, *shape.layout, shape.bounds, nullptr);
    }
    // Also drops the entries skipped for want of a layout; a second call draws nothing again.
    shapes.clear();
}

}  // namespace qro_write_ctrl
