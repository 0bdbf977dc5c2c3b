#pragma once

#include "common/graphics/Rect.h"

namespace qro_renderer {
class Canvas;
}
namespace qro_write {
class Document;
}

namespace qro_write_ctrl {

class PageFlowLayout;
class WriteRenderContext;

// Draws the pages of a document.
class PageFlowRenderer {
public:
    // The rectangle is the part of the view to draw, in pixels. All must outlive the renderer.
    PageFlowRenderer(qro_write::Document& document, WriteRenderContext& context,
                     qro_graphics::Rect& viewRect);
    PageFlowRenderer(const PageFlowRenderer&) = delete;
    PageFlowRenderer& operator=(const PageFlowRenderer&) = delete;
    virtual ~PageFlowRenderer();

    void Draw(qro_renderer::Canvas& canvas, PageFlowLayout& flow);
};

}  // namespace qro_write_ctrl
