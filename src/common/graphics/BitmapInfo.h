#pragma once

#include "common/graphics/BitmapType.h"

#include <cstddef>

namespace qro_graphics {

// What the image coders report. The decoder fills the size and the configuration; the encoder
// fills `size` and `data`, an array of bytes that the caller deletes.
struct BitmapInfo {
    size_t size = 0;
    unsigned int width = 0;
    unsigned int height = 0;
    BitmapType::CONFIG config = BitmapType::NONE;
    char* data = nullptr;
};

}  // namespace qro_graphics
