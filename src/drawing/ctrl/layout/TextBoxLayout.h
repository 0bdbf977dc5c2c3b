#pragma once

#include <memory>

#include "common/graphics/Rect.h"
#include "drawing/ctrl/layout/ShapePropertyLayouts.h"

namespace qro_drawing {
class AutoShape;
class ClientTextbox;
class TextFormat;
}  // namespace qro_drawing

namespace qro_drawing_ctrl {

class LayoutContext;
class ShapeTextBoxLayout;

// Where the text of a shape stands in its frame, and how it is turned.
class TextBoxLayout {
public:
    struct Request {
        const qro_drawing::AutoShape& shape;
        const qro_drawing::ClientTextbox& textBox;
        // The first character that the shape shows.
        int start;
        // The text goes on in another shape, so that this one can't grow.
        bool continues;
        // That of the shape, with its groups.
        ShapePropertyLayouts::Placement placement;
    };

    // Lays out the text of the shape that was pushed last. The frame starts at (0, 0); it grows
    // when the shape fits itself to its text. Null when there is no text.
    std::unique_ptr<ShapeTextBoxLayout> MakeLayout(LayoutContext& context, const Request& request,
                                                   qro_graphics::Rect& frame);

    // In the frame, before the text is turned.
    const qro_graphics::Rect& GetTextRect() const { return textRect_; }
    // Degrees about the centre of the frame, as the shape turns, ...
    float GetRotation() const { return rotation_; }
    // ... and then about the centre of the rectangle.
    float GetTextRotation() const { return textRotation_; }

private:
    using TextPointer = std::unique_ptr<ShapeTextBoxLayout>;

    static qro_graphics::Rect FindTextRect(const LayoutContext& context, const Request& request,
                                           const qro_graphics::Rect& frame);
    static TextPointer MakeText(LayoutContext& context, const Request& request, float width,
                                float height);
    // Answers the text when it was laid out in the size that the rectangle has now.
    TextPointer FitToText(LayoutContext& context, const Request& request,
                          const qro_drawing::TextFormat& format, qro_graphics::Rect& frame);
    void Turn(const Request& request, const qro_drawing::TextFormat& format,
              const qro_graphics::Rect& frame);

    qro_graphics::Rect textRect_;
    float rotation_ = 0;
    float textRotation_ = 0;
};

}  // namespace qro_drawing_ctrl
