#pragma once

#include "drawing/ctrl/render/ShapeTextBoxRenderer.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/ctrl/render/WriteShapeTextBoxRenderer.h"

namespace qro_write_ctrl {

// Draws the text of shapes for the cache, while pages may be laid out again. Layouts of tables and
// shapes in the text belong to the view, which may delete them meanwhile: texts with tables are
// left out, and so are the shapes in a text.
class CachedShapeText final : public qro_drawing_ctrl::ShapeTextBoxRenderer {
public:
    explicit CachedShapeText(PagedSession& session);

    void DrawTextBox(qro_renderer::Canvas& canvas,
                     const qro_drawing_ctrl::ShapeTextBoxLayout& textBox,
                     const qro_drawing::ShapeStyle* style, const qro_graphics::Rect& frame,
                     const qro_graphics::Rect& origin, float zoom) override;

    std::deque<qro_common::Color>& GetBackgroundColorStack() {
        return context_.backgroundColorStack;
    }

private:
    WriteRenderContext context_;
    WriteShapeTextBoxRenderer renderer_;
};

}  // namespace qro_write_ctrl
