#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "common/renderer/Stroke.h"
#include "write/ctrl/layout/BorderUtils.h"

namespace qro_renderer {
class Attribute;
class Canvas;
}  // namespace qro_renderer

namespace qro_write_ctrl {

// A box with borders, and what they meet at its corners.
struct BorderBox {
    const BorderLines& lines;
    const BorderUtils::SideRects& sides;
    // Cells of a table leave some of their lines to their neighbours, ...
    std::array<bool, 4> painted = {true, true, true, true};
    // ... whose own lines may go on where those of the box end.
    std::array<BorderLines, 4> neighbors = {};
};

// Draws the lines of borders in their styles. The canvas has its attribute back when the painter
// is gone.
class BorderLinePainter {
public:
    using Side = qro_text::BORDER_TYPE::Enum;

    // All must outlive the painter. The scheme may be null.
    BorderLinePainter(qro_renderer::Canvas& canvas, const qro_common::ColorScheme* scheme,
                      float zoom);
    BorderLinePainter(const BorderLinePainter&) = delete;
    BorderLinePainter& operator=(const BorderLinePainter&) = delete;
    ~BorderLinePainter();

    // Nothing for a side without a line.
    void PaintBorder(const BorderBox& box, Side side);
    // Both, as far as the border has them.
    void PaintDiagonals(const BorderLines& lines, const qro_graphics::Rect& box);

private:
    void Fill(const qro_graphics::Rect& rect, uint32_t color);
    void UseStroke(qro_renderer::Stroke stroke, uint32_t color, bool antiAlias);
    uint32_t GetColor(const qro_text::BorderLine& line) const;

    // One or two zigzag lines beside each other.
    void PaintWave(const qro_text::BorderLine& line, const qro_graphics::Rect& rect, bool upright,
                   int count);
    void DrawZigzag(const qro_graphics::Rect& rect, bool upright, float from, float to);
    void PaintDotted(const qro_text::BorderLine& line, const qro_graphics::Rect& rect,
                     bool upright);
    void PaintShadow(const qro_graphics::Rect& rect, Side side);
    void PaintDiagonal(const qro_text::BorderLine& line, Side side, const qro_graphics::Rect& box);

    // BorderCorners.cpp: the lines of a side that has several, each as long as it has to be to join
    // its continuation.
    void PaintMultiLineBorder(const BorderBox& box, Side side);

    qro_renderer::Canvas& canvas_;
    const qro_common::ColorScheme* const scheme_;
    const float zoom_;
    qro_renderer::Attribute* const previous_;  // of the canvas
    const std::unique_ptr<qro_renderer::Attribute> attribute_;
    qro_renderer::Stroke stroke_;
};

}  // namespace qro_write_ctrl
