/*
 * Starts a canvas opaque, with the font manager that is current then.
 */
#include "common/renderer/Canvas.h"

#include "fonts/FontManager.h"

namespace qro_renderer {

Canvas::Canvas(qro_graphics::Bitmap*)
    : opacity_(1), fontManager_(qro_common::FontManager::instance) {}

}  // namespace qro_renderer
