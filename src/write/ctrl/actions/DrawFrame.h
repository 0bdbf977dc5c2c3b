#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_renderer {
class Canvas;
}

namespace qro_write_ctrl {

// Draws what the view would show at another zoom and place, without moving it. Arguments: the
// canvas, the zoom, the place in twips, and in pixels the size of the view and the part to draw.
class DrawFrame : public DocumentAction<qro_renderer::Canvas&, float, float, float, float, float,
                                        float, float, float, float> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, qro_renderer::Canvas& canvas, float zoom, float originX,
             float originY, float viewWidth, float viewHeight, float x, float y, float width,
             float height) override;
};

}  // namespace qro_write_ctrl
