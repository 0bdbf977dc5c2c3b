#pragma once

#include "common/graphics/Rect.h"
#include "common/shapes/PatternImageValue.h"
#include "drawing/ctrl/render/ShapeSurface.h"

namespace qro_graphics {
class Path;
}
namespace qro_renderer {
class Canvas;
}

namespace qro_drawing_ctrl {

class AutoShapeLayout;
class FillFormatResolver;
class LineFormatResolver;
class PictureFillDrawing;

// Paints the inside and the outline of shapes, on a canvas whose origin is the corner of the
// shape's frame.
class FillDrawing {
public:
    // Both must outlive this.
    FillDrawing(const ShapeSurface& surface, const PictureFillDrawing& pictures)
        : surface_(surface), pictures_(pictures) {}

    void DrawFill(qro_renderer::Canvas& canvas, const AutoShapeLayout& layout,
                  const FillFormatResolver& fill) const;
    // A bevelled line is plain, with sharp corners.
    void DrawStroke(qro_renderer::Canvas& canvas, const AutoShapeLayout& layout,
                    const LineFormatResolver& line, bool bevelled) const;

private:
    // What is painted, and with which colour in place of the theme's placeholder.
    struct Area {
        const AutoShapeLayout& layout;
        const qro_graphics::Path& path;
        const qro_common::Color* placeholder;
        // For gradients, in twips.
        qro_graphics::Rect rect;
    };

    // With the attribute of the canvas, which strokes lines.
    void Paint(qro_renderer::Canvas& canvas, const Area& area,
               const FillFormatResolver& fill) const;
    void DrawSolidFill(qro_renderer::Canvas& canvas, const Area& area, unsigned int argb) const;
    void DrawPatternFill(qro_renderer::Canvas& canvas, const Area& area,
                         const FillFormatResolver& fill) const;
    void DrawGradientFill(qro_renderer::Canvas& canvas, const Area& area,
                          const FillFormatResolver& fill) const;

    const ShapeSurface& surface_;
    const PictureFillDrawing& pictures_;
};

}  // namespace qro_drawing_ctrl
