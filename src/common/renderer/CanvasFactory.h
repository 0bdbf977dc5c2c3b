#pragma once

#include "base/NonCopyable.h"

namespace qro_common {
class FontManager;
}

namespace qro_graphics {
class Bitmap;
}

namespace qro_renderer {

class Canvas;

// Makes canvases that draw into a bitmap, which stays the caller's. The platform installs it at
// start-up. Canvases are the caller's.
class CanvasFactory : public qro_base::NonCopyable {
public:
    static CanvasFactory* instance;

    // The flag has no effect.
    virtual Canvas* CreateCanvas(qro_common::FontManager& fontManager, qro_graphics::Bitmap* bitmap,
                                 float opacity, bool flag) = 0;
    // Opaque, with the font manager of the engine.
    virtual Canvas* CreateCanvas(qro_graphics::Bitmap* bitmap) = 0;
};

}  // namespace qro_renderer
