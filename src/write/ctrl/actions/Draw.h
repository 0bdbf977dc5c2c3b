#pragma once

#include "common/graphics/Rect.h"
#include "write/ctrl/actions/DocumentAction.h"

namespace qro_renderer {
class Canvas;
}

namespace qro_write_ctrl {

// What a view shows: its place in the page flow in twips, its size in pixels, and the part to draw.
struct ViewFrame {
    float zoom;
    int twipX;
    int twipY;
    float width;
    float height;
    qro_graphics::Rect clip;
    bool touchable;  // the user sees it, and can drag what is selected
};
// With the selection, the caret and the marks of the editor. Hold the layout-tree mutex.
void drawView(const ActionRequest& request, qro_renderer::Canvas& canvas, const ViewFrame& frame);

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
