/*
 * Declares the factory behind the BitmapFactory interface; it holds no state, and its results
 * belong to the caller. Clone and the Create that allocates can return null, so their results need
 * a check.
 */
#pragma once

#include "common/graphics/BitmapFactory.h"

namespace qro_ni {

class SkiaBitmapFactory : public qro_graphics::BitmapFactory {
public:
    qro_graphics::Bitmap* Clone(const qro_graphics::Bitmap* bitmap) override;
    qro_graphics::Bitmap* Clone(qro_graphics::Bitmap* bitmap,
                                const qro_graphics::Rect& rect) override;
    qro_graphics::Bitmap* Create(unsigned int width, unsigned int height,
                                 qro_graphics::BitmapType::CONFIG config) override;
    qro_graphics::Bitmap* Create(void* pixels, unsigned int width, unsigned int height,
                                 qro_graphics::BitmapType::CONFIG config,
                                 unsigned int rowBytes) override;
};

}  // namespace qro_ni
