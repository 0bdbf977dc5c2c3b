/*
 * Defines the shared factory pointer, which is null until a factory is installed.
 */
#include "common/graphics/RegionFactory.h"

namespace qro_graphics {

RegionFactory* RegionFactory::instance = nullptr;

}  // namespace qro_graphics
