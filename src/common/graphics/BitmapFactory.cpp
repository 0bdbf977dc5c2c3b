/*
 * Defines the shared factory pointer, null until something assigns it.
 */
#include "common/graphics/BitmapFactory.h"

namespace qro_graphics {

BitmapFactory* BitmapFactory::instance = nullptr;

}  // namespace qro_graphics
