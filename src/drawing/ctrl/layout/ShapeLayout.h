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
class LineFormatResolver;

// The layout of a shape. Its bounds are those of the shape's frame before it is turned. The place
// is set by what shows the shape: a line, a floating layout or a group.
class ShapeLayout : public qro_ctrl::CompositeLayout {
public:
    using Placement = ShapePropertyLayouts::Placement;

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
    // Whether that was the size. Text can have made the shape larger since.
    bool IsLaidOutAt(float width, float height) const {
        return givenWidth_ == width && givenHeight_ == height;
    }
    // The scale is that of the shape's own size, and the placement that of the group around it.
    virtual void MakeLayout(LayoutContext& context, qro_graphics::Point scale,
                            const Placement& placement) = 0;
    // Adds the layout of the shape's text. False when it has none.
    virtual bool MakeTextboxLayout(LayoutContext& context) = 0;
    // Whether the shape is hit by a point in twips from the corner of its frame.
    virtual bool IsContains(const qro_graphics::Point& point, float zoom) const = 0;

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

    // Takes the shape's place and size.
    void ApplyShapeBounds(qro_graphics::Point scale);
    // From all that the shape draws, relative to its frame.
    void ApplyRenderingExtent(const qro_graphics::Rect& total);
    // Leaves text some room beside a line.
    void ApplyLayoutExtent(const LineFormatResolver& line);
    void SetLayoutExtent(const qro_graphics::Insets& extent) { layoutExtent_ = extent; }
    // What the groups around a shape add to its rotation, and the flips of all of them.
    Placement GetOwnPlacement(const Placement& placement) const;

private:
    qro_graphics::Insets renderingExtent_;
    qro_graphics::Insets layoutExtent_;
    const qro_drawing::Shape* shape_;
    qro_text::Node* node_ = nullptr;
    std::optional<ShapePropertyLayouts> propertyLayouts_;
    float givenWidth_ = -1;
    float givenHeight_ = -1;
    float heightFactor_ = 1;
    bool invalid_ = false;
};

}  // namespace qro_drawing_ctrl
