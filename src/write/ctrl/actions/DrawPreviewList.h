#pragma once

#include <string>

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_renderer {
class Canvas;
}

namespace qro_write_ctrl {

// Draws a bullet, or three items of a list, for the galleries of lists. Arguments: the template
// code, the text that stands for no list, the canvas and its size in pixels.
class DrawPreviewList : public DocumentAction<unsigned int, const std::u16string&,
                                              qro_renderer::Canvas*, unsigned int, unsigned int> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, unsigned int templateCode, const std::u16string& caption,
             qro_renderer::Canvas* canvas, unsigned int width, unsigned int height) override;
};

}  // namespace qro_write_ctrl
