/*
 * Defines the shared decoder pointer, null until a decoder is installed.
 */
#include "common/graphics/BitmapDecoder.h"

namespace qro_graphics {

BitmapDecoder* BitmapDecoder::instance = nullptr;

}  // namespace qro_graphics
