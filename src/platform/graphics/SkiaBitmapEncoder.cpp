/*
 * Passes encoding on to ImageIO with the arguments in the same order, and returns its success flag
 * unchanged; no state is kept.
 */
#include "platform/graphics/SkiaBitmapEncoder.h"

#include "platform/graphics/ImageIO.h"

namespace qro_ni {

bool SkiaBitmapEncoder::EncodeImageFromMemory(qro_graphics::Bitmap* bitmap,
                                              qro_graphics::ImageFormat::IFORMAT format,
                                              qro_graphics::BitmapInfo& info, int quality) {
    return ImageIO::EncodeImageFromMemory(bitmap, format, info, quality);
}

}  // namespace qro_ni
