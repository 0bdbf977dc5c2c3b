#pragma once

#include <memory>
#include <optional>

#include "common/graphics/Path.h"
#include "drawing/ctrl/layout/ShapeLayout.h"
#include "drawing/ctrl/layout/TextBoxLayout.h"

namespace qro_drawing {
class AutoShape;
class ClientTextbox;
}  // namespace qro_drawing

namespace qro_drawing_ctrl {

class ShapeTextBoxLayout;

// The layout of a single shape. Its child, if any, is the shape's text.
class AutoShapeLayout final : public ShapeLayout {
public:
    explicit AutoShapeLayout(const qro_drawing::Shape& shape) : ShapeLayout(shape) {}
    AutoShapeLayout(const AutoShapeLayout&) = default;

    AutoShapeLayout* Clone() const override { return new AutoShapeLayout(*this); }
    unsigned char GetType() const override { return qro_ctrl::LayoutType::AUTO_SHAPE; }
    const char* GetName() const override { return "ShapeLayout"; }

    void MakeLayout(LayoutContext& context, qro_graphics::Point scale,
                    const Placement& placement) override;
    bool MakeTextboxLayout(LayoutContext& context) override;
    // Lays out the text of a linked text box again, from where the one before it ends now.
    void MakeLinkedTextboxLayout(LayoutContext& context);
    bool IsContains(const qro_graphics::Point& point, float zoom) const override;

    // In twips from the corner of the frame; null when the shape has none.
    const qro_graphics::Path* GetFillPath() const { return fillPath_.get(); }
    const qro_graphics::Path* GetStrokePath() const { return strokePath_.get(); }
    // Null when the shape shows no text.
    const TextBoxLayout* GetTextBoxLayout() const { return textBox_ ? &*textBox_ : nullptr; }
    const ShapeTextBoxLayout* GetText() const;

private:
    // The text that the shape shows: its own, or the rest of that of the boxes before it.
    struct TextSource {
        const qro_drawing::ClientTextbox* textBox = nullptr;
        int start = 0;
    };
    TextSource FindText(const LayoutContext& context) const;
    // The frame may grow.
    void AddText(LayoutContext& context, const Placement& placement, qro_graphics::Rect& frame);
    void MakePaths(const FormatResolveHandler& formats);
    // The frame, and what the paths draw outside of it.
    qro_graphics::Rect GetDrawnRect() const;

    // Text art has one path for all three. Copies of the layout share them.
    using SharedPath = std::shared_ptr<const qro_graphics::Path>;
    SharedPath fillPath_;
    SharedPath strokePath_;
    SharedPath flattenedFillPath_;  // without curves, for hit tests
    std::optional<TextBoxLayout> textBox_;
};

}  // namespace qro_drawing_ctrl
