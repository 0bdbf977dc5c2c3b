#pragma once

#include "drawing/ctrl/layout/ShapeLayout.h"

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

protected:
    void MakeLayout(LayoutContext& context, qro_graphics::Point scale) override;
};

}  // namespace qro_drawing_ctrl
