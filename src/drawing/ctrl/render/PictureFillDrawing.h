#pragma once

#include "drawing/ctrl/render/PictureLoader.h"

namespace qro_common {
class ImageFill;
}
namespace qro_graphics {
class Path;
}
namespace qro_renderer {
class Canvas;
}

namespace qro_drawing_ctrl {

class AutoShapeLayout;

// Fills shapes with a picture that is stretched over them, or repeated.
class PictureFillDrawing {
public:
    // Both must outlive this.
    PictureFillDrawing(const ShapeSurface& surface, const PictureLoader& loader)
        : surface_(surface), loader_(loader) {}

    // The canvas counts in twips from the corner of the shape's frame.
    void Draw(qro_renderer::Canvas& canvas, const AutoShapeLayout& layout,
              const qro_graphics::Path& path, const qro_common::ImageFill& fill) const;
    // Decodes ahead what will be drawn. Null when that isn't known yet, as a metafile has no size.
    PictureLoader::Decoding<void> Prepare(const qro_common::ImageFill& fill) const;

private:
    // Null when the fill has none.
    const qro_drawing::ImageFormat* FindFormat(const qro_common::ImageFill& fill) const;

    const ShapeSurface& surface_;
    const PictureLoader& loader_;
};

}  // namespace qro_drawing_ctrl
