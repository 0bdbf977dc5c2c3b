#pragma once

#include "drawing/ctrl/render/PictureLoader.h"

namespace qro_renderer {
class Canvas;
}

namespace qro_drawing_ctrl {

class AutoShapeLayout;

// Draws the pictures that shapes show, on a canvas whose origin is the corner of the shape's frame.
// Views take them from their cache.
class PictureDrawing {
public:
    // Both must outlive this.
    PictureDrawing(const ShapeSurface& surface, const PictureLoader& loader)
        : surface_(surface), loader_(loader) {}

    // False when there is no picture to show, or not yet. Without a canvas only the cache is
    // filled.
    bool DrawImageCache(qro_renderer::Canvas* canvas, const AutoShapeLayout& layout,
                        const qro_drawing::ImageFormat& format) const;

private:
    bool FillCache(qro_renderer::Canvas* canvas, const AutoShapeLayout& layout,
                   const qro_drawing::ImageFormat& format) const;
    bool DrawCached(qro_renderer::Canvas* canvas, const AutoShapeLayout& layout,
                    const qro_drawing::ImageFormat& format) const;
    bool DrawForPage(qro_renderer::Canvas& canvas, const AutoShapeLayout& layout,
                     const qro_drawing::ImageFormat& format) const;
    void Draw(qro_renderer::Canvas& canvas, const AutoShapeLayout& layout,
              const qro_drawing::ImageFormat& format, const qro_graphics::Bitmap& bitmap) const;

    const ShapeSurface& surface_;
    const PictureLoader& loader_;
};

}  // namespace qro_drawing_ctrl
