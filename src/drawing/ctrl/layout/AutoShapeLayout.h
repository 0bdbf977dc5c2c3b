#pragma once

#include "drawing/ctrl/layout/ShapeLayout.h"

namespace qro_drawing {
class ClientTextbox;
}

namespace qro_drawing_ctrl {

// The layout of a single shape. Its child, if any, is the shape's text.
class AutoShapeLayout final : public ShapeLayout {
public:
    explicit AutoShapeLayout(const qro_drawing::Shape& shape) : ShapeLayout(shape) {}
    AutoShapeLayout(const AutoShapeLayout&) = default;

    AutoShapeLayout* Clone() const override { return new AutoShapeLayout(*this); }
    unsigned char GetType() const override { return qro_ctrl::LayoutType::AUTO_SHAPE; }
    const char* GetName() const override { return "ShapeLayout"; }
    bool MakeTextboxLayout(LayoutContext& context) override;
    // Lays out the text of a linked text box again, from where the one before it ends now.
    void MakeLinkedTextboxLayout(LayoutContext& context);

protected:
    void MakeLayout(LayoutContext& context, qro_graphics::Point scale) override;

private:
    // Adds what the shape shows of the text from a position on.
    bool AddText(LayoutContext& context, const qro_drawing::ClientTextbox& textBox, int start);
    // The text of the shape's own box, or the rest of that of the boxes before it.
    void AddText(LayoutContext& context);
};

}  // namespace qro_drawing_ctrl
