#pragma once

#include <functional>

namespace qro_common {
class ThemeManager;
}
namespace qro_graphics {
struct Rect;
}

namespace qro_drawing_ctrl {

class DrawingCacheManager;

// What one draw of shapes needs to know. Nothing that it points to belongs to it.
class DrawingRenderContext {
public:
    enum Mode : int {
        CACHE_MODE = 0,  // fills the cache of pictures
        VIEW_MODE = 1,
        PAGE_MODE = 2  // page output
    };

    DrawingRenderContext() = default;
    DrawingRenderContext(const DrawingRenderContext&) = delete;
    DrawingRenderContext& operator=(const DrawingRenderContext&) = delete;
    virtual ~DrawingRenderContext() = default;

    Mode mode = VIEW_MODE;
    float zoom = 1;
    // Shapes outside it aren't drawn, in pixels. Null to draw them all.
    const qro_graphics::Rect* visibleRegion = nullptr;
    const qro_common::ThemeManager* themeManager = nullptr;
    DrawingCacheManager* cacheManager = nullptr;
    // The shape whose text is being edited; -1 for none.
    int activeTextBoxShapeId = -1;
    // Draws pictures without effects, decoded at the size of the target.
    bool decodePictures = false;
    // The largest layer of an effect, in pixels.
    float maxEffectPixels = 1960000;
    // Asked before each shape: once nobody needs the drawing any more, the rest stays undrawn.
    // Empty for drawings that have to be whole.
    std::function<bool()> isStopped;
};

}  // namespace qro_drawing_ctrl
