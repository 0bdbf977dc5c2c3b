/*
 * Draws the text of one shape with the means of the document's renderer. DrawTextBox moves the
 * renderer to the shape's canvas and zoom, pushes the box's own ranges, root, direction and lists,
 * clips, draws the blocks and then the inline shapes that came up meanwhile. Guards undo this
 * state at the end of the call, because the constructor makes the object the text box renderer of
 * its own drawing renderer, and a shape inside the text can lead back into DrawTextBox.
 */
#include "write/ctrl/render/WriteShapeTextBoxRenderer.h"

#include <algorithm>
#include <optional>

#include "base/ScopedValue.h"
#include "common/renderer/Canvas.h"
#include "common/renderer/CanvasClipGuard.h"
#include "drawing/ctrl/layout/ShapeTextBoxLayout.h"
#include "drawing/ctrl/render/DrawingRenderer.h"
#include "drawing/model/ShapeStyle.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/CompositeNode.h"
#include "write/ctrl/readers/IParagraphReaderFactory.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/model/Document.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_graphics::Rect;
using qro_text::TextDirectionValue;

namespace {

// Draws at another zoom, onto another canvas, for the length of a scope. Boxes may hold shapes that
// have text of their own.
class CanvasScope {
public:
    CanvasScope(WriteBaseRenderer& renderer, qro_renderer::Canvas* previous,
                qro_renderer::Canvas& canvas, float zoom)
        : renderer_(renderer),
          previous_(previous),
          canvas_(canvas),
          attribute_(canvas.GetAttribute()),
          zoom_(renderer.GetZoom()) {
        // The initializers have kept the old zoom by now; read after these calls, it would be the
        // new one.
        renderer_.SetCanvas(&canvas);
        renderer_.SetZoom(zoom);
    }
    CanvasScope(const CanvasScope&) = delete;
    CanvasScope& operator=(const CanvasScope&) = delete;
    ~CanvasScope() {
        // Those of the renderer go with it.
        canvas_.SetAttribute(attribute_);
        renderer_.SetZoom(zoom_);
        renderer_.SetCanvas(previous_);
    }

private:
    WriteBaseRenderer& renderer_;
    qro_renderer::Canvas* const previous_;
    qro_renderer::Canvas& canvas_;
    qro_renderer::Attribute* const attribute_;
    const float zoom_;
};

// Gives text without a colour that of the shape's style for the length of a scope.
class StyleColor {
public:
    // Without a style, or with an automatic colour in it, nothing is pushed, and isPushed_ keeps
    // the destructor from popping a group that someone else has pushed.
    StyleColor(qro_write_filter::RunFormatResolver& formats, const qro_drawing::ShapeStyle* style)
        : formats_(formats), isPushed_(style && !style->GetFontReferenceColor().IsAutomatic()) {
        if (!isPushed_)
            return;
        format_.SetColor(style->GetFontReferenceColor());
        // PushGroup gets the address of the format, so the format is a member and lasts until the
        // group is popped.
        formats_.PushGroup({&format_});
    }
    StyleColor(const StyleColor&) = delete;
    StyleColor& operator=(const StyleColor&) = delete;
    ~StyleColor() {
        if (isPushed_)
            formats_.PopGroup();
    }

private:
    qro_write_filter::RunFormatResolver& formats_;
    const bool isPushed_;
    qro_text::RunFormat format_;
};

}  // namespace

WriteShapeTextBoxRenderer::WriteShapeTextBoxRenderer(qro_write::Document& document,
                                                     WriteRenderContext& context)
    : WriteBaseRenderer(document, context) {
    paragraphReader_.reset(
        qro_text_ctrl::IParagraphReaderFactory::singleInstance->Create(*formatResolver_, true));
    drawingRenderer_->SetTextBoxRenderer(this);
}

WriteShapeTextBoxRenderer::~WriteShapeTextBoxRenderer() = default;

void WriteShapeTextBoxRenderer::DrawTextBox(qro_renderer::Canvas& canvas,
                                            const qro_drawing_ctrl::ShapeTextBoxLayout& textBox,
                                            const qro_drawing::ShapeStyle* style, const Rect& frame,
                                            const Rect& /*origin*/, float zoom) {
    if (!textBox.GetNode())
        return;
    // Declared first and so undone last: the clip and the pushed state end while the renderer
    // still has this canvas and zoom.
    const CanvasScope scope(*this, canvas_, canvas, zoom);
    // A box within a box sets its own place, and that of the outer one returns afterwards.
    const qro_base::ScopedValue place(
        renderContext_.textBoxPlace,
        qro_graphics::Point(canvas.GetTrasnformIndex(2), canvas.GetTrasnformIndex(5)));
    const auto ranges = PushRanges(textBox);
    auto& story = static_cast<qro_text::CompositeNode&>(*textBox.GetNode());
    const auto root = PushRoot(story);
    const auto top = PushTop(story);
    const auto direction = PushTextDirection(textBox.GetTextDirection());
    // Shapes met in this text go to lists of its own, so that a box inside another doesn't mix
    // them with those of the outer one. The lists stand before the guards that push them, and so
    // outlive them.
    InlineShapeList shapes;
    std::vector<InlineShapeLayout> images;
    const auto pushedShapes = inlineShapes_.Push(&shapes);
    const auto pushedImages = inlineImages_.Push(&images);

    // Lines may reach into the insets beside them. A negative inset lets the text leave the frame.
    const qro_graphics::Insets& insets = textBox.GetInsets();
    const bool isVertical = TextDirectionValue::IsVertical(textBox.GetTextDirection());
    // An inset of 5 pixels gives 0 here and leaves the clip at the frame; one of -5 gives -5 and
    // moves it outwards by 5.
    const auto getBeside = [this](float inset) { return std::min(ToPixels(inset), 0.0f); };
    const float left = isVertical ? ToPixels(insets.left) : getBeside(insets.left);
    const float right = isVertical ? ToPixels(insets.right) : getBeside(insets.right);
    const float above = isVertical ? getBeside(insets.top) : ToPixels(insets.top);
    const float below = isVertical ? getBeside(insets.bottom) : ToPixels(insets.bottom);
    const qro_renderer::CanvasClipGuard clip(
        canvas, {frame.x + left, frame.y + above, frame.width - left - right,
                 frame.height - above - below});
    {
        // The block ends the style's colour before the inline shapes are drawn, so it doesn't
        // reach text in them.
        const StyleColor color(formatResolver_->GetRunResolver(), style);
        Rect area = frame;
        // Just the left edge moves; the area keeps the top, width and height of the frame.
        area.x += ToPixels(insets.left);
        DrawBlocks(textBox, frame, area);
    }
    DrawInlineShapes(images);
    DrawInlineShapes(shapes.shapes);
}

}  // namespace qro_write_ctrl
