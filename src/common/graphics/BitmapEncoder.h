#pragma once

#include "base/NonCopyable.h"
#include "common/graphics/ImageFormat.h"

namespace qro_graphics {

class Bitmap;
struct BitmapInfo;

// Writes pictures. The platform installs it at start-up.
class BitmapEncoder : private qro_base::NonCopyable {
public:
    static BitmapEncoder* instance;

    // Encodes as JPEG or PNG; fails for other formats and then leaves `info` unchanged.
    virtual bool EncodeImageFromMemory(Bitmap* bitmap, ImageFormat::IFORMAT format,
                                       BitmapInfo& info, int quality) = 0;
};

}  // namespace qro_graphics
