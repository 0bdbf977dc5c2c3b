#pragma once

#include <memory>

#include "drawing/ctrl/layout/ShapeTextBoxLayoutBuilder.h"

namespace qro_write_ctrl {

class LayoutContext;
class LineSplitter;

// Lays out the text of a document's shapes, in a layout context of its own.
class WriteShapeTextBoxLayoutBuilder final : public qro_drawing_ctrl::ShapeTextBoxLayoutBuilder {
public:
    // The context is that of the pass that the shapes are laid out in.
    explicit WriteShapeTextBoxLayoutBuilder(LayoutContext& context);
    ~WriteShapeTextBoxLayoutBuilder() override;

    qro_drawing_ctrl::ShapeTextBoxLayout* MakeTextBox(const qro_drawing::ClientTextbox& textBox,
                                                      const qro_drawing::TextFormat* format,
                                                      float originX, float originY, float x,
                                                      float y, float width, float height,
                                                      int startPosition, bool limit) override;

private:
    LayoutContext& context_;
    std::unique_ptr<LineSplitter> lineSplitter_;
    std::unique_ptr<LayoutContext> ownContext_;  // made on first use
};

}  // namespace qro_write_ctrl
