#pragma once

#include <optional>

#include "common/graphics/Insets.h"
#include "common/graphics/Point.h"
#include "ctrl/layout/CompositeLayout.h"
#include "drawing/ctrl/layout/ShapePropertyLayouts.h"

namespace qro_drawing {
class Shape;
}

namespace qro_drawing_ctrl {

class LayoutContext;

// The layout of a shape. Its place is set by what shows it: a line, a floating layout or a group.
class ShapeLayout : public qro_ctrl::CompositeLayout {
public:
    explicit ShapeLayout(const qro_drawing::Shape& shape);

    ShapeLayout* Clone() const override = 0;
    // The node that anchors the shape; null until it is known.
    qro_text::Node* GetNode() const override { return node_; }
    void SetNode(qro_text::Node* node) { node_ = node; }
    bool IsInvalid() const override { return invalid_; }
    void Invalidate() override { invalid_ = true; }
    void Validate() override { invalid_ = false; }

    // Lays the shape out at a size, in twips.
    void Layout(LayoutContext& context, float width, float height);
    // Adds the layout of the shape's text. False when it has none.
    virtual bool MakeTextboxLayout(LayoutContext& context) = 0;

    const qro_drawing::Shape& GetShape() const { return *shape_; }
    // How far the shape is drawn beyond its frame, and how far it keeps text away because of that.
    const qro_graphics::Insets& GetRenderingExtent() const { return renderingExtent_; }
    const qro_graphics::Insets& GetLayoutExtent() const { return layoutExtent_; }
    // Multiplies the height of the floating layout.
    float GetHeightFactor() const { return heightFactor_; }
    void SetHeightFactor(float factor) { heightFactor_ = factor; }
    // Where the shape and its effects are drawn; null until it is known.
    const ShapePropertyLayouts* GetPropertyLayouts() const {
        return propertyLayouts_ ? &*propertyLayouts_ : nullptr;
    }
    void SetPropertyLayouts(const ShapePropertyLayouts& layouts) { propertyLayouts_ = layouts; }

protected:
    ShapeLayout(const ShapeLayout&) = default;

    // The scale is that of the shape's own size.
    virtual void MakeLayout(LayoutContext& context, qro_graphics::Point scale) = 0;
    // Takes the shape's place and size.
    void ApplyShapeBounds(qro_graphics::Point scale);

    qro_graphics::Insets renderingExtent_;
    qro_graphics::Insets layoutExtent_;

private:
    const qro_drawing::Shape* shape_;
    qro_text::Node* node_ = nullptr;
    std::optional<ShapePropertyLayouts> propertyLayouts_;
    float heightFactor_ = 1;
    bool invalid_ = false;
};

}  // namespace qro_drawing_ctrl
