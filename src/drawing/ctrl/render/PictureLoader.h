#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "common/graphics/Bitmap.h"
#include "drawing/ctrl/render/ShapeSurface.h"

namespace qro_drawing {
class Image;
class ImageFormat;
}  // namespace qro_drawing
namespace qro_renderer {
class ImageEffect;
}

namespace qro_drawing_ctrl {

// Turns the picture files of a document into bitmaps, recoloured as their formats ask. Null for
// files that are missing or can't be read.
class PictureLoader {
public:
    using BitmapPointer = std::unique_ptr<qro_graphics::Bitmap>;

    // In pixels: of a metafile, which has no size of its own.
    static constexpr float MAX_BITMAP_SIZE = 20971520;
    static constexpr float MAX_BITMAP_SIDE = 32767;

    // A picture that several pages may show. `scale` tells how much smaller than its file it is.
    struct Picture {
        std::shared_ptr<const qro_graphics::Bitmap> bitmap;
        float scale = 1;
    };

    // Decodes a picture, which can take long. The document may change meanwhile: nothing of it is
    // used but the bytes of the file, which stay as long as it is open.
    template <typename Result>
    using Decoding = std::function<Result()>;

    // The surface must outlive this.
    explicit PictureLoader(const ShapeSurface& surface) : surface_(surface) {}

    const qro_drawing::Image* FindImage(const qro_drawing::ImageFormat& format) const;
    static bool IsMetafile(const qro_drawing::Image& image);
    static bool IsPhotograph(const qro_drawing::Image& image);

    // As large as the file has it, unless that is more than a view can keep. Metafiles get the
    // given size in pixels. Photographs can be left alone, for output that stores them as they are;
    // recoloured, they are no larger than the given size then.
    Picture Load(const qro_drawing::ImageFormat& format, const qro_common::Color* placeholder,
                 float width, float height, bool keepsPhotographs) const {
        return PrepareLoad(format, placeholder, width, height, keepsPhotographs)();
    }
    Decoding<Picture> PrepareLoad(const qro_drawing::ImageFormat& format,
                                  const qro_common::Color* placeholder, float width, float height,
                                  bool keepsPhotographs) const;
    // No larger than the given size in pixels.
    Decoding<BitmapPointer> PrepareReduced(const qro_drawing::ImageFormat& format,
                                           const qro_common::Color* placeholder, float width,
                                           float height) const;

private:
    using Effects = std::vector<std::shared_ptr<const qro_renderer::ImageEffect>>;

    static BitmapPointer Decode(const qro_drawing::Image& image, float width, float height);
    // The picture itself when it can't be made smaller.
    static BitmapPointer Resize(BitmapPointer picture, float width, float height);
    // To what a view keeps of a single picture.
    static BitmapPointer ReSizeForCache(BitmapPointer picture);
    // How the format recolours its picture.
    Effects CreateEffects(const qro_drawing::ImageFormat& format,
                          const qro_common::Color* placeholder) const;
    static void Apply(const Effects& effects, qro_graphics::Bitmap& bitmap);

    const ShapeSurface& surface_;
};

}  // namespace qro_drawing_ctrl
