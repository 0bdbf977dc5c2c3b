#pragma once

#include <memory>

#include "common/renderer/Stroke.h"
#include "math/ctrl/render/MathRenderer.h"
#include "write/ctrl/render/RenderingRecords.h"

namespace qro_renderer {
class Attribute;
class Canvas;
}  // namespace qro_renderer

namespace qro_write_ctrl {

class WriteBaseRenderer;
class WriteMathLayout;

// Draws the equations of a line. Their text looks like that around them, all else is black.
class WriteMathRenderer final : public qro_math_ctrl::MathRenderer {
public:
    // The canvas is that of the renderer, the information that of the line. The canvas gets its
    // attribute back at the end.
    WriteMathRenderer(WriteBaseRenderer& renderer, qro_renderer::Canvas& canvas,
                      const ParagraphRenderingInfo& info, bool showPlaceholders);
    ~WriteMathRenderer() override;

    // Turned as the lines of the paragraph are.
    void Draw(const WriteMathLayout& item, const qro_graphics::Rect& rect);

protected:
    void DrawText(const qro_text_ctrl::TextLayout& text, const qro_graphics::Rect& rect,
                  float fontScale) override;
    void DrawLine(float x1, float y1, float x2, float y2) override;
    void DrawPath(const qro_graphics::Path& path, const qro_graphics::Rect& rect) override;

private:
    WriteBaseRenderer& renderer_;
    qro_renderer::Canvas& canvas_;
    qro_renderer::Attribute* const previousAttribute_;
    const qro_text::TextDirectionValue::DIRECTION direction_;
    ParagraphRenderingInfo textInfo_;  // from left to right
    qro_renderer::Stroke stroke_;
    const std::unique_ptr<qro_renderer::Attribute> line_;
    const std::unique_ptr<qro_renderer::Attribute> fill_;
};

}  // namespace qro_write_ctrl
