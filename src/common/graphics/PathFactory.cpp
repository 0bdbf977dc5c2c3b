/*
 * Defines the shared factory pointer, which is null until something assigns it.
 */
#include "common/graphics/PathFactory.h"

namespace qro_graphics {

PathFactory* PathFactory::instance = nullptr;

}  // namespace qro_graphics
