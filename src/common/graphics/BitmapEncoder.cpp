/*
 * Defines the shared encoder pointer, which starts out as null.
 */
#include "common/graphics/BitmapEncoder.h"

namespace qro_graphics {

BitmapEncoder* BitmapEncoder::instance = nullptr;

}  // namespace qro_graphics
