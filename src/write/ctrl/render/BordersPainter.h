#pragma once

#include "write/ctrl/layout/BorderUtils.h"

namespace qro_renderer {
class Canvas;
}

namespace qro_write_ctrl {

// Paints borders. Lengths are pixels. The canvas has the attribute that it had before.
class BordersPainter {
public:
    using CellInfo = BorderCellInfo;

    // The border of a box, at the places that BorderUtils gave for its sides.
    static void Paint(const qro_write::Document& document, qro_renderer::Canvas& canvas,
                      const qro_text::Border& border, const qro_common::ColorScheme* scheme,
                      const qro_graphics::Rect& box, const BorderUtils::SideRects& sides,
                      float zoom);
    // Only the upper line, which fills the rectangle.
    static void PaintSimple(const qro_write::Document& document, qro_renderer::Canvas& canvas,
                            const qro_text::Border& border, const qro_common::ColorScheme* scheme,
                            const qro_graphics::Rect& rect);
    // That of a row or a cell which shares no border with its neighbours.
    static void PaintTable(qro_renderer::Canvas& canvas, const BorderLines& lines,
                           const qro_common::ColorScheme* scheme, const qro_graphics::Rect& box,
                           float zoom);
    // The borders of cells that share them, once BorderUtils has found their lines.
    static void PaintOverlappedTable(qro_renderer::Canvas& canvas, const BorderGrid& grid,
                                     const qro_common::ColorScheme* scheme, float zoom);
};

}  // namespace qro_write_ctrl
