#pragma once

#include "base/NonCopyable.h"
#include "common/graphics/BitmapType.h"

namespace qro_graphics {

class Bitmap;
struct Rect;

// Makes every bitmap of the engine. The platform installs it at start-up. Results are the
// caller's, and null when they can't be made.
class BitmapFactory : public qro_base::NonCopyable {
public:
    static BitmapFactory* instance;

    virtual Bitmap* Clone(const Bitmap* bitmap) = 0;
    // The 32-bit pixels inside the rectangle, which must end before the right and bottom edges.
    virtual Bitmap* Clone(Bitmap* bitmap, const Rect& rect) = 0;
    // All pixels are 0.
    virtual Bitmap* Create(unsigned int width, unsigned int height, BitmapType::CONFIG config) = 0;
    // The pixels stay the caller's and must outlive the bitmap.
    virtual Bitmap* Create(void* pixels, unsigned int width, unsigned int height,
                           BitmapType::CONFIG config, unsigned int rowBytes) = 0;
};

}  // namespace qro_graphics
