#pragma once

#include <functional>

namespace qro_ctrl {
class NativeInterface;
}

namespace qro_drawing_ctrl {

class DrawingRenderer;
class ShapeLayout;

// Draws the bitmaps that the renderer's cache lacks of a shape, and tells the host that they are
// there. `drawn` is called before that, when the shape isn't looked at any more.
void requestDrawingCache(const ShapeLayout& layout, qro_ctrl::NativeInterface& nativeInterface,
                         int documentId, DrawingRenderer& renderer,
                         const std::function<void()>& drawn);

}  // namespace qro_drawing_ctrl
