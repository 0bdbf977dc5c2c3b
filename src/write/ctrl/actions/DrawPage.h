#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_renderer {
class Canvas;
}

namespace qro_write_ctrl {

// Draws one page, without the marks of the editor. Arguments: the canvas, page index, render mode,
// width and height in pixels; the page becomes as wide as the width.
class DrawPage : public DocumentAction<qro_renderer::Canvas&, int, int, float, float> {
public:
    using DocumentAction::DocumentAction;
    bool Run(const ActionRequest& request, qro_renderer::Canvas& canvas, int pageIndex, int mode,
             float width, float height) override;
};

}  // namespace qro_write_ctrl
