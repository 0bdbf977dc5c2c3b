#pragma once

#include "write/ctrl/render/WriteBaseRenderer.h"

namespace qro_write_ctrl {

// Draws a table that stands for a style.
class PreviewTableRenderer final : public WriteBaseRenderer {
public:
    enum Content {
        TEXT,
        BARS  // in the place of paragraphs
    };

    // All must outlive the renderer.
    PreviewTableRenderer(qro_write::Document& document, WriteRenderContext& context,
                         const TableLayout& table, Content content);
    ~PreviewTableRenderer() override;

    // On white, in the upper left corner. The size is the canvas's.
    void Draw(qro_renderer::Canvas& canvas, float width, float height);
    void DrawParagraph(const ParagraphLayout& paragraph, const qro_graphics::Rect& container,
                       const qro_graphics::Rect& rect, const qro_write_filter::TabsInfo* tabs,
                       DIRECTION direction, unsigned char containerType) override;

private:
    void DrawBar(const ParagraphLayout& paragraph, float x, float y);

    const TableLayout& table_;
    const Content content_;
};

}  // namespace qro_write_ctrl
