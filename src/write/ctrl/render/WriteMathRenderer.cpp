/*
 * Draws an equation within a line by turning the canvas and not the equation. Draw sets up the
 * place and starts DrawMath of the base class, and the overridden DrawText, DrawLine and DrawPath
 * put the parts on the canvas. Text goes back to the renderer of the paragraph, while lines and
 * paths use two attributes that this object owns.
 */
#include "write/ctrl/render/WriteMathRenderer.h"

#include <algorithm>
#include <utility>

#include "common/renderer/Attribute.h"
#include "common/renderer/CanvasStateGuard.h"
#include "ctrl/layout/TextLayout.h"
#include "write/ctrl/layout/lines/WriteMathLayout.h"
#include "write/ctrl/render/WriteBaseRenderer.h"

namespace qro_write_ctrl {

using qro_graphics::Rect;
using qro_renderer::Attribute;
using qro_renderer::CanvasStateGuard;
using qro_text::TextDirectionValue;

WriteMathRenderer::WriteMathRenderer(WriteBaseRenderer& renderer, qro_renderer::Canvas& canvas,
                                     const ParagraphRenderingInfo& info, bool showPlaceholders)
    : MathRenderer(showPlaceholders),
      renderer_(renderer),
      canvas_(canvas),
      previousAttribute_(canvas.GetAttribute()),
      direction_(info.direction),
      textInfo_(info),
      line_(canvas.CreateAttribute()),
      fill_(canvas.CreateAttribute()) {
    // A pixel on screens, and half a point on paper, where a pixel is a point.
    constexpr float HALF_POINT = 10;
    stroke_.SetWidth(std::clamp(renderer.ToPixels(HALF_POINT), 0.5f, 1.0f));
    // Draw has already turned the canvas, so text with the paragraph's own direction would be
    // turned twice.
    textInfo_.direction = TextDirectionValue::LR_TB;
    line_->SetPaintStyle(Attribute::STROKE);
    line_->SetStroke(&stroke_);
}

WriteMathRenderer::~WriteMathRenderer() {
    // DrawLine leaves line_ on the canvas, and the members are destroyed right after this body, so
    // the canvas must let go of it here.
    canvas_.SetAttribute(previousAttribute_);
}

void WriteMathRenderer::Draw(const WriteMathLayout& item, const Rect& rect) {
    const CanvasStateGuard state(canvas_);
    Rect place(0, 0, rect.width, rect.height);
    // For a paragraph that reads upwards the origin moves to the lower left corner, for other
    // vertical ones to the upper right, so that the turned equation covers rect again.
    if (direction_ == TextDirectionValue::BT_LR) {
        canvas_.Translate(rect.x, rect.y + rect.height);
        canvas_.Rotate(-90);
    } else if (TextDirectionValue::IsVertical(direction_)) {
        canvas_.Translate(rect.x + rect.width, rect.y);
        canvas_.Rotate(90);
    } else {
        place = rect;
    }
    // Seen from the turned canvas, a rect 20 wide and 100 high is 100 wide and 20 high.
    if (TextDirectionValue::IsVertical(direction_))
        std::swap(place.width, place.height);
    DrawMath(*item.GetMathLayout(), place, renderer_.GetZoom());
}

void WriteMathRenderer::DrawText(const qro_text_ctrl::TextLayout& text, const Rect& rect,
                                 float fontScale) {
    TextRenderingInfo place;
    place.blockRect = place.rect = rect;
    place.blockAscent = text.GetAscent();
    place.blockDescent = text.GetDescent();
    place.fontScale = fontScale;
    place.inEquation = true;
    renderer_.DrawText(text, textInfo_, place);
}

void WriteMathRenderer::DrawLine(float x1, float y1, float x2, float y2) {
    canvas_.SetAttribute(line_.get());
    canvas_.DrawLine(x1, y1, x2, y2);
}

void WriteMathRenderer::DrawPath(const qro_graphics::Path& path, const Rect& rect) {
    const CanvasStateGuard state(canvas_);
    canvas_.Translate(rect.x, rect.y);
    canvas_.SetAttribute(fill_.get());
    canvas_.DrawPath(&path);
}

}  // namespace qro_write_ctrl
