/*
 * Defines the shared factory pointer, which is null until one is assigned.
 */
#include "common/renderer/CanvasFactory.h"

namespace qro_renderer {

CanvasFactory* CanvasFactory::instance = nullptr;

}  // namespace qro_renderer
