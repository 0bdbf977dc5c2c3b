#pragma once

namespace qro_drawing {
class ClientTextbox;
class TextFormat;
}  // namespace qro_drawing

namespace qro_drawing_ctrl {

class ShapeTextBoxLayout;

// Lays out the text of a shape. The document that shows the shape implements it.
class ShapeTextBoxLayoutBuilder {
public:
    virtual ~ShapeTextBoxLayoutBuilder() = default;

    // The caller owns the layout. The rectangle is relative to the shape, the origin is added to it
    // for positions on the page. `limit` ends the text at the rectangle's end.
    virtual ShapeTextBoxLayout* MakeTextBox(const qro_drawing::ClientTextbox& textBox,
                                            const qro_drawing::TextFormat* format, float originX,
                                            float originY, float x, float y, float width,
                                            float height, int startPosition, bool limit) = 0;
};

}  // namespace qro_drawing_ctrl
