/*
 * Declares the encoder behind the BitmapEncoder interface, a class without state whose single
 * override leads to ImageIO.
 */
#pragma once

#include "common/graphics/BitmapEncoder.h"

namespace qro_ni {

class SkiaBitmapEncoder : public qro_graphics::BitmapEncoder {
public:
    bool EncodeImageFromMemory(qro_graphics::Bitmap* bitmap,
                               qro_graphics::ImageFormat::IFORMAT format,
                               qro_graphics::BitmapInfo& info, int quality) override;
};

}  // namespace qro_ni
