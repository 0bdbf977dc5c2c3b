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

    // False when there is no picture to show, or not yet.
    bool DrawImageCache(qro_renderer::Canvas& canvas, const AutoShapeLayout& layout,
                        const qro_drawing::ImageFormat& format) const;
    // Puts the picture into the cache of the view. Null when that has it.
    PictureLoader::Decoding<void> PrepareCache(const AutoShapeLayout& layout,
                                               const qro_drawing::ImageFormat& format) const;

private:
    bool DrawCached(qro_renderer::Canvas& canvas, const AutoShapeLayout& layout,
                    const qro_drawing::ImageFormat& format) const;
    bool DrawForPage(qro_renderer::Canvas& canvas, const AutoShapeLayout& layout,
                     const qro_drawing::ImageFormat& format) const;
    void Draw(qro_renderer::Canvas& canvas, const AutoShapeLayout& layout,
              const qro_drawing::ImageFormat& format, const qro_graphics::Bitmap& bitmap) const;

    const ShapeSurface& surface_;
    const PictureLoader& loader_;
};

}  // namespace qro_drawing_ctrl
