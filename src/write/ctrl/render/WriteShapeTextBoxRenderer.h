#pragma once

#include "drawing/ctrl/render/ShapeTextBoxRenderer.h"
#include "write/ctrl/render/WriteBaseRenderer.h"

namespace qro_write_ctrl {

// Draws the text of a document's shapes, for one draw of the document.
class WriteShapeTextBoxRenderer final : public WriteBaseRenderer,
                                        public qro_drawing_ctrl::ShapeTextBoxRenderer {
public:
    // Both must outlive the renderer.
    WriteShapeTextBoxRenderer(qro_write::Document& document, WriteRenderContext& context);
    ~WriteShapeTextBoxRenderer() override;

    void DrawTextBox(qro_renderer::Canvas& canvas,
                     const qro_drawing_ctrl::ShapeTextBoxLayout& textBox,
                     const qro_drawing::ShapeStyle* style, const qro_graphics::Rect& frame,
                     const qro_graphics::Rect& origin, float zoom) override;
};

}  // namespace qro_write_ctrl
