#pragma once

#include <string>

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_renderer {
class Canvas;
}

namespace qro_write_ctrl {

// Draws a small table in a style, for the gallery of table styles. It shows the same parts of the
// style as the selected table. Arguments: the style's name, the numbers of rows and columns, the
// canvas and its size in pixels.
class DrawPreviewTable : public DocumentAction<const std::u16string&, int, int,
                                               qro_renderer::Canvas*, unsigned int, unsigned int> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, const std::u16string& style, int rows, int columns,
             qro_renderer::Canvas* canvas, unsigned int width, unsigned int height) override;
};

}  // namespace qro_write_ctrl
