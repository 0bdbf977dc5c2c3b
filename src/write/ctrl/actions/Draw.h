#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_renderer {
class Canvas;
}

namespace qro_write_ctrl {

// Draws what the view shows. Arguments: the canvas, the rectangle to draw (x, y, width, height),
// width and height of the view, in pixels.
class Draw
    : public DocumentAction<qro_renderer::Canvas&, float, float, float, float, float, float> {
public:
    using DocumentAction::DocumentAction;
    bool Run(const ActionRequest& request, qro_renderer::Canvas& canvas, float x, float y,
             float width, float height, float viewWidth, float viewHeight) override;
    // The screen is drawn even when memory is short.
    bool CheckMemory() override { return false; }
};

}  // namespace qro_write_ctrl
