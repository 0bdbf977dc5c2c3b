#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_renderer {
class Canvas;
}

namespace qro_write_ctrl {

// Draws one shape, also one that was cut, and leaves the rest transparent: as a small picture, or
// for what the user drags.
// Arguments: the canvas, the shape's id, a DrawingRenderContext::Mode, the size in pixels, and
// whether the shape is to fill it, whatever its proportions.
class DrawShape : public DocumentAction<qro_renderer::Canvas&, int, int, float, float, bool> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, qro_renderer::Canvas& canvas, int shapeId, int mode,
             float width, float height, bool fill) override;
};

}  // namespace qro_write_ctrl
